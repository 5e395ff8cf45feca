import { type JsonOf, toIntOrZero, toText } from '../../../common/json';
import type { SalesScript, SalesScriptFolder } from '../../../common/outreach/script';
import { apiClient } from '../../core/api';

export const readSalesScript = (script: JsonOf<SalesScript>): SalesScript => ({
  id: toIntOrZero(script.id),
  folder_id: toIntOrZero(script.folder_id) || null,
  use_count: toIntOrZero(script.use_count),
  title: toText(script.title),
  content: toText(script.content),
  is_mine: script.is_mine === true,
  is_global: script.is_global === true,
});

export const readSalesScriptFolder = (folder: JsonOf<SalesScriptFolder>): SalesScriptFolder => ({
  id: toIntOrZero(folder.id),
  count: toIntOrZero(folder.count),
  name: toText(folder.name),
  description: toText(folder.description),
  icon: toText(folder.icon ?? '📁'),
  color: toText(folder.color ?? '#D4AF37'),
});

/** "📞 Invitation", also where the name begins with the icon itself. */
export const folderLabel = ({ icon, name }: SalesScriptFolder): string =>
  `${icon} ${name.startsWith(icon) ? name.slice(icon.length).trim() : name}`;

export type ScriptChannel = 'copy' | 'whatsapp' | 'telegram' | 'share';

/** For whom a script is filled in: a man, a woman or both. */
export interface Recipient {
  name: string;
  gender: 'm' | 'f' | 'b';
}

/** Where a script has the recipient's name, as each language's keyboard can write it, and where the sender's. */
export const namePlace = /\{(ስም|name|maqaa)\}/gi;
const senderPlace = /\{(ስሜ|my name|maqaa koo)\}/gi;
/** What the sender fills in each time: "[day]". */
export const blank = /\[[^[\]]+\]/g;
/** Two words of which a man is given the first and a woman the second. */
export const pair = /([ሀ-ፚ]+)\/([ሀ-ፚ]+)/g;

/**
 * A script as it is sent. Of two Amharic or Tigrinya words with a slash between them a man is given the first and a woman
 * the second, which may also be only the ending that is another for her: "ነህ/ሽ".
 */
export function fillScriptPlaceholders(content: string, { name, gender }: Recipient): string {
  const recipient = name.trim();
  const sender = apiClient.currentUser?.full_name;
  let text = content;
  if (recipient) text = text.replace(namePlace, () => recipient);
  if (sender) text = text.replace(senderPlace, () => sender);
  if (gender === 'b') return text;
  return text.replace(pair, (_, his: string, hers: string) =>
    gender === 'm' ? his : his.slice(0, Math.max(0, his.length - hers.length)) + hers,
  );
}
