import type { ComponentChildren } from 'preact';
import Groups from '~icons/ic/round-groups';
import { formatThousands } from '../../../common/money';
import type { Loading } from '../../core/loading';
import { observer } from '../../core/observer';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import { Pills } from '../../ui/Pills';
import { LegMemberCard } from './LegMemberCard';
import css from './legReport.module.css';
import { legText } from './legReport.texts';
import type { TeamMembers } from './TeamMembers';

interface Props {
  members: TeamMembers;
  /** How the page's report is read, which says how many there are and whom to call. */
  figures: Loading;
  /** Reads both. */
  retry: () => unknown;
  /** Stands above them where there is somebody. */
  top?: ComponentChildren;
  /** What to say where there is nobody. */
  nobody: string;
}

export const TeamMemberList = observer(({ members, figures, retry, top, nobody }: Props) => {
  const { list, total, toCall, onlyToCall } = members;
  const { busy, error, done } = list.loading;
  return (
    <LongList
      // The rows would be pushed down by figures that come after them.
      of={{
        busy: busy || figures.busy,
        error: error || figures.error,
        done: done && (figures.done || figures.error !== ''),
      }}
      retry={retry}
      items={list.items}
      row={({ id, member, depth }) => <LegMemberCard key={id} member={member} depth={depth} />}
      top={
        <>
          {total > 0 && top}
          {toCall.total > 0 && (
            <div class={css.filters}>
              <Pills
                options={[
                  ['all', `${legText('members')} ${formatThousands(total)}`],
                  ['call', `📞 ${legText('call_today')} ${formatThousands(toCall.total)}`],
                ]}
                value={onlyToCall ? 'call' : 'all'}
                onValue={(chosen) => members.show(chosen === 'call')}
              />
            </div>
          )}
        </>
      }
      empty={<Empty icon={<Groups />} title={nobody} />}
      isWhole={list.isWhole}
      more={list.loadMore}
      chosenBy={String(onlyToCall)}
    />
  );
});
