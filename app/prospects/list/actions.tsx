import { observer } from 'mobx-react-lite';
import { useState } from 'preact/hooks';
import { Button } from '../../core/Button';
import { Field } from '../../core/Field';
import { messageOf, Saving } from '../../core/loading';
import look from '../../core/look.module.css';
import { navigator } from '../../core/navigator';
import { showFloatingSnack } from '../../core/snack';
import { dateText, timeText } from '../dates';
import { futureOf, MomentChoice } from '../MomentChoice';
import { deleteProspectRequest, type ListStatus, type ProspectRecord, updateProspect } from '../records';
import { showChoices } from './choices';
import { sheetText } from './ProspectSheet.texts';
import { listStatusColors } from './status';

const done = (message: string) => showFloatingSnack(message, { seconds: 2 });

async function updateProspectStatus({ id = 0, notes }: ProspectRecord, status: ListStatus, note = ''): Promise<void> {
  const newNotes = note && `${notes}\n[Status: ${status}] ${note}`.trim();
  try {
    await updateProspect(id, { status, ...(newNotes && { notes: newNotes }) });
    done(sheetText('status_saved'));
  } catch (error) {
    showFloatingSnack(sheetText('status_failed') + messageOf(error));
  }
}

const offered = ['called', 'no_answer', 'registered', 'progress', 'nbo', 'hp'] as const;

export async function showStatusSheet(record: ProspectRecord): Promise<void> {
  const choices = offered.map((key) => ({ key, label: sheetText(`st_${key}`), colour: listStatusColors[key] }));
  const status = await showChoices(sheetText('status_title'), choices, record.status);
  if (status) await updateProspectStatus(record, status);
}

export const holdProspect = (record: ProspectRecord): Promise<void> =>
  updateProspectStatus(record, 'hold', 'Prospect placed on hold.');

interface FormProps {
  /** Resolves when the server has accepted; the form then closes. */
  save: () => Promise<unknown>;
  close: (saved: true) => void;
  label: string;
  kind?: 'primary' | 'danger';
  disabled?: boolean;
}

/** The last rows of a small sheet: it stays open, with all that was typed, until the server has accepted. */
export const SaveRow = observer(({ save, close, label, kind = 'primary', disabled }: FormProps) => {
  const [saving] = useState(() => new Saving());
  return (
    <>
      {saving.error && (
        <p class={look.note} role="alert">
          {saving.error}
        </p>
      )}
      <div class={look.answers}>
        <Button onClick={() => history.back()}>{sheetText('cancel')}</Button>
        <Button
          kind={kind}
          busy={saving.busy}
          disabled={disabled}
          onClick={async () => {
            if (await saving.run(save)) close(true);
          }}
        >
          {label}
        </Button>
      </div>
    </>
  );
});

function RescheduleForm({ record, close }: { record: ProspectRecord; close: (saved: true) => void }) {
  const { id = 0, appointmentDate } = record;
  const isAhead = appointmentDate && appointmentDate.getTime() > Date.now();
  const start = isAhead ? { date: dateText(appointmentDate), time: timeText(appointmentDate) } : { date: '', time: '' };
  const [moment, setMoment] = useState(start);
  const date = futureOf(moment);
  return (
    <>
      <MomentChoice value={moment} onValue={setMoment} />
      <SaveRow
        save={async () => date && updateProspect(id, { date })}
        close={close}
        label={sheetText('save')}
        disabled={!date}
      />
    </>
  );
}

export async function rescheduleAppointment(record: ProspectRecord): Promise<void> {
  const saved = await navigator.sheet<true>(sheetText('reschedule_title'), (close) => (
    <div class={look.dialog}>
      <h2>{sheetText('reschedule_title')}</h2>
      <p class={look.soft}>{record.fullName}</p>
      <RescheduleForm record={record} close={close} />
    </div>
  ));
  if (saved) done(sheetText('rescheduled'));
}

export async function deleteProspect({ id = 0, fullName }: ProspectRecord): Promise<void> {
  const deleted = await navigator.dialog<true>(sheetText('delete_title'), (close) => (
    <div class={look.dialog}>
      <h2>{sheetText('delete_title')}</h2>
      <p>{sheetText('delete_text', { name: fullName })}</p>
      <SaveRow save={() => deleteProspectRequest(id)} close={close} label={sheetText('delete')} kind="danger" />
    </div>
  ));
  if (deleted) done(sheetText('deleted'));
}

interface Draft {
  text: string;
}

const NoteForm = observer(
  ({ draft, save, close }: { draft: Draft; save: (text: string) => Promise<void>; close: (saved: true) => void }) => (
    <>
      <Field
        label={sheetText('note')}
        placeholder={sheetText('note_hint')}
        lines={4}
        maxLength={10_000}
        value={draft.text}
        onText={(text) => (draft.text = text)}
      />
      <SaveRow
        save={() => save(draft.text.trim())}
        close={close}
        label={sheetText('save')}
        disabled={!draft.text.trim()}
      />
    </>
  ),
);

/** A note for the prospect's history. `draft` keeps what was typed and not saved. */
export async function showNoteSheet(name: string, draft: Draft, save: (text: string) => Promise<void>): Promise<void> {
  const title = sheetText('note_title', { name });
  const saved = await navigator.sheet<true>(title, (close) => (
    <div class={look.dialog}>
      <h2>{title}</h2>
      <NoteForm draft={draft} save={save} close={close} />
    </div>
  ));
  if (!saved) return;
  draft.text = '';
  done(sheetText('note_saved'));
}
