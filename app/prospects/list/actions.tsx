/*
 * Carries out what can be done to a single prospect: changing its status, putting it on hold,
 * moving its appointment or deleting it. Apart from the hold, which is saved at once, each asks
 * first through a sheet or form and does nothing when that is dismissed. Success is confirmed by a
 * snack of two seconds. Status choices and holds go through the same function, so both report a
 * failure alike.
 */
import { showChoices } from '../../core/choices';
import { messageOf } from '../../core/loading';
import { showFloatingSnack } from '../../core/snack';
import { showMomentSheet } from '../../ui/MomentSheet';
import { openForm } from '../../ui/openForm';
import { moveAppointment } from '../moveAppointment';
import { changeStatus, deleteProspectRequest, type ListStatus, type ProspectRecord } from '../prospects';
import { sheetText } from './ProspectSheet.texts';
import { listStatusColors } from './status';

const done = (message: string) => showFloatingSnack(message, { seconds: 2 });

/**
 * Failures end here as a snack, so the promise resolves either way and a caller cannot learn from
 * it whether the status was saved.
 */
async function updateProspectStatus(record: ProspectRecord, status: ListStatus, note?: string): Promise<void> {
  try {
    await changeStatus(record, status, note);
    done(sheetText('status_saved'));
  } catch (error) {
    showFloatingSnack(sheetText('status_failed') + messageOf(error));
  }
}

/**
 * The statuses new, hold, converted and rejected are not offered here. Each key needs a matching
 * st_ text and a colour.
 */
const offered = ['called', 'no_answer', 'registered', 'progress', 'nbo', 'hp'] as const;

export async function showStatusSheet(record: ProspectRecord): Promise<void> {
  const choices = offered.map((key) => ({ key, label: sheetText(`st_${key}`), colour: listStatusColors[key] }));
  const status = await showChoices(sheetText('status_title'), choices, record.status);
  if (status) await updateProspectStatus(record, status);
}

/**
 * The words given as a note are added to the prospect's notes as a line of their own.
 */
export const holdProspect = (record: ProspectRecord): Promise<void> =>
  updateProspectStatus(record, 'hold', sheetText('held'));

export async function rescheduleAppointment(record: ProspectRecord): Promise<void> {
  const saved = await showMomentSheet(sheetText('reschedule_title'), record.fullName, {
    now: record.appointmentDate,
    save: moveAppointment(record),
  });
  if (saved) done(sheetText('rescheduled'));
}

export async function deleteProspect({ id = 0, fullName }: ProspectRecord): Promise<void> {
  const deleted = await openForm({
    title: sheetText('delete_title'),
    isSmall: true,
    content: () => <p>{sheetText('delete_text', { name: fullName })}</p>,
    label: sheetText('delete'),
    kind: 'danger',
    save: () => deleteProspectRequest(id),
  });
  if (deleted) done(sheetText('deleted'));
}
