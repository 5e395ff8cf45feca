/** A colour that was given as "#1E88E5", with or without the "#"; gold for anything else. */
export function parseHexColor(text: string): string {
  const digits = text.replaceAll('#', '');
  return /^[0-9a-f]{6}$/i.test(digits) ? `#${digits}` : '#D4AF37';
}
