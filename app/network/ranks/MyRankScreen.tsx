/*
 * Draws the member's rank page from `state.rank`, which stays undefined until an answer has been
 * parsed, so the cards below `Ranks` need no check for a missing rank. Most cards just read that
 * parsed object; changes go back through the state, a tapped leg by `placeRecruitInLeg` and a
 * company rank by the change sheet followed by `loadMyRank`. A new answer replaces the whole
 * object and flows down from the top, while `RecruitCard` also watches the state for taps that are
 * not stored yet.
 */
import { useEffect, useRef } from 'preact/hooks';
import Check from '~icons/ic/round-check';
import CheckCircle from '~icons/ic/round-check-circle';
import Unchecked from '~icons/ic/round-radio-button-unchecked';
import { legOfLetter } from '../../../common/network/legWords';
import * as shared from '../../../common/sharedWords';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Avatar } from '../../ui/Avatar';
import { ListRow } from '../../ui/ListRow';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Segments } from '../../ui/Segments';
import { LegBadge } from '../LegBadge';
import { myLegs } from '../myLegs';
import { openChangeCompanyRankSheet } from './ChangeRankSheet';
import css from './MyRankScreen.module.css';
import { MyRankScreenState } from './MyRankScreen.state';
import { rankText as text } from './MyRankScreen.texts';
import { rankRequestsText } from './RankRequestsScreen.texts';
import { rankLevelColor } from './rankService';
import { companyLabel, type LegRankProgress, levelLabel, type MyRank, type RankRecruit } from './ranks';

interface Props {
  state: MyRankScreenState;
  rank: MyRank;
}

/**
 * Passes the level's color on as the custom property `--c`. `rankLevelColor` clamps to 1 to 6, so
 * a level of 0 would be painted like level 1.
 */
const colorOf = (level: number) => ({ '--c': rankLevelColor(level) });

const CompanyRankCard = ({ state, rank }: Props) => {
  const { company, company_pending: pending, company_rejected: rejected } = rank;
  // Shared by the change button and the resend button. The ranks are read again when the sheet
  // reports a change and the page is still shown; a sheet that was dismissed costs no request.
  const change = async () => {
    if ((await openChangeCompanyRankSheet(rank)) && state.page.shown) await state.loadMyRank();
  };
  return (
    <section class={css.headline} style={colorOf(rank.rank.level)}>
      <span class={css.emoji}>{rank.rank.emoji}</span>
      <h2>{rank.rank.name}</h2>
      <p>Quorvella Pro · {rank.rank.level}/6</p>
      <button type="button" class={css.company} onClick={() => void change()}>
        <span class={look.grow}>
          🏢 {text('company')}: {company ? companyLabel(company) : text('none')}
          {rank.company_proof && ' ✓'}
        </span>
        <b>{text('change')}</b>
      </button>
      {pending ? (
        <p class={css.pending}>{text('pending', { c: companyLabel(pending.rank) })}</p>
      ) : (
        rejected && (
          <button type="button" class={css.rejected} onClick={() => void change()}>
            {text('rejected', { c: companyLabel(rejected.rank) })}
            {rejected.note && <span>💬 {rejected.note}</span>}
            <b>🔁 {text('resend')}</b>
          </button>
        )
      )}
    </section>
  );
};

/**
 * Without a next rank there is nothing left to reach, and the card for the top takes the place of
 * the progress. The bar counts finished legs out of 4, so `legs_done` of 3 fills three quarters.
 */
const NextRankCard = ({ rank: { next, need_rank, legs_done } }: { rank: MyRank }) =>
  next ? (
    <section class={`${look.card} ${css.next}`} style={colorOf(next.level)}>
      <small>{text('next')}</small>
      <h2>{levelLabel(next)}</h2>
      <p>{text('need', { r: levelLabel(need_rank) })}</p>
      <progress max={4} value={legs_done} aria-label={text('legs_done', { n: legs_done })} />
      <b>{text('legs_done', { n: legs_done })}</b>
      <p class={look.soft}>{text('how')}</p>
    </section>
  ) : (
    <section class={`${look.card} ${css.top}`}>{text('top')}</section>
  );

const LegCard = ({ rank, leg }: { rank: MyRank; leg: LegRankProgress }) => {
  // At the top of the ladder each leg counts as done. Below it the leg's best rank has to reach
  // the needed level: with `need_level` 3, a best of 2 leaves the leg open and a best of 3
  // finishes it. The color further down skips a best below 1, which the clamping would otherwise
  // show as level 1.
  const done = !rank.next || leg.best >= rank.need_level;
  return (
    <li class={`${look.card} ${done ? css.done : ''}`} style={leg.best < 1 ? undefined : colorOf(leg.best)}>
      <div>
        <LegBadge leg={legOfLetter(leg.leg)} />
        {done ? <CheckCircle aria-label={textOf(shared.signedDone)} /> : <Unchecked />}
      </div>
      {leg.count > 0 ? <b>{text('n_ibos', { n: leg.count })}</b> : !leg.best_rank && <small>{text('empty_leg')}</small>}
      {leg.best_rank && <span>{levelLabel(leg.best_rank)}</span>}
      {leg.count > 0 && !leg.best_rank && <small>{text('not_begun')}</small>}
    </li>
  );
};

/**
 * Has to be an observer: a tap changes `placing` in the state and not the recruit itself, so a
 * plain component would not redraw until the ranks were read again. A locked recruit gets a badge
 * in place of the leg buttons.
 */
const RecruitCard = observer(({ state, recruit }: { state: MyRankScreenState; recruit: RankRecruit }) => {
  const { rank, name, photo, team_size } = recruit;
  // Asks the state instead of reading `recruit.leg`, so that a tapped leg shows at once and falls
  // back to the stored one if the server refuses it.
  const leg = state.legOf(recruit);
  return (
    <li class={`${look.card} ${look.column} ${leg ? '' : css.unplaced}`}>
      <div class={look.row}>
        <Avatar name={photo ? name : rank.emoji} photo={photo} color={rankLevelColor(rank.level)} />
        <div class={look.grow}>
          <h3 class={look.lines}>{name}</h3>
          <p class={look.soft}>
            {levelLabel(rank)} · {text('team', { n: team_size })}
          </p>
        </div>
        {recruit.locked && <LegBadge leg={legOfLetter(leg)} />}
      </div>
      {!recruit.locked && (
        <Segments
          label={leg ? myLegs.nameOf(legOfLetter(leg)) : text('pick_leg')}
          options={(['A', 'B', 'C', 'D'] as const).map((letter) => [letter, letter] as const)}
          value={leg}
          onValue={(letter) => state.placeRecruitInLeg(recruit, letter)}
        />
      )}
    </li>
  );
});

const Recruits = observer(({ state, rank }: Props) => {
  const title = useRef<HTMLHeadingElement>(null);
  // The empty dependency list scrolls once, when the section first appears; a later refresh leaves
  // the member where they are. `void` keeps the effect from returning a value, which would be
  // taken for a cleanup function.
  useEffect(() => void (state.page.props.atRecruits && title.current?.scrollIntoView()), []);
  return (
    <>
      <h2 class={look.title} ref={title}>
        🤝 {text('recruits')}
      </h2>
      <p class={look.soft}>{text(rank.recruits_locked ? 'locked' : 'recruits_sub')}</p>
      <ul class={look.column}>
        {rank.recruits.map((recruit) => (
          <RecruitCard key={recruit.id} state={state} recruit={recruit} />
        ))}
      </ul>
    </>
  );
});

/**
 * Lists the steps in the order of the answer and marks the member's own by level, also for screen
 * readers.
 */
const Ladder = ({ rank: { rank, ladder } }: { rank: MyRank }) => (
  <ol class={css.ladder}>
    {ladder.map(({ rank: step, achieved }) => {
      const isMine = step.level === rank.level;
      // Looks the lower step up by its level, not by its position, so the order of the list does
      // not matter: the rule of level 3 names level 2. Where that step is absent the rule names
      // the step itself, and level 1 has a rule of its own.
      const below = ladder.find((each) => each.rank.level === step.level - 1)?.rank ?? step;
      return (
        <li
          key={step.level}
          class={`${achieved ? '' : css.ahead} ${isMine ? css.mine : ''}`}
          style={colorOf(step.level)}
          aria-current={isMine ? 'step' : undefined}
        >
          <i>{step.emoji}</i>
          <span class={look.grow}>
            <b>{step.name}</b>
            <small>{step.level === 1 ? text('rule_1') : text('rule', { r: levelLabel(below) })}</small>
          </span>
          {isMine ? <em>{text('you')}</em> : achieved && <Check aria-label={textOf(shared.signedDone)} />}
        </li>
      );
    })}
  </ol>
);

/**
 * The way to the requests is open to leaders even when nothing waits, and to other members as long
 * as something waits for them. The recruits' section is left out when there are none.
 */
const Ranks = observer(({ state, rank }: Props) => (
  <>
    <CompanyRankCard state={state} rank={rank} />
    {(state.isLeaderRole || rank.review_count > 0) && (
      <ListRow
        title={rankRequestsText('title')}
        text={text('rq_sub')}
        end={
          rank.review_count > 0 ? <span class={css.waiting}>{text('rq_n', { n: rank.review_count })}</span> : undefined
        }
        onClick={state.openRankRequests}
      />
    )}
    <NextRankCard rank={rank} />
    <h2 class={look.title}>🦵 {text('legs')}</h2>
    <ul class={css.legs}>
      {rank.legs.map((leg) => (
        <LegCard key={leg.leg} rank={rank} leg={leg} />
      ))}
    </ul>
    {rank.recruits.length > 0 && <Recruits state={state} rank={rank} />}
    <h2 class={look.title}>🪜 {text('ladder')}</h2>
    <Ladder rank={rank} />
  </>
));

/** The member's place on the app's ladder and on the company's, and the legs that lead further up. */
export default screen(MyRankScreenState, ({ state }) => {
  // `loadMyRank` is handed on as a bare function although it uses `this`, so the state's methods
  // must be bound before they get here.
  const { rank, loading } = state;
  return (
    <PageFrame title={`🏅 ${text('title')}`} refresh={state.loadMyRank}>
      <Loaded of={{ busy: loading.busy, error: loading.error, done: rank !== undefined }} retry={state.loadMyRank}>
        {rank && <Ranks state={state} rank={rank} />}
      </Loaded>
    </PageFrame>
  );
});
