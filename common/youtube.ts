/** A film's name on YouTube, which goes into addresses: nothing else may. */
export const isYoutubeId = (text: string): boolean => /^[\w-]{11}$/.test(text);

/** The film that a link leads to, whichever of the site's addresses it is; or undefined. */
export function youtubeId(link: string): string | undefined {
  const address = /^https?:\/\//i.test(link) ? link : `https://${link}`;
  if (!URL.canParse(address)) return undefined;
  const { hostname, pathname, searchParams } = new URL(address);
  const [first = '', second = ''] = pathname.split('/').filter(Boolean);
  const site = hostname.replace(/^(www|m|music)\./, '');
  const id =
    site === 'youtu.be'
      ? first
      : !['youtube.com', 'youtube-nocookie.com'].includes(site)
        ? ''
        : ['live', 'embed', 'shorts', 'v'].includes(first)
          ? second
          : (searchParams.get('v') ?? '');
  return isYoutubeId(id) ? id : undefined;
}
