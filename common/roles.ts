/** What members are called by their role, for the app and the server's pages. */
export const roleWords = {
  trainee: { am: 'ሰልጣኝ', en: 'Trainee', om: 'Leenjifamaa', ti: 'ተመሃራይ' },
  ibo: { am: 'IBO', en: 'IBO', om: 'IBO', ti: 'IBO' },
  leader: { am: 'ሊደር', en: 'Leader', om: 'Hogganaa', ti: 'መራሒ' },
  admin: { am: 'አስተዳዳሪ', en: 'Administrator', om: 'Bulchaa', ti: 'ኣመሓዳሪ' },
  super_admin: { am: 'ሱፐር አድሚን', en: 'Super admin', om: 'Bulchaa olaanaa', ti: 'ላዕለዋይ ኣመሓዳሪ' },
};
/**
 * A role that is not listed, say 'guest', gets the words of ibo. The cast hides that the lookup
 * can give undefined, which ?? catches.
 */
export const wordsOfRole = (role: string) => roleWords[role as keyof typeof roleWords] ?? roleWords.ibo;

/**
 * admin and super_admin have no colour of their own, so colourOfRole gives them that of ibo.
 */
export const roleColours = { ibo: '#10b981', trainee: '#8b5cf6', leader: '#d4af37' };
export const colourOfRole = (role: string) => roleColours[role as keyof typeof roleColours] ?? roleColours.ibo;
