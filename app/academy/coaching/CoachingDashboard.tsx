/*
 * Shows the leader's coaching tab: three figures, the bookings by scope, and a row for each part
 * of the offer that opens its editor. It draws on two sources that load apart from each other. The
 * figures and rows come from the hub's record, handed in as `hub` with its own `reading`, while
 * the bookings come from the state's list, which has its own loading and retry. The editors get
 * their starting values from the record as page props.
 */
import { availabilityFields } from '../../../common/academy/coachingOffer';
import { type Json, toText } from '../../../common/json';
import { formatThousands } from '../../../common/money';
import type { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { ListRow } from '../../ui/ListRow';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { RefreshButton } from '../../ui/RefreshButton';
import { SectionCard } from '../../ui/SectionCard';
import { UpToDate } from '../../ui/UpToDate';
import { BookingCard } from './BookingCard';
import { hoursText, readCoaching } from './bookings';
import css from './CoachingDashboard.module.css';
import type { CoachingDashboardState } from './CoachingDashboard.state';
import { coachingText as text } from './coaching.texts';

/**
 * The colour goes to the stylesheet as the custom property `--c`.
 */
const Figure = ({ colour, value, label }: { colour: string; value: string; label: string }) => (
  <div class={css.figure} style={{ '--c': colour }}>
    <b>{value}</b>
    <small>{label}</small>
  </div>
);

/**
 * The state's methods are handed over bare as callbacks, which works because the state is made
 * with `autoBind`.
 */
const Bookings = observer(({ state }: { state: CoachingDashboardState }) => {
  // Read anew on every render, because choosing another scope replaces the whole list object. One
  // kept from an earlier render would go on showing the former tab.
  const { list } = state;
  return (
    <SectionCard
      title={text('bookings')}
      action={<RefreshButton of={list.loading} load={state.loadCoachingBookings} />}
    >
      <Pills
        options={[
          ['upcoming', text('b_up')],
          ['pending', text('b_pend')],
          ['past', text('b_past')],
        ]}
        value={list.tab}
        onValue={state.chooseScope}
      />
      <Loaded
        of={list.loading}
        retry={state.loadCoachingBookings}
        isEmpty={!list.items.length}
        empty={<p class={css.none}>{text('none')}</p>}
      >
        {list.items.map((booking) => (
          <BookingCard key={booking.id} state={state} booking={booking} />
        ))}
      </Loaded>
    </SectionCard>
  );
});

interface Props {
  state: CoachingDashboardState;
  /** The hub's record, as it came. */
  hub: Json;
  /** Of that record. */
  reading: Loading;
}

/** Where a leader sees what visitors have booked and sets up what they can book. */
export const CoachingDashboard = observer(({ state, hub, reading }: Props) => {
  // Values inside `editable` are still plain JSON, so they are converted or tested at each use.
  // The notice and the days ahead fall back with `??`, which keeps a stored 0 and puts in the
  // usual number only for null or a missing value.
  const { earned, upcoming, service_pct, services, availability, blocked, pay_accounts, editable } = readCoaching(hub);
  // Only services that are exactly `true` in `active` are named in the row, but the editor gets
  // the full list, so the inactive ones can be edited too.
  const titles = services.filter((service) => service.active === true).map((service) => toText(service.title));
  // An account without a name is called by its method: an empty name, the method "Bank" and the
  // number 123 read "Bank 123".
  const accounts = pay_accounts.map(
    ({ name, method, number }) => `${toText(name) || toText(method)} ${toText(number)}`,
  );
  // Shared by the settings row and the button in the note about the hidden offer.
  const openSettings = () => navigator.push('academy/CoachingSettingsForm', { editable });
  // Once an editor closes, the hub's page is read anew.
  const tiles = [
    ['settings', toText(editable.coaching_topic), openSettings],
    ['services', titles.join(' · '), () => navigator.push('academy/CoachingServicesEditor', { services })],
    [
      'hours',
      availability.map(hoursText).join(' · '),
      () =>
        navigator.push('academy/CoachingHoursEditor', {
          availability,
          noticeHours: editable.coaching_notice_hours ?? availabilityFields.notice_hours.usual,
          daysAhead: editable.coaching_days_ahead ?? availabilityFields.days_ahead.usual,
        }),
    ],
    [
      'blocked',
      blocked.map(({ day }) => toText(day)).join(' · '),
      () => navigator.push('academy/CoachingDaysOffEditor', { blocked }),
    ],
    [
      'accounts',
      accounts.join(' · '),
      () => navigator.push('academy/PayoutAccountsEditor', { accounts: pay_accounts }),
    ],
  ] as const;
  // The note is for a leader who has set something up but not switched coaching on. Empty lists
  // join to an empty text, so with nothing entered no row has a subtitle and the note stays away.
  // One filled row, even just the topic, is enough to bring it up.
  const isHidden = editable.coaching_enabled !== true && tiles.some(([, subtitle]) => subtitle);
  return (
    <>
      <div class={css.figures}>
        <Figure colour="#10b981" value={`ETB ${formatThousands(earned)}`} label={text('earned')} />
        <Figure colour="#ffd86b" value={formatThousands(upcoming)} label={text('upcoming')} />
        <Figure colour="#7c3aed" value={`${service_pct}%`} label={text('pct')} />
      </div>
      <Bookings state={state} />
      <UpToDate of={reading}>
        {isHidden && (
          <div class={look.note} role="status">
            <span class={look.grow}>{text('hidden')}</span>
            <Button kind="link" onClick={() => void openSettings()}>
              {text('open')}
            </Button>
          </div>
        )}
        {tiles.map(([key, subtitle, run]) => (
          <ListRow
            key={key}
            title={text(key)}
            text={subtitle && <span class={css.subtitle}>{subtitle}</span>}
            onClick={run}
          />
        ))}
      </UpToDate>
    </>
  );
});
