/*
 * Shows the history of a prospect with a field for a new note above it, and lets entries be
 * pinned, edited or deleted. NotesCard draws the list, TimelineItem decides whether an entry gets
 * a menu, and the menu leads to the forms for editing and deleting. The changes go through the
 * state of the detail screen, from which the list is drawn.
 */
import MoreVert from '~icons/ic/round-more-vert';
import { toDate } from '../../../common/clock';
import { type Json, toIntOrZero, toText } from '../../../common/json';
import { cut } from '../../../common/letters';
import { showChoices } from '../../core/choices';
import { Form } from '../../core/Form';
import { observer } from '../../core/observer';
import { detailRelativeTime } from '../../core/relativeTimes';
import { showFloatingSnack } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { openForm } from '../../ui/openForm';
import { HistoryOnItsWay } from '../HistoryOnItsWay';
import { NoteField, noteText, PinSwitch } from '../NoteSheet';
import { entryText } from '../relativeTimes';
import css from './ProspectDetailScreen.module.css';
import type { ProspectDetailScreenState } from './ProspectDetailScreen.state';
import { detailText } from './ProspectDetailScreen.texts';

interface Props {
  state: ProspectDetailScreenState;
}
async function editProspectNote(state: ProspectDetailScreenState, entry: Json) {
  const before = toText(entry.body);
  // The entry's id is part of the form's name, which keeps the forms of two notes apart. What is
  // sent is the trimmed text, under the name `body`.
  const form = new Form(`note_entry_${entry.id}`, { text: before }, ({ text }) => ({ body: text.trim() }));
  const isEdited = await openForm({
    title: detailText('edit_note'),
    content: () => <NoteField draft={form.fields} lines={4} />,
    label: noteText('save'),
    // Saving needs a text that is neither empty nor the same as before, with spaces at the ends
    // ignored: "Call Monday " against "Call Monday" is no change.
    isReady: () => !['', before.trim()].includes(form.fields.text.trim()),
    form,
    // The entry's id is added here, beside the `body` that the form makes of its fields.
    save: () => form.send((changes) => state.send({ action: 'note_update', note_id: entry.id, ...changes })),
  });
  if (isEdited) showFloatingSnack(detailText('note_edited'), { seconds: 2 });
}

async function deleteProspectNote(state: ProspectDetailScreenState, entry: Json) {
  const isDeleted = await openForm({
    title: detailText('delete_title'),
    isSmall: true,
    content: () => <p>{detailText('delete_text')}</p>,
    kind: 'danger',
    label: detailText('delete'),
    save: async () => {
      // `loadProspectDetail` is handed over uncalled; whether it runs is up to `unlessGone`.
      await unlessGone(state.send({ action: 'note_delete', note_id: entry.id }), state.loadProspectDetail);
    },
  });
  if (isDeleted) showFloatingSnack(detailText('deleted'), { seconds: 2 });
}

async function showTimelineItemMenu(state: ProspectDetailScreenState, entry: Json): Promise<void> {
  // Editing is for one's own notes and coach entries. The prospect's owner also gets this menu on
  // entries of others, but may only pin or delete them there.
  const mayEdit = entry.mine === true && ['note', 'coach'].includes(entry.type);
  const choices = [
    { key: 'pin' as const, label: detailText(entry.pinned === true ? 'pin_off' : 'pin_on') },
    ...(mayEdit ? [{ key: 'edit' as const, label: detailText('edit_note') }] : []),
    { key: 'delete' as const, label: detailText('delete_entry') },
  ];
  // Leaving the menu without a choice matches none of the keys below, so nothing happens.
  const chosen = await showChoices(detailText('more'), choices);
  if (chosen === 'pin') await state.toggleNotePin(entry);
  if (chosen === 'edit') await editProspectNote(state, entry);
  if (chosen === 'delete') await deleteProspectNote(state, entry);
}

/** What members and advisers wrote; other entries tell what was done, with a sign in front. */
const written = ['note', 'coach', 'ai'];

/** A sign and a colour for each kind of entry. */
const kinds: Record<string, [sign: string, colour: string]> = {
  call: ['📞', '#4ade80'],
  whatsapp: ['💬', '#25d366'],
  telegram: ['✈️', '#38bdf8'],
  sms: ['✉️', '#7dd3fc'],
  email: ['📧', '#c4b5fd'],
  outcome: ['🚩', '#60a5fa'],
  note: ['📝', '#fcd34d'],
  coach: ['💡', '#fcd34d'],
  ai: ['🤖', '#c4b5fd'],
  presentation: ['👀', '#c4b5fd'],
  status: ['🔄', '#60a5fa'],
};

const TimelineItem = observer(({ state, entry }: Props & { entry: Json }) => {
  const type = toText(entry.type);
  const [kindSign, colour] = kinds[type] ?? ['🕒', '#a9b0c3'];
  const text = entryText(entry);
  // Takes a sign that the text itself begins with and shows it in place of the kind's sign, so
  // that it doesn't stand there twice. "📞 Called" gives `inFront` "📞 " and `ownSign` "📞", and the
  // text shown is "Called". For written entries, and where nothing matches, the empty list leaves
  // `inFront` empty and `ownSign` undefined: a note that starts with an emoji keeps it.
  const [inFront = '', ownSign] = (!written.includes(type) && /^(\p{Extended_Pictographic}\S*)\s*/u.exec(text)) || [];
  const created = toDate(entry.created_at);
  // Parts that don't apply are false, empty or missing, and are filtered out before joining, so no
  // stray dots remain.
  const about = [
    entry.pinned === true && '📌',
    toText(entry.author),
    created && detailRelativeTime(created),
    entry.edited === true && detailText('edited'),
  ];
  // The owner may change the whole history, others what they wrote.
  const open =
    toIntOrZero(entry.id) > 0 && (state.isMine || entry.mine === true)
      ? () => void showTimelineItemMenu(state, entry)
      : undefined;
  // Without `open` there is no menu button. That is so for entries without a positive id, which
  // the menu's actions couldn't name to the server.
  return (
    <li class={entry.pinned === true ? css.pinned : ''}>
      <i style={{ '--c': colour }}>{ownSign ?? kindSign}</i>
      <div class={look.grow}>
        <p>{text.slice(inFront.length)}</p>
        <small>{about.filter(Boolean).join(' · ')}</small>
      </div>
      {open && (
        <button type="button" aria-label={`${detailText('more')}: ${cut(text, 40)}`} onClick={open}>
          <MoreVert />
        </button>
      )}
    </li>
  );
});

export const NotesCard = observer(({ state }: Props) => {
  const { timeline, prospect, note, noteSaving } = state;
  // Older notes are kept in a text of their own, apart from the timeline, and stand above its
  // entries without a menu.
  const older = toText(prospect.notes_legacy).trim();
  // The count stays blank at zero. Save is disabled while the note holds nothing but spaces. The
  // words for an empty history are passed to HistoryOnItsWay rather than shown directly, and only
  // when the timeline has no entries.
  return (
    <section class={css.card}>
      <header>
        <h2>{detailText('notes')}</h2>
        <small>{timeline.length || ''}</small>
      </header>
      <NoteField draft={note} lines={2} />
      <div class={css.composing}>
        <PinSwitch draft={note} />
        <Button busy={noteSaving.busy} disabled={!note.text.trim()} onClick={() => void state.addProspectNote()}>
          {noteText('save')}
        </Button>
      </div>
      <HistoryOnItsWay
        id={state.id}
        timeline={timeline}
        nothing={!timeline.length && <p class={look.soft}>{detailText('nothing')}</p>}
      />
      {older && <p class={css.older}>📝 {older}</p>}
      <ul class={css.timeline}>
        {timeline.map((entry) => (
          <TimelineItem key={entry.id} state={state} entry={entry} />
        ))}
      </ul>
    </section>
  );
});
