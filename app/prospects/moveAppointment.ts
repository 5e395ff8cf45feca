import { momentEdit } from '../core/Edit';
import { type ProspectRecord, saveProspect } from './prospects';

/** For a sheet that asks for another appointment. */
export const moveAppointment = ({ id = 0, appointmentDate }: Pick<ProspectRecord, 'id' | 'appointmentDate'>) =>
  momentEdit('appointment_date', appointmentDate, (changes) => saveProspect(changes, id));
