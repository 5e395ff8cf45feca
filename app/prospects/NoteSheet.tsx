/*
 * Lets the member write a note about a prospect and hands the trimmed text to the caller's `save`.
 * The draft belongs to the caller and is changed in place by the field and the pin switch, so a
 * sheet that closes without saving loses nothing. Only after a save is it emptied for the next
 * note.
 */
import PushPin from '~icons/ic/round-push-pin';
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';
import { observer } from '../core/observer';
import { showFloatingSnack } from '../core/snack';
import { Field } from '../ui/Field';
import { typedIn } from '../ui/fieldsIn';
import { openForm } from '../ui/openForm';
import css from './NoteSheet.module.css';

export const noteText = textTable({
  title: { am: '📝 {name} — ማስታወሻ', en: '📝 {name} — note', om: '📝 {name} — yaadannoo', ti: '📝 {name} — መዘኻኸሪ' },
  note: shared.note,
  hint: {
    am: 'ምን ተነጋገራችሁ? ምን ይፈልጋል? …',
    en: 'What did you talk about? What do they want? …',
    om: 'Maal haasoftan? Maal barbaada? …',
    ti: 'እንታይ ተዘራሪብኩም? እንታይ ይደሊ? …',
  },
  pin: { ...shared.pin, am: 'ከላይ አቆይ' },
  save: shared.save,
  saved: { am: '📝 ተቀምጧል', en: '📝 Saved', om: "📝 Olkaa'ameera", ti: '📝 ተዓቂቡ' },
});

/** A note that is being written. */
interface NoteDraft {
  text: string;
  /** Where notes can be kept on top: whether this one is. */
  pinned?: boolean;
}

export const NoteField = observer(({ draft, lines }: { draft: NoteDraft; lines: number }) => (
  <Field
    label={noteText('note')}
    placeholder={noteText('hint')}
    lines={lines}
    maxLength={10_000}
    {...typedIn(draft, 'text')}
  />
));

/**
 * Works on a draft without `pinned` too: the first touch turns undefined into true.
 */
export const PinSwitch = observer(({ draft }: { draft: NoteDraft }) => (
  <button type="button" class={css.pin} aria-pressed={draft.pinned} onClick={() => (draft.pinned = !draft.pinned)}>
    <PushPin /> {noteText('pin')}
  </button>
));

/** A note for the prospect's history. `draft` keeps what was typed and not saved. */
export async function showNoteSheet(
  name: string,
  draft: NoteDraft,
  save: (text: string) => Promise<unknown>,
): Promise<void> {
  const saved = await openForm({
    title: noteText('title', { name }),
    // The switch depends on `pinned` being there, not on its value: false shows it unpressed,
    // undefined leaves it out.
    content: () => (
      <>
        <NoteField draft={draft} lines={4} />
        {draft.pinned !== undefined && <PinSwitch draft={draft} />}
      </>
    ),
    label: noteText('save'),
    isReady: () => draft.text.trim() !== '',
    // Only the text is passed on. A caller that wants the pin has to read it from the draft while
    // saving, since it is reset below.
    save: () => save(draft.text.trim()),
  });
  if (!saved) return;
  draft.text = '';
  // An undefined `pinned` must stay undefined, or the switch would appear the next time in a place
  // that has no pins.
  if (draft.pinned) draft.pinned = false;
  showFloatingSnack(noteText('saved'), { seconds: 2 });
}
