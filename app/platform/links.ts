const schemes = /^(https?|tel|mailto|sms|geo|whatsapp|tg):/i;

/**
 * Opens an address in the app that it belongs to: the browser, the dialler, a messenger. False when the address is of
 * another kind or the phone did not open it.
 */
export function openLink(address: string): boolean {
  if (!schemes.test(address) || !URL.canParse(address)) return false;
  if (/^https?:/i.test(address)) {
    const opened = open(address, '_blank');
    if (opened) opened.opener = null;
    return opened !== null;
  }
  location.href = address;
  return true;
}
