import { Avatar } from '../../core/Avatar';
import { ContactButtons } from '../../core/ContactButtons';
import { contactMember } from '../../core/contacting';
import { Loaded } from '../../core/Loaded';
import { formatThousands, textTable } from '../../core/language';
import look from '../../core/look.module.css';
import { navigator } from '../../core/navigator';
import { block } from '../../core/page';
import { LegBadge } from '../LegBadge';
import { stateOf } from './MemberCard';
import css from './MemberSheet.module.css';
import { MemberSheetState } from './MemberSheet.state';
import type { TeamMember } from './members';
import { membersText, reportingText } from './NetworkMembersScreen.texts';

const text = textTable({
  own: { am: 'የግል', en: 'Own', om: 'Dhuunfaa', ti: 'ውልቃዊ' },
  team: { am: 'የቡድን', en: 'Team', om: 'Garee', ti: 'ጉጅለ' },
  sales: { am: 'ሽያጭ (ብር)', en: 'Sales (ETB)', om: 'Gurgurtaa (Qarshii)', ti: 'መሸጣ (ብር)' },
  prospects: { am: 'ፕሮስፔክቶች', en: 'Prospects', om: 'Prospectoota', ti: 'ፕሮስፔክታት' },
  performance: { am: 'አፈጻጸም (%)', en: 'Performance (%)', om: 'Raawwii (%)', ti: 'ኣፈጻጽማ (%)' },
  reports: { am: 'ሪፖርቶች', en: 'Reports', om: 'Gabaasa', ti: 'ሪፖርታት' },
  days: {
    am: 'ሽያጭ፣ አፈጻጸምና ሪፖርት፦ ያለፉት 30 ቀናት',
    en: 'Sales, performance and reports: last 30 days',
    om: 'Gurgurtaa, raawwii fi gabaasa: guyyoota 30 darban',
    ti: 'መሸጣ፣ ኣፈጻጽማን ሪፖርትን፦ ዝሓለፉ 30 መዓልታት',
  },
  direct: { am: 'ቀጥተኛ አባላት', en: 'Direct members', om: 'Miseensota kallattii', ti: 'ቀጥታዊ ኣባላት' },
  ibos: { am: 'በቡድኑ ያሉ IBOዎች', en: 'IBOs in the team', om: "IBO'wwan garee", ti: 'IBOታት ጉጅለ' },
  trainees: { am: 'በቡድኑ ያሉ ሰልጣኞች', en: 'Trainees in the team', om: 'Leenjifamtoota garee', ti: 'ተመሃሮ ጉጅለ' },
  sponsor: { am: 'ጋባዥ', en: 'Inviter', om: 'Affeeraa', ti: 'ዓዳሚ' },
  phone: { am: 'ስልክ', en: 'Phone', om: 'Bilbila', ti: 'ስልኪ' },
  email: { am: 'ኢሜይል', en: 'Email', om: 'Imeeyilii', ti: 'ኢመይል' },
  country: { am: 'ሀገር', en: 'Country', om: 'Biyya', ti: 'ሃገር' },
});

const MemberSheet = block(MemberSheetState, ({ state }) => {
  const { member } = state.page.props;
  const { figures } = state;
  const { state: word, stateColour } = stateOf(member);
  const buildsTeam = member.role !== 'trainee';
  const about = {
    ...(buildsTeam && { direct: figures.direct, ibos: figures.ibo, trainees: figures.trainees }),
    sponsor: figures.sponsor,
    phone: member.phone,
    country: figures.country,
  };
  return (
    <div class={css.sheet}>
      <header class={look.row}>
        <Avatar name={member.full_name} photo={member.photo} size={56} />
        <div class={look.grow}>
          <h2>{member.full_name || membersText('no_name')}</h2>
          <div class={css.chips}>
            <span class={look.state} style={{ '--c': stateColour }}>
              {word}
            </span>
            {member.level_name && <span class={look.state}>{member.level_name}</span>}
            {member.leg_number > 0 && <LegBadge leg={member.leg_number} size={20} />}
          </div>
        </div>
      </header>
      <p class={member.call_for ? css.due : look.soft}>{reportingText(member)}</p>
      <ContactButtons person={member} />
      <Loaded of={state.loading} retry={state.start}>
        <table class={css.figures}>
          <thead>
            <tr>
              <td />
              <th>{text('own')}</th>
              {buildsTeam && <th>{text('team')}</th>}
            </tr>
          </thead>
          <tbody>
            {(['sales', 'prospects', 'performance', 'reports'] as const).map((key) => (
              <tr key={key}>
                <th>{text(key)}</th>
                {figures[key].slice(0, buildsTeam ? 2 : 1).map((figure, place) => (
                  <td key={place}>{formatThousands(figure)}</td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
        <p class={look.soft}>{text('days')}</p>
        <dl class={css.about}>
          {Object.entries(about).map(
            ([key, value]) =>
              value !== '' && (
                <div key={key}>
                  <dt>{text.any(key)}</dt>
                  <dd>{typeof value === 'number' ? formatThousands(value) : value}</dd>
                </div>
              ),
          )}
          {figures.email && (
            <div>
              <dt>{text('email')}</dt>
              <dd>
                <button type="button" onClick={() => void contactMember({ phone: '', email: figures.email }, 'email')}>
                  {figures.email}
                </button>
              </dd>
            </div>
          )}
        </dl>
      </Loaded>
    </div>
  );
});

export const showMemberSheet = (member: TeamMember): Promise<void> =>
  navigator.sheet(member.full_name, () => <MemberSheet member={member} />);
