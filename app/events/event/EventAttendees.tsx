/*
 * Shows everybody who holds a ticket, with a search box and pills for each state of attendance.
 * What is typed and chosen lives in `EventScreenState`, which also loads the list; the components
 * here only read it and pass on taps. A tap on a row opens the attendee's sheet.
 */
import Groups from '~icons/ic/round-groups';
import QrIcon from '~icons/ic/round-qr-code-2';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { SearchBox } from '../../ui/SearchBox';
import { attendanceColour, attendanceLabel, scanText } from '../display';
import type { Attendee, TicketEvent } from '../events';
import { showAttendee } from './AttendeeSheet';
import css from './EventAttendees.module.css';
import { attendeesText as text } from './EventAttendees.texts';
import type { EventScreenState } from './EventScreen.state';

interface Props {
  state: EventScreenState;
  event: TicketEvent;
}

/**
 * One row, whose colour and second line both follow the attendance status. Parts that are empty
 * are filtered out before joining, so no stray dot is left between them.
 */
const AttendeeRow = ({ event, attendee, open }: Pick<Props, 'event'> & { attendee: Attendee; open: () => unknown }) => {
  const { holder_name, holder_phone, buyer_phone, type_name, ref_name, attendance } = attendee;
  // The holder's own number comes first. Without one, the buyer's is shown, since that is who can
  // be reached; with neither, the phone is left out of the line.
  const phone = holder_phone || buyer_phone;
  return (
    <button
      type="button"
      class={css.row}
      style={{ '--c': attendanceColour(attendance.status) }}
      onClick={() => void open()}
    >
      <span class={look.grow}>
        <b>{holder_name}</b>
        <small>
          {[type_name, phone && `📱 ${phone}`, ref_name && `🔗\u00a0${ref_name}`].filter(Boolean).join(' · ')}
        </small>
        <small class={css.state}>
          {[attendanceLabel(attendance.status, event), scanText(attendance.note)].filter(Boolean).join(' · ')}
        </small>
      </span>
      <QrIcon />
    </button>
  );
};

/**
 * Both figures come with the list's answer and stand at 0 until there is one. They are separate
 * from `counts`, which feeds the pills.
 */
const Top = observer(({ state: { attendees } }: Pick<Props, 'state'>) => (
  <p class={css.head}>
    <span>👥 {formatThousands(attendees.answer?.total ?? 0)}</span>
    <span>{text('came', { n: formatThousands(attendees.answer?.used ?? 0) })}</span>
  </p>
));

/** Who is there now stands first: the list is read at the door. */
const filters = ['inside', 'completed', 'late', 'on_break', 'away', 'left', 'not_arrived'] as const;

/** Everybody with a ticket: who is there, who is not, and through whom they came. */
export const EventAttendees = observer(({ state, event }: Props) => {
  const { counts, attendees, search } = state;
  // A status missing from `counts` reads as 0. Its pill is not drawn at all, while the first pill,
  // for all, is there even at 0.
  const count = (of: string) => formatThousands(counts[of] ?? 0);
  // Decides what an empty list says: nothing found when a filter or search is set, no ticket sold
  // yet otherwise. A search of mere spaces does not count as one. The same two values, the search
  // trimmed, make up `chosenBy`, so typing a trailing space does not look like another choice to
  // the list.
  const isNarrowed = attendees.filter !== '' || search.trim() !== '';
  return (
    <>
      <div class={look.above}>
        <SearchBox label={text('search')} value={search} onText={(typed) => (state.search = typed)} />
        <Pills
          options={[
            ['', text('all', { n: count('total') })],
            ...filters
              .filter((each) => counts[each])
              .map((each) => [each, `${attendanceLabel(each, event)} ${count(each)}`] as const),
          ]}
          value={attendees.filter}
          onValue={state.showAttendance}
        />
      </div>
      <LongList
        of={attendees.loading}
        retry={state.reloadAttendees}
        items={attendees.items}
        row={(attendee) => (
          <AttendeeRow
            key={attendee.id}
            event={event}
            attendee={attendee}
            open={() => showAttendee(state, event, attendee)}
          />
        )}
        top={<Top state={state} />}
        empty={!attendees.loading.error && <Empty icon={<Groups />} title={text(isNarrowed ? 'not_found' : 'none')} />}
        isWhole={attendees.isWhole}
        more={attendees.loadMore}
        chosenBy={`${attendees.filter} ${search.trim()}`}
      />
    </>
  );
});
