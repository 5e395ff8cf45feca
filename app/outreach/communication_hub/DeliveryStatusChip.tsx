/*
 * Labels a status with the text under st_ and its name, in its colour; one without a colour here,
 * such as failed, turns red.
 */
import look from '../../ui/look.module.css';
import { hubLabel } from './hub.texts';

const colours: Record<string, string> = {
  sent: '#22c55e',
  scheduled: '#38bdf8',
  sending: '#d4af37',
  pending: '#d4af37',
  cancelled: '#9ca3af',
  skipped: '#9ca3af',
};

/** How far a message to many people has come. */
export const DeliveryStatusChip = ({ status }: { status: string }) => (
  <span class={look.state} style={{ '--c': colours[status] ?? '#f87171' }}>
    {hubLabel(`st_${status}`)}
  </span>
);
