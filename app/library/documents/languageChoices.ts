import type { DocumentLanguage } from '../../../common/library/document';
import { languages } from '../../../common/words';
import { showChoices } from '../../core/choices';
import { documentsText as text } from './documents.texts';

export const languageChoices = () => languages.map((key) => ({ key, label: text(`lang_${key}`) }));

/** In which language new files are; nothing when the member leaves without an answer. */
export const uploadLanguageSheet = (): Promise<DocumentLanguage | undefined> =>
  showChoices<DocumentLanguage>(text('up_lang_t'), [
    { key: 'all', label: `${text('lang_for_all')} ⭐` },
    ...languageChoices(),
  ]);
