import { formatThousands } from '../../../common/money';
import { colourOfRole, wordsOfRole } from '../../../common/roles';
import { birrText } from '../../core/birrText';
import { contactMember } from '../../core/contacting';
import { textOf } from '../../core/language';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { PersonCard } from '../../ui/PersonCard';
import { LegFace } from '../LegBadge';
import { myLegs } from '../myLegs';
import css from './MemberCard.module.css';
import type { TeamMember } from './members';
import { membersText, reportingText } from './NetworkMembersScreen.texts';

/** The role of who is active, else why somebody is not. */
export const stateOf = ({ role, status }: TeamMember): { state: string; stateColour: string } =>
  status === 'active'
    ? { state: textOf(wordsOfRole(role)), stateColour: colourOfRole(role) }
    : {
        state: membersText(status === 'pending' ? 'pending' : 'inactive'),
        stateColour: status === 'pending' ? '#f59e0b' : '#f87171',
      };

/** What there is of these, in one line. */
function figuresOf(member: TeamMember): string {
  const part = (key: 'n_ibos' | 'n_trainees' | 'n_prospects' | 'n_reports', n: number) =>
    n > 0 && membersText(key, { n: formatThousands(n) });
  const parts =
    member.role === 'trainee'
      ? [
          part('n_reports', member.personal_reports),
          member.personal_performance > 0 && `${member.personal_performance}%`,
          part('n_prospects', member.personal_prospects),
        ]
      : [
          part('n_ibos', member.ibo),
          part('n_trainees', member.trainees),
          part('n_prospects', member.team_prospects),
          member.team_sales > 0 && birrText(member.team_sales),
        ];
  return parts.filter(Boolean).join(' · ');
}

/** What a tap on a member opens, wherever members are listed. */
export const openMemberReport = ({
  user_id,
  full_name,
  phone,
}: {
  user_id: string | number;
  full_name: string;
  phone: string;
}) => navigator.push('team_reports/TeamMemberReportScreen', { userId: Number(user_id), name: full_name, phone });

export const MemberCard = observer(({ member }: { member: TeamMember }) => (
  <PersonCard
    name={member.full_name || membersText('no_name')}
    photo={member.photo}
    {...stateOf(member)}
    onClick={() => openMemberReport(member)}
    onCall={member.phone ? () => contactMember(member, 'call') : undefined}
  >
    <small class={css.place}>
      {member.leg_number > 0 && <LegFace leg={member.leg_number} size={16} />}
      {[member.leg_number > 0 && myLegs.nameOf(member.leg_number), member.level_name].filter(Boolean).join(' · ')}
    </small>
    <small class={member.call_for ? css.due : css.line}>{reportingText(member)}</small>
    <small class={css.figures}>{figuresOf(member)}</small>
  </PersonCard>
));
