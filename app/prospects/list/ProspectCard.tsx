/*
 * Draws one prospect as a card in the list: name, status, phone and city, the appointment line
 * and, if there is more to tell, a last line of details. What is shown comes from
 * savedProspect(record), while the handlers give the record itself, or its id, to the screen's
 * state.
 */
import EventIcon from '~icons/ic/round-event';
import { doNotContact } from '../../../common/prospects/words';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { relativeTimeText } from '../../core/relativeTimes';
import { OnItsWay } from '../../ui/OnItsWay';
import { PersonCard } from '../../ui/PersonCard';
import { type ProspectRecord, savedProspect } from '../prospects';
import css from './ProspectCard.module.css';
import type { ProspectsScreenState } from './ProspectsScreen.state';
import { appointmentText, listText } from './ProspectsScreen.texts';
import { heatText, listStatusColors, listStatusText } from './status';

/** What else is known, in one line. */
function moreAbout({ noContact, heat, contactCount, lastContactAt, dream, notes }: ProspectRecord): string {
  // Brings its own leading space, so a count of 3 without a known last contact reads "📞 3×" with
  // nothing trailing.
  const last = lastContactAt ? ` ${relativeTimeText(lastContactAt)}` : '';
  // Unknown parts are falsy, a count of 0 too, and are dropped before joining. With none left the
  // result is '' and the card leaves the line out.
  return [
    noContact && `🚫 ${textOf(doNotContact)}`,
    heatText(heat),
    contactCount && `📞 ${contactCount}×${last}`,
    dream && `⭐ ${dream}`,
    notes && `📝 ${notes}`,
  ]
    .filter(Boolean)
    .join('  ');
}

interface Props {
  state: ProspectsScreenState;
  record: ProspectRecord;
}

export const ProspectCard = observer(({ state, record }: Props) => {
  // Read only to make the observer depend on it: reloadProspects sets seenAt anew, and the card
  // then renders again with fresh relative times even if its record stayed the same.
  void state.seenAt;
  const shown = savedProspect(record);
  const { fullName, phone, city, status } = shown;
  const more = moreAbout(shown);
  return (
    <PersonCard
      name={fullName || listText('no_name')}
      state={listStatusText(status)}
      stateColour={listStatusColors[status]}
      onClick={() => state.openProspectSheet(record)}
      face={{ label: `${fullName}: ${listText('detail')}`, onClick: () => state.openProspectDetail(record.id) }}
      onCall={() => state.contact(record, 'call')}
    >
      <small>{[phone, city].filter(Boolean).join(' · ')}</small>
      <small class={shown.isAppointmentOverdue ? css.late : shown.isAppointmentToday ? css.today : css.when}>
        <EventIcon />
        {appointmentText(shown, true)}
        <OnItsWay path="/v1/prospect/" about={{ id: record.id }} />
      </small>
      {more && <small class={css.more}>{more}</small>}
    </PersonCard>
  );
});
