import { observer } from 'mobx-react-lite';
import EventIcon from '~icons/ic/round-event';
import Phone from '~icons/ic/round-phone';
import { Avatar } from '../../core/Avatar';
import look from '../../core/look.module.css';
import { relativeTimeText } from '../../core/relativeTimes';
import type { ProspectRecord } from '../records';
import css from './ProspectCard.module.css';
import type { ProspectsScreenState } from './ProspectsScreen.state';
import { appointmentText, listText } from './ProspectsScreen.texts';
import { heatText, listStatusColors, listStatusText } from './status';

/** What else is known, in one line. */
function moreAbout({ heat, contactCount, lastContactAt, dream, notes }: ProspectRecord): string {
  const last = lastContactAt ? ` ${relativeTimeText(lastContactAt)}` : '';
  return [heatText(heat), contactCount && `📞 ${contactCount}×${last}`, dream && `⭐ ${dream}`, notes && `📝 ${notes}`]
    .filter(Boolean)
    .join('  ');
}

interface Props {
  state: ProspectsScreenState;
  record: ProspectRecord;
}

/** Few elements each: many of them lie around the screen while it scrolls. */
export const ProspectCard = observer(({ state, record }: Props) => {
  const { fullName, phone, city, status } = record;
  const more = moreAbout(record);
  return (
    <article class={css.card}>
      <button
        type="button"
        class={css.face}
        aria-label={`${fullName}: ${listText('detail')}`}
        onClick={() => void state.openProspectDetail(record.id)}
      >
        <Avatar name={fullName} />
      </button>
      <button type="button" class={css.who} onClick={() => void state.openProspectSheet(record)}>
        <span>
          <b>{fullName || listText('no_name')}</b>
          <i class={look.state} style={{ '--c': listStatusColors[status] }}>
            {listStatusText(status)}
          </i>
        </span>
        <small>{[phone, city].filter(Boolean).join(' · ')}</small>
        <small class={record.isAppointmentOverdue ? css.late : record.isAppointmentToday ? css.today : css.when}>
          <EventIcon />
          {appointmentText(record, true)}
        </small>
        {more && <small class={css.more}>{more}</small>}
      </button>
      <button
        type="button"
        class={css.call}
        aria-label={`${listText('call')}: ${fullName}`}
        onClick={() => void state.contact(record, 'call')}
      >
        <Phone />
      </button>
    </article>
  );
});
