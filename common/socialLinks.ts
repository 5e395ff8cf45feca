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

/** Members write a link, its end ("t.me/selam" or "in/selam"), their name there or a phone number. */
export function socialLink(site: SocialSite, written: string): string {
  const text = written.trim();
  const { root } = socialSites[site];
  if (!text || /^https?:\/\//i.test(text)) return text;
  if (/^@?[\w-]+\//.test(text)) return new URL(`/${text}`, root).href;
  if (text.includes('/')) return `https://${text}`;
  if (site === 'whatsapp') return /\d/.test(text) ? root + toInternationalDigits(text) : '';
  if (site === 'telegram' && /^\+?[\d\s()-]{9,}$/.test(text)) return telegramLink(text);
  return root + encodeURIComponent(text.replace('@', ''));
}
