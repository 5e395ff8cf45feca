/*
 * Shows the loaded network figures as tiles, then the legs as rows, then the newest members as
 * cards. All of it sits inside Loaded, which follows the same `loading` as the refresh button;
 * that button, the page's own refresh and the retry all call `state.loadNetworkStats`. `statKeys`
 * sets which tiles there are and in what order.
 */
import Groups from '~icons/ic/round-groups';
import { formatThousands } from '../../common/money';
import { colourOfRole, wordsOfRole } from '../../common/roles';
import * as shared from '../../common/sharedWords';
import { birrText } from '../core/birrText';
import { textOf, textTable } from '../core/language';
import { navigator } from '../core/navigator';
import { screen } from '../core/page';
import { scoreText } from '../network/averages';
import { LegFace } from '../network/LegBadge';
import { openMemberReport } from '../network/members/MemberCard';
import { myLegs } from '../network/myLegs';
import { Button } from '../ui/Button';
import { ListRow } from '../ui/ListRow';
import { Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { PersonCard } from '../ui/PersonCard';
import { RefreshButton } from '../ui/RefreshButton';
import { Fitted } from './Figure';
import { homeText } from './home.texts';
import css from './NetworkStatsScreen.module.css';
import { NetworkStatsScreenState, statKeys } from './NetworkStatsScreen.state';

const text = textTable({
  overview: {
    am: 'የኔትወርክዎ አጠቃላይ እይታ',
    en: 'Your network overview',
    om: 'Ilaalcha waliigalaa network keetii',
    ti: 'ሓፈሻዊ ትርኢት ኔትወርክኩም',
  },
  total_ibo: shared.ibos,
  total_leader: shared.leaders,
  total_trainee: { am: 'ንቁ ሰልጣኞች', en: 'Active trainees', om: "Leenjifam\u00adtoota socho'an", ti: 'ንጡፋት ተመሃሮ' },
  total_trainee_inactive: {
    am: 'የሚጠብቁ ሰልጣኞች',
    en: 'Pending trainees',
    om: 'Leenjifam\u00adtoota eeggatan',
    ti: 'ዝጽበዩ ተመሃሮ',
  },
  total_prospect: { ...shared.prospects, om: 'Prospect\u00adoota' },
  total_sales: { am: 'ሽያጭ · 30 ቀን', en: 'Sales · 30 days', om: 'Gurgurtaa · guyyaa 30', ti: 'መሸጣ · 30 መዓልቲ' },
  legs: { am: 'ሌጎች', en: 'Legs', om: 'Legoota', ti: 'ሌግታት' },
  prospects: shared.countedProspects,
  newest: { am: 'አዲስ አባላት', en: 'Newest members', om: 'Miseensota haaraa', ti: 'ሓደስቲ ኣባላት' },
  all: { am: 'ሁሉንም አባላት እይ', en: 'See all members', om: 'Miseensota hunda ilaali', ti: 'ኩሎም ኣባላት ርአ' },
});

/** The figures of the member's network, as the home has them. */
export default screen(NetworkStatsScreenState, ({ state }) => {
  // `members` is the list of newest people here. Inside the loop over the legs the same name means
  // that leg's member count, so code moved between the two places changes its meaning.
  const { loading, figures, legs, members, role } = state;
  // The meter of a leg without a score stands at 0%, while `scoreText` gets the missing score
  // itself. With no new members the heading, the cards and the button to the full list all go
  // together. A member without a name shows as '-', and the whole member is handed to
  // `openMemberReport`.
  return (
    <PageFrame
      title={`🌳 ${homeText('networkStats')}`}
      actions={<RefreshButton of={loading} load={state.loadNetworkStats} />}
      refresh={state.loadNetworkStats}
    >
      <Loaded of={loading} retry={state.loadNetworkStats}>
        <section class={css.summary}>
          <b>{textOf(wordsOfRole(role))}</b>
          <h2>{text('overview')}</h2>
        </section>
        <div class={css.grid}>
          {statKeys.map((key) => {
            // `figures` starts out empty, so a key may be missing; it then counts as 0. A leader
            // count of 0 drops its tile, leaving five of the six, while the other figures are
            // shown even at 0.
            const figure = figures[key] ?? 0;
            // Few have leaders below them.
            if (key === 'total_leader' && !figure) return null;
            // Sales are the one amount of money among the figures, so they go through `birrText`;
            // the rest are plain counts.
            return (
              <div key={key} class={look.card}>
                <small>{text(key)}</small>
                <Fitted room={120} size={22}>
                  {key === 'total_sales' ? birrText(figure) : formatThousands(figure)}
                </Fitted>
              </div>
            );
          })}
        </div>
        <h2 class={look.title}>{text('legs')}</h2>
        <div class={css.rows}>
          {legs.map(({ id, members, prospects, sales, score }) => (
            <ListRow
              key={id}
              start={<LegFace leg={id} size={40} />}
              title={myLegs.nameOf(id)}
              text={
                <>
                  {homeText('members', { n: formatThousands(members) })} ·{' '}
                  {text('prospects', { n: formatThousands(prospects) })} · {birrText(sales)}
                  <i class={look.meter} style={{ '--v': `${score ?? 0}%`, '--c': myLegs.accentOf(id) }} />
                </>
              }
              end={<b class={css.percent}>{scoreText(score)}</b>}
              onClick={() => navigator.push('team_reports/LegDetailScreen', { legNumber: id })}
            />
          ))}
        </div>
        {members.length > 0 && (
          <>
            <h2 class={look.title}>{text('newest')}</h2>
            <div class={css.people}>
              {members.map((member) => (
                <PersonCard
                  key={member.user_id}
                  name={member.full_name || '-'}
                  photo={member.photo}
                  state={textOf(wordsOfRole(member.role))}
                  stateColour={colourOfRole(member.role)}
                  onClick={() => openMemberReport(member)}
                >
                  <small>{member.email}</small>
                </PersonCard>
              ))}
            </div>
            <Button icon={<Groups />} onClick={() => void navigator.push('network/NetworkMembersScreen')}>
              {text('all')}
            </Button>
          </>
        )}
      </Loaded>
    </PageFrame>
  );
});
