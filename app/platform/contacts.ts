/** What the browser of Android phones offers on a secure page; others have nothing like it. */
interface ContactsManager {
  select(
    properties: ('name' | 'tel')[],
    options?: { multiple?: boolean },
  ): Promise<{ name?: string[]; tel?: string[] }[]>;
}

const contacts = (): ContactsManager | undefined =>
  typeof window === 'undefined' ? undefined : (window.navigator as { contacts?: ContactsManager }).contacts;

export const canPickContact = (): boolean => typeof contacts()?.select === 'function';

/** Lets the member choose one contact. Nothing when they leave; it throws when the phone refuses. */
export async function pickContact(): Promise<{ fullName: string; phoneNumbers: string[] } | undefined> {
  const [contact] = (await contacts()?.select(['name', 'tel'])) ?? [];
  return contact && { fullName: contact.name?.[0] ?? '', phoneNumbers: contact.tel ?? [] };
}
