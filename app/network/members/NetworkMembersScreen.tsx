import Groups from '~icons/ic/round-groups';
import { formatThousands } from '../../../common/money';
import { birrText } from '../../core/birrText';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { RefreshButton } from '../../ui/RefreshButton';
import { SearchBox } from '../../ui/SearchBox';
import { InvitationLink } from '../InvitationLink';
import { LegBadge } from '../LegBadge';
import { MemberCard } from './MemberCard';
import type { MemberChip } from './members';
import css from './NetworkMembersScreen.module.css';
import { NetworkMembersScreenState } from './NetworkMembersScreen.state';
import { membersText } from './NetworkMembersScreen.texts';

interface Props {
  state: NetworkMembersScreenState;
}

const chipLabel = (chip: MemberChip) => {
  if (typeof chip === 'number') return <LegBadge leg={chip} size={20} />;
  if (chip === 'call') return `📞 ${membersText('call')}`;
  return membersText(
    ({ all: 'all', ibo: 'ibos', trainee: 'trainees', leader: 'leaders', inactive: 'inactive' } as const)[chip],
  );
};

const Chips = observer(({ state }: Props) => (
  <Pills
    options={state.chips.map(
      (chip) =>
        [
          chip,
          <span key={chip} class={css.chip}>
            {chipLabel(chip)} {state.list.shown.done && <b>{formatThousands(state.countOf(chip))}</b>}
          </span>,
        ] as const,
    )}
    value={state.filter}
    onValue={(chip) => (state.filter = chip)}
  />
));

const Summary = observer(({ state }: Props) => {
  const due = state.countOf('call');
  return (
    <div class={css.summary}>
      <div>
        <b>{formatThousands(state.countOf('ibo'))}</b>
        <small>{membersText('ibos')}</small>
      </div>
      <div>
        <b>{formatThousands(state.countOf('trainee'))}</b>
        <small>{membersText('trainees')}</small>
      </div>
      <button type="button" class={due ? css.due : css.well} onClick={() => (state.filter = 'call')}>
        <b>{formatThousands(due)}</b>
        <small>{membersText('call')}</small>
      </button>
      <div class={css.wide}>
        <small>{membersText('sales')}</small>
        <b>{birrText(Number(state.list.summary.sales ?? 0))}</b>
      </div>
    </div>
  );
});

const NothingHere = observer(({ state }: Props) => {
  if (state.search) return <Empty icon={<Groups />} title={membersText('none', { q: state.search.trim() })} />;
  if (state.list.people.length)
    return <Empty icon={<Groups />} title={membersText(state.filter === 'call' ? 'none_to_call' : 'none_here')} />;
  return (
    <div class={css.invite}>
      <Empty icon={<Groups />} title={membersText('none_yet')} />
      {[1, 2, 3, 4].map((leg) => (
        <InvitationLink key={leg} leg={leg} named />
      ))}
    </div>
  );
});

const Members = observer(({ state }: Props) => (
  <LongList
    of={state.list.shown}
    retry={state.loadNetworkMembers}
    items={state.shownMembers}
    row={(member) => <MemberCard key={member.user_id} member={member} />}
    top={state.filter === 'all' && !state.search && <Summary state={state} />}
    empty={<NothingHere state={state} />}
    isWhole={state.list.isWhole}
    chosenBy={`${state.filter} ${state.search}`}
  />
));

/** Everybody in the member's network: who is to be called first, and anybody found in a few letters. */
export default screen(NetworkMembersScreenState, ({ state }) => (
  <PageFrame
    fills
    title={membersText('title')}
    subtitle={membersText('sub')}
    actions={<RefreshButton of={state.list.loading} load={state.loadNetworkMembers} />}
    refresh={state.loadNetworkMembers}
  >
    <div class={look.above}>
      <SearchBox label={membersText('search')} value={state.search} onText={(text) => (state.search = text)} />
      <Chips state={state} />
    </div>
    <Members state={state} />
  </PageFrame>
));
