/** The code in what a member has pasted: an invitation's address, or the code alone. */
export function extractInviteCode(text: string): string {
  const code = /[?&]c=([A-Za-z0-9]+)/.exec(text) ?? /\/g\/([A-Za-z0-9]+)/.exec(text);
  return (code?.[1] ?? text).replace(/[^A-Za-z0-9]/g, '');
}
