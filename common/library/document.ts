import { choice, color, count, type FieldsOf, flag, id, text } from '../fields';
import { companyRanks } from '../network/companyRanks';
import { type Language, languages } from '../words';

/** What a leader gives a folder. Who sees it is the server's word. */
export const folderFields = {
  name: text(200),
  description: text(1000),
  /** An emoji. */
  icon: text(20),
  color: color(),
  /** For everybody's team; otherwise for the owner's own. */
  is_global: flag(),
  /** Which roles it is for; `all` is everyone. */
  audience: choice(['all', 'trainee', 'ibo', 'leader'], 'ibo'),
  /** Its photos and PDFs are shown on the company's page of the presentation. */
  show_in_pres: flag(),
  /** The lowest rank that sees it; 0 is every rank. */
  min_rank: count(companyRanks.length),
};
export type FolderFields = FieldsOf<typeof folderFields>;
/** Each of them narrows the others: only together they say who sees the folder. */
export const folderReaders = ['is_global', 'audience', 'min_rank'] as const;
/** How one looks that was given no look. */
export const folderLook = { icon: '📁', color: '#D4AF37' };

export interface ListedFolder extends FolderFields {
  id: number;
  is_mine: boolean;
  file_count: number;
  /** How many of them are new to the member. */
  new_count: number;
  /** Name, kind and time of the newest file. */
  last_file: string | null;
  last_type: string | null;
  last_at: string | null;
  updated_at: string;
}

/** `all` serves every language. */
export type DocumentLanguage = Language | 'all';
export const documentLanguages: readonly DocumentLanguage[] = [...languages, 'all'];

export const documentFields = {
  folder_id: id(),
  /** With its extension. */
  name: text(200),
  lang: choice(documentLanguages),
};

export interface ListedDocument extends FieldsOf<typeof documentFields> {
  id: number;
  folder_name: string;
  url: string;
  /** What kind of file it is. */
  type: string;
  ext: string;
  /** As it is shown. */
  size: string;
  bytes: number;
  mime_type: string;
  view_count: number;
  /** `missing`: its content is gone from the server; `external`: a link to another site's page. */
  available: 'ok' | 'missing' | 'external';
  uploader_name: string;
  is_new: boolean;
  created_at: string;
  /** Opens this one file for a while where no session can be sent along: pictures, players, other apps. */
  ticket: string;
}
