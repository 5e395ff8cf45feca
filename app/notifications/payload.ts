/** What a notification hands back when it is tapped: `qvl|chat|chat|42`. */
export const buildNotificationPayload = (
  type: string,
  linkType?: string | null,
  linkId?: string | number | null,
): string => `qvl|${type}|${linkType ?? ''}|${linkId ?? ''}`;

/** Type, link type and link id; nothing for the payloads of reminders, which are of other kinds. */
export function readNotificationPayload(payload: string): [type: string, linkType: string, linkId: string] | undefined {
  const [prefix, type = '', linkType = '', linkId = ''] = payload.split('|');
  return prefix === 'qvl' && payload.includes('|') ? [type, linkType, linkId] : undefined;
}
