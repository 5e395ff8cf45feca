/** True for addresses that do no harm, whoever wrote them. */
export const isLink = (address: string): boolean => /^(https?|tel|mailto|sms|geo|whatsapp|tg):/i.test(address);

/** Digits and "+", which is all that a telephone or SMS link may carry. */
export const dialable = (phone: string): string => phone.replace(/[^\d+]/g, '');

/**
 * Opens an address in the app that it belongs to: the browser, the dialler, a messenger. False when the address is of
 * another kind or the phone did not open it.
 */
export function openLink(address: string): boolean {
  if (!isLink(address)) return false;
  if (/^https?:/i.test(address)) {
    const opened = open(address, '_blank');
    if (opened) opened.opener = null;
    return opened !== null;
  }
  location.href = address;
  return true;
}
