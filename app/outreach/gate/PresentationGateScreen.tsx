/*
 * Draws the screen on which a member shares a presentation link and follows the visitors who came
 * through it. The parts above the list and the list itself share one PresentationGateScreenState:
 * the filters write mineOnly, filter and search into it, the counters and pills read count from
 * it, and the rows come from shownVisitors. A tap on a card opens the visitor's sheet, and a
 * visitor in state.sought has it opened by the screen itself. First load, retry, refresh button
 * and page refresh are all tied to the same loading and fetchGateVisitors.
 */
import { useEffect } from 'preact/hooks';
import Copy from '~icons/ic/round-content-copy';
import Movie from '~icons/ic/round-movie';
import SearchOff from '~icons/ic/round-search-off';
import Share from '~icons/ic/round-share';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { ContentAccessCard } from '../../home/ContentAccessCard';
import { Button } from '../../ui/Button';
import { FigureTiles } from '../../ui/FigureTiles';
import { Empty, Loaded } from '../../ui/Loaded';
import { LongList, there } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { RefreshButton } from '../../ui/RefreshButton';
import { SearchBox } from '../../ui/SearchBox';
import { Segments } from '../../ui/Segments';
import { gateLink } from '../links';
import { gateText as text } from './gate.texts';
import css from './PresentationGateScreen.module.css';
import { PresentationGateScreenState } from './PresentationGateScreen.state';
import { VisitorCard } from './VisitorCard';
import { showVisitorSheet } from './VisitorSheet';
import { type GateFilter, gateFilters, stateColours } from './visitors';

interface Props {
  state: PresentationGateScreenState;
}

const LinkCard = observer(({ state }: Props) => (
  <section class={`${look.card} ${css.link}`}>
    <h2>{text('link')}</h2>
    <p class={look.oneLine}>{gateLink().replace(/^\w+:\/\//, '')}</p>
    <div class={look.answers}>
      <Button icon={<Copy />} onClick={() => void state.copyGateLink()}>
        {text('copy')}
      </Button>
      <Button kind="primary" icon={<Share />} onClick={() => void state.shareGateLink()}>
        {text('send')}
      </Button>
    </div>
  </section>
));

/**
 * Undefined means that the count is not known yet and gives a dash. Zero is a real count and is
 * formatted like any other number, so the test must stay === undefined and not become a test for
 * truth.
 */
const countText = (count: number | undefined) => (count === undefined ? '–' : formatThousands(count));

const Counters = observer(({ state }: Props) => {
  const tile = (label: string, filter: GateFilter, colour: string) => ({
    label,
    value: countText(state.count(filter)),
    colour,
  });
  return (
    <FigureTiles
      tiles={[
        tile(text('opened'), 'all', stateColours.ahead),
        tile(text('finished'), 'done', stateColours.done),
        tile(text('prepared'), 'ready', stateColours.ready),
        tile(text('payers'), 'paid', stateColours.paid),
      ]}
    />
  );
});

/**
 * The choice between team and own visitors is offered to leaders only and is kept as the boolean
 * mineOnly. The pills follow the key order of gateFilters, and each key needs a text named filter_
 * plus that key. A pill without a known count shows its label alone, while a count of zero is
 * still appended.
 */
const Filters = observer(({ state }: Props) => (
  <>
    {state.isLeader && (
      <Segments
        label=""
        options={[
          ['team', text('team')],
          ['mine', text('mine')],
        ]}
        value={state.mineOnly ? 'mine' : 'team'}
        onValue={(scope) => (state.mineOnly = scope === 'mine')}
      />
    )}
    <Pills
      options={(Object.keys(gateFilters) as GateFilter[]).map((key) => [
        key,
        text(`filter_${key}`) + (state.count(key) === undefined ? '' : ` · ${countText(state.count(key))}`),
      ])}
      value={state.filter}
      onValue={(filter) => (state.filter = filter)}
    />
    <SearchBox label={text('search')} value={state.search} onText={(typed) => (state.search = typed)} />
  </>
));

/**
 * Tells an empty result from an empty report. With no visitors loaded but count('all') at 12, the
 * search or filter found nothing, so the plain notice appears. If that count is 0 or still
 * undefined, the member is invited to send the link instead.
 */
const Nobody = observer(({ state }: Props) =>
  state.visitors.length || state.count('all') ? (
    <Empty icon={<SearchOff />} title={text('none')} />
  ) : (
    <Empty icon={<Movie />} title={text('nobody')} text={text('nobody_hint')}>
      <Button kind="outline" icon={<Share />} onClick={() => void state.shareGateLink('invite_first')}>
        {text('send_link')}
      </Button>
    </Empty>
  ),
);

/**
 * Until the first load is done, progress or failure is shown here under the filters, with null as
 * content because the rows belong to the list below. The link and filters thus stay in place
 * meanwhile.
 */
const Top = observer(({ state }: Props) => (
  <div class={css.top}>
    {state.isLeader && <ContentAccessCard area="presentation" />}
    <LinkCard state={state} />
    <Counters state={state} />
    <Filters state={state} />
    {!state.loading.done && (
      <Loaded of={state.loading} retry={state.fetchGateVisitors}>
        {null}
      </Loaded>
    )}
  </div>
));

/** Who came in through the member's presentation link, how far they are, and what to do next. */
export default screen(PresentationGateScreenState, ({ state }) => {
  const { sought, loading, list } = state;
  // The sheet opens when sought changes, not on each render. The void keeps the promise from being
  // returned, since an effect may return nothing but a cleanup function.
  useEffect(() => void (sought && showVisitorSheet(state, sought)), [sought]);
  // While loading is not done, the list is given the constant there instead of the loading,
  // because Top already reports it; passing both would report it twice. For the same reason empty
  // stays false until then, so nobody is told that there are no visitors before the answer has
  // come.
  return (
    <PageFrame
      fills
      title={text('title')}
      actions={<RefreshButton of={loading} load={state.fetchGateVisitors} />}
      refresh={state.fetchGateVisitors}
    >
      <LongList
        of={loading.done ? loading : there}
        retry={state.fetchGateVisitors}
        items={state.shownVisitors}
        row={(visitor) => <VisitorCard key={visitor.id} state={state} visitor={visitor} />}
        top={<Top state={state} />}
        empty={loading.done && <Nobody state={state} />}
        isWhole={list.isWhole}
        more={list.loadMore}
        chosenBy=""
      />
    </PageFrame>
  );
});
