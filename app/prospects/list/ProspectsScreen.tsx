/*
 * Draws the screen that lists prospects: a search box, a row of filter pills and the records,
 * inside a page frame with a menu button and an add button. The parts share one
 * ProspectsScreenState and pass nothing to each other directly. Typing or choosing a pill changes
 * searchText or filterKey on that state, and the rows are taken from its shownRecords. The sheets
 * that open over the list are a separate import, fetched ahead of time once the list has loaded.
 */
import { useEffect } from 'preact/hooks';
import Add from '~icons/ic/round-add';
import MoreVert from '~icons/ic/round-more-vert';
import PersonSearch from '~icons/ic/round-person-search';
import Tune from '~icons/ic/round-tune';
import { type Json, toText } from '../../../common/json';
import { formatThousands } from '../../../common/money';
import { normalizePhone } from '../../../common/phones';
import { afterPaint } from '../../core/afterPaint';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { SearchBox } from '../../ui/SearchBox';
import { nameIn } from '../prospects';
import { filterKeys } from './filters';
import { ProspectCard } from './ProspectCard';
import { ProspectsScreenState } from './ProspectsScreen.state';
import { listText } from './ProspectsScreen.texts';
import { ListPanels } from './panels';

interface Props {
  state: ProspectsScreenState;
}

const Search = observer(({ state }: Props) => (
  <div class={look.above}>
    <SearchBox label={listText('search')} {...typedIn(state, 'searchText')} onFocus={state.prepareSearch}>
      <button type="button" aria-label={listText('filter_title')} onClick={() => void state.showFilterSheet()}>
        <Tune />
      </button>
    </SearchBox>
  </div>
));

/**
 * The counts wait for isWhole, because a number taken from a list that is still arriving would be
 * too low.
 */
const FilterChips = observer(({ state }: Props) => (
  <div class={look.above}>
    <Pills
      options={filterKeys.map(
        (key) =>
          [
            key,
            <>
              {listText(key)} {state.isWhole && <b>{formatThousands(state.counts[key])}</b>}
            </>,
          ] as const,
      )}
      {...chosenIn(state, 'filterKey')}
    />
  </div>
));

/**
 * Tells a list without records from one where the filter or search leaves none: with 12 records
 * and no match it names the 12 and offers to clear the filters, with 0 it says that there are none
 * yet.
 */
const NothingHere = observer(({ state }: Props) =>
  state.records.length ? (
    <Empty icon={<PersonSearch />} title={listText('none')} text={listText('none_here', { n: state.records.length })}>
      <Button kind="link" onClick={state.clearProspectFilters}>
        {listText('clear_filters')}
      </Button>
    </Empty>
  ) : (
    <Empty icon={<PersonSearch />} title={listText('none')} text={listText('none_yet')} />
  ),
);

/**
 * Takes the raw Json of a prospect rather than a ProspectRecord, hence the conversions by nameIn
 * and toText.
 */
const nameAndPhone = (prospect: Json) => `${nameIn(prospect)}\n${normalizePhone(toText(prospect.phone))}`;

const Records = observer(({ state }: Props) => {
  // Records already at hand count as done below, so a reload that is running or has failed does
  // not make the list look as if it had never loaded.
  const { busy, error, done } = state.loading;
  // The panels go on top only while nothing is filtered. chosenBy joins filter and search into one
  // string, which therefore changes whenever either of them does.
  return (
    <LongList
      of={{ busy, error, done: done || state.records.length > 0 }}
      retry={state.reloadProspects}
      items={state.shownRecords}
      row={(record) => <ProspectCard key={record.id} state={state} record={record} />}
      top={!state.isFiltered && <ListPanels state={state} />}
      added={{ path: '/v1/prospect/create.php', text: nameAndPhone }}
      empty={<NothingHere state={state} />}
      isWhole={state.isWhole}
      chosenBy={`${state.filterKey} ${state.searchText}`}
    />
  );
});

export default screen(ProspectsScreenState, ({ state }) => {
  // This is the effect's only dependency, so the sheets are fetched when loading first completes
  // and not on every redraw. A failed fetch is swallowed, as it is only a head start.
  const { done } = state.loading;
  // The sheets come when the list can be seen: they must not hold it up.
  useEffect(() => void (done && afterPaint(() => void import('./sheets').catch(() => {}))), [done]);
  return (
    <PageFrame
      title={listText('title')}
      fills
      actions={
        <button type="button" class={look.tool} aria-label={listText('menu')} onClick={() => void state.openListMenu()}>
          <MoreVert />
        </button>
      }
      fab={
        <button type="button" aria-label={listText('add')} onClick={() => void state.addProspect()}>
          <Add />
        </button>
      }
    >
      <Search state={state} />
      <FilterChips state={state} />
      <Records state={state} />
    </PageFrame>
  );
});
