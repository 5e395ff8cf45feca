import { observer } from 'mobx-react-lite';
import type { ComponentChildren } from 'preact';
import Groups from '~icons/ic/round-groups';
import { formatThousands } from '../../../common/money';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import { Pills } from '../../ui/Pills';
import { LegMemberCard } from './LegMemberCard';
import css from './legReport.module.css';
import { legText } from './legReport.texts';
import type { TeamMembers } from './TeamMembers';

interface Props {
  members: TeamMembers;
  /** Stands above them where there is somebody. */
  top?: ComponentChildren;
  /** What to say where there is nobody. */
  nobody: string;
}

export const TeamMemberList = observer(({ members, top, nobody }: Props) => {
  const { list, total, toCall, onlyToCall } = members;
  return (
    <LongList
      of={list.loading}
      retry={members.load}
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
