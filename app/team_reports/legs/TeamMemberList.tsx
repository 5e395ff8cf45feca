import { observer } from 'mobx-react-lite';
import type { ComponentChildren } from 'preact';
import Groups from '~icons/ic/round-groups';
import { formatThousands } from '../../../common/money';
import type { Loading } from '../../core/loading';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import { Pills } from '../../ui/Pills';
import { LegMemberCard } from './LegMemberCard';
import css from './legReport.module.css';
import { legText } from './legReport.texts';
import type { TeamMembers } from './TeamMembers';

interface Props {
  members: TeamMembers;
  of: Loading;
  retry: () => unknown;
  /** Stands above them where there is somebody. */
  top?: ComponentChildren;
  /** What to say where there is nobody. */
  nobody: string;
}

export const TeamMemberList = observer(({ members, of, retry, top, nobody }: Props) => {
  const { all, toCall, onlyToCall, shown } = members;
  return (
    <LongList
      of={of}
      retry={retry}
      items={shown}
      row={({ member, depth }) => <LegMemberCard key={member.user_id} member={member} depth={depth} />}
      top={
        <>
          {all.length > 0 && top}
          {toCall.total > 0 && (
            <div class={css.filters}>
              <Pills
                options={[
                  ['all', `${legText('members')} ${formatThousands(all.length)}`],
                  ['call', `📞 ${legText('call_today')} ${formatThousands(toCall.total)}`],
                ]}
                value={onlyToCall ? 'call' : 'all'}
                onValue={(chosen) => (members.onlyToCall = chosen === 'call')}
              />
            </div>
          )}
        </>
      }
      empty={<Empty icon={<Groups />} title={nobody} />}
      isWhole
      chosenBy={String(onlyToCall)}
    />
  );
});
