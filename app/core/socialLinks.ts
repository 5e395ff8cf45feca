import { telegramLink, toInternationalDigits } from './phones';

/** Where members have pages of their own, and what their addresses there begin with. */
export const socialSites = {
  whatsapp: { name: 'WhatsApp', root: 'https://wa.me/' },
  telegram: { name: 'Telegram', root: 'https://t.me/' },
  tiktok: { name: 'TikTok', root: 'https://www.tiktok.com/@' },
  youtube: { name: 'YouTube', root: 'https://www.youtube.com/@' },
  facebook: { name: 'Facebook', root: 'https://www.facebook.com/' },
  instagram: { name: 'Instagram', root: 'https://www.instagram.com/' },
  linkedin: { name: 'LinkedIn', root: 'https://www.linkedin.com/in/' },
};
export type SocialSite = keyof typeof socialSites;

/** Members write a link, its end ("t.me/selam"), their name there or a phone number. */
export function socialLink(site: SocialSite, written: string): string {
  const text = written.trim();
  if (!text || /^https?:\/\//i.test(text)) return text;
  if (text.includes('/')) return `https://${text}`;
  if (site === 'whatsapp') return socialSites.whatsapp.root + toInternationalDigits(text);
  if (site === 'telegram' && /^\+?[\d\s()-]{9,}$/.test(text)) return telegramLink(text);
  return socialSites[site].root + encodeURIComponent(text.replace('@', ''));
}
