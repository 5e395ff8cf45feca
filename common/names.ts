/** What stands before a name. PostgreSQL reads it, too. */
export const titles =
  /^(?:(?:ato|mr|mrs|ms|miss|dr|doctor|eng|engineer|prof|professor|w[/.]?ro|w[/.]?rt|weyzero|weyzerit|obbo|aadde|gash|sheikh|pastor|አቶ|ወ\/ሮ|ወ\/ሪት|ወ\/ት|ወሮ|ዶ\/ር|ዶር|ወይዘሮ|ወይዘሪት|ዶክተር|ኢንጂነር|ኢ\/ር|ፕሮፌሰር|ፕ\/ር|ጋሽ|ኣቶ|ኣይተ|አይተ|ሸክ|ሼክ|ቄስ|ፓስተር)(?:\.\s*|\s+))+/i;

export const withoutTitle = (name: string): string => name.trim().replace(titles, '');

/** How somebody is greeted. A title is no name. */
export const firstName = (name: string): string => withoutTitle(name).split(/\s+/)[0] ?? '';
