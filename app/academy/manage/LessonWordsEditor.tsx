/*
 * Edits the title and the notes of a lesson in every language within one sheet. The language
 * switch only changes which words are shown; what was typed in the others stays in the state. One
 * button saves all languages that were changed, each with its own request, and the sheet closes
 * once all of them went through.
 */
import { type LessonWords, lessonFields } from '../../../common/academy/course';
import { each, longestOf } from '../../../common/fields';
import { type Language, languages } from '../../../common/words';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { appLanguage } from '../../core/language';
import { languageNames } from '../../core/languageNames';
import type { Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { SavingNote } from '../../ui/SavingNote';
import { Segments } from '../../ui/Segments';
import { academyText } from '../journey.texts';
import { saveLessonMedia } from './calls';
import { inAllLanguages } from './inAllLanguages';
import { lessonText as text } from './lesson.texts';
import { saveHere, savingOn } from './saving';

interface Props {
  id: number;
  words: LessonWords['words'];
  sheet: Page;
}

export class LessonWordsEditorState {
  language = appLanguage.code;
  words: LessonWords['words'];
  readonly saving: Saving;
  private readonly edits: Record<Language, Edit>;

  constructor(readonly page: Page<Props>) {
    // Copied in depth: the fields write straight into the words of a language, which a shallow
    // copy would still share with the caller.
    this.words = structuredClone(page.props.words);
    // Spread into a new object each time, so that typing later can't alter what an `Edit` was
    // given before.
    this.edits = each(languages, (code) => new Edit(() => ({ ...this.words[code] })));
    this.saving = savingOn(page, () => languages.some((code) => this.edits[code].isChanged));
  }

  start() {
    // `lesson_words_` keeps this draft apart from that of the media sheet, which uses `lesson_`
    // with the same id.
    keepForm(this.page, {
      edit: inAllLanguages(this.edits),
      name: `lesson_words_${this.page.props.id}`,
      state: this,
      fields: ['words'],
    });
  }

  /** All languages in which something was changed. */
  async save() {
    const { id, sheet } = this.page.props;
    const send = async () => {
      // One after the other, and the first failure ends the loop. Languages sent before it stay
      // saved; the next try asks each language again whether it has changes, so unchanged ones
      // cause no request.
      for (const code of languages)
        if (this.edits[code].isChanged) await this.edits[code].send((changes) => saveLessonMedia(id, code, changes));
    };
    // After a failure the sheet stays open with all that was typed.
    if (await saveHere(this, `✓ ${text('saved')}`, send)) sheet.close();
  }
}

const LessonWordsEditor = block(LessonWordsEditorState, ({ state }) => {
  const { saving, language } = state;
  // The object of the chosen language itself, not a copy: `typedIn` gets it together with the name
  // of the field, so typing lands in `state.words`, where the edits read it.
  const words = state.words[language];
  return (
    <div class={look.dialog}>
      <h2>{text('words')}</h2>
      <Segments
        label={text('language')}
        options={languageNames}
        value={language}
        onValue={(chosen) => (state.language = chosen)}
      />
      <Field
        label={academyText('v_new_title')}
        maxLength={longestOf(lessonFields.title)}
        autocomplete="off"
        {...typedIn(words, 'title')}
      />
      <Field
        label={text('notes')}
        lines={8}
        maxLength={longestOf(lessonFields.content)}
        {...typedIn(words, 'content')}
      />
      <SavingNote saving={saving} />
      <Button kind="primary" busy={saving.busy} onClick={() => void state.save()}>
        {academyText('v_save')}
      </Button>
    </div>
  );
});

/** The title and the notes of a lesson, by language. */
export const openLessonWordsEditor = (id: number, words: LessonWords['words']): Promise<void> =>
  navigator.open('sheet', text('words'), (_, sheet) => <LessonWordsEditor id={id} words={words} sheet={sheet} />);
