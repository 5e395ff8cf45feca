import { formatThousands } from '../../../common/money';
import { colourOfRole, wordsOfRole } from '../../../common/roles';
import { contactMember } from '../../core/contacting';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { openMemberReport } from '../../network/members/MemberCard';
import { reportingText } from '../../network/members/NetworkMembersScreen.texts';
import { myLegs } from '../../network/myLegs';
import { PersonCard } from '../../ui/PersonCard';
import css from './LegMemberCard.module.css';
import { legText } from './legReport.texts';
import type { ReportedMember } from './teamRecords';

function figuresOf({ stats }: ReportedMember): string {
  const parts = [
    ['n_prospects', stats.prospects],
    ['n_called', stats.called_total],
    ['n_uncalled', stats.by_status.new],
    ['n_joined', stats.joined],
    ['n_reports', stats.reports_7d],
  ] as const;
  return parts
    .filter(([, n]) => Number(n) > 0)
    .map(([key, n]) => legText(key, { n: formatThousands(Number(n)) }).replaceAll(' ', '\u00a0'))
    .join('\u00a0· ');
}

/** What the member lets wait. */
const waitingOf = ({ stats }: ReportedMember): string =>
  (['overdue_followups', 'uncalled_over_3d'] as const)
    .filter((key) => stats[key] > 0)
    .map((key) => `${legText(key)}: ${formatThousands(stats[key])}`)
    .join(' · ');

interface Props {
  member: ReportedMember;
  /** Only says why to look after the member. */
  brief?: boolean;
  /** How many of the same list stand above. */
  depth?: number;
}

/** One member of a leader's report: whether to call, and how the own prospects stand. */
export const LegMemberCard = observer(({ member, brief, depth = 0 }: Props) => {
  const { full_name, photo, role, phone, sponsor_name, call_for } = member;
  // The first level stands under the reader.
  const sponsor = member.depth > 1 && sponsor_name;
  const place = [legText('level', { n: member.depth }), sponsor && legText('under', { name: sponsor })];
  return (
    <div
      class={depth ? css.below : undefined}
      style={{ '--depth': Math.min(depth, 4), '--c': myLegs.accentOf(member.leg) }}
    >
      <PersonCard
        name={full_name || '?'}
        photo={photo}
        state={textOf(wordsOfRole(role))}
        stateColour={colourOfRole(role)}
        onClick={() => openMemberReport(member)}
        onCall={phone ? () => contactMember(member, 'call') : undefined}
      >
        {brief ? (
          <small class={css.due}>{call_for ? reportingText(member) : waitingOf(member)}</small>
        ) : (
          <>
            <small>{place.filter(Boolean).join(' · ')}</small>
            <small class={call_for ? css.due : undefined}>{reportingText(member)}</small>
            <small class={css.figures}>{figuresOf(member)}</small>
          </>
        )}
      </PersonCard>
    </div>
  );
});
