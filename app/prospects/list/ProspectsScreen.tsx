import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'preact/hooks';
import { Virtualizer } from 'virtua';
import Add from '~icons/ic/round-add';
import MoreVert from '~icons/ic/round-more-vert';
import PersonSearch from '~icons/ic/round-person-search';
import Tune from '~icons/ic/round-tune';
import { Button } from '../../core/Button';
import { Empty, Loaded } from '../../core/Loaded';
import { formatThousands } from '../../core/language';
import look from '../../core/look.module.css';
import { PageFrame } from '../../core/PageFrame';
import { Pills } from '../../core/Pills';
import { screen } from '../../core/page';
import { SearchBox } from '../../core/SearchBox';
import { Spinner } from '../../core/Spinner';
import type { ProspectRecord } from '../records';
import { ProspectCard } from './ProspectCard';
import css from './ProspectsScreen.module.css';
import { filterKeys, ProspectsScreenState } from './ProspectsScreen.state';
import { listText } from './ProspectsScreen.texts';
import { ListPanels } from './panels';

interface Props {
  state: ProspectsScreenState;
}

const Search = observer(({ state }: Props) => (
  <div class={css.search}>
    <SearchBox
      label={listText('search')}
      value={state.searchText}
      onText={(text) => (state.searchText = text)}
      onFocus={state.prepareSearch}
    >
      <button type="button" aria-label={listText('filter_title')} onClick={() => void state.showFilterSheet()}>
        <Tune />
      </button>
    </SearchBox>
  </div>
));

const FilterChips = observer(({ state }: Props) => (
  <div class={css.filters}>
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
      value={state.filterKey}
      onValue={(key) => (state.filterKey = key)}
    />
  </div>
));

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

/** The list itself: its panels scroll away with it, and only what is near the screen is drawn. */
const Records = observer(({ state }: Props) => {
  const list = useRef<HTMLDivElement>(null);
  const { shownRecords, isWhole, isFiltered, filterKey, searchText } = state;
  useEffect(() => list.current?.scrollTo(0, 0), [filterKey, searchText]);
  const items: (ProspectRecord | 'panels' | 'end')[] = ['panels', ...shownRecords, 'end'];
  return (
    <div ref={list} class={css.list}>
      <Virtualizer data={items} bufferSize={800}>
        {(item) =>
          item === 'panels' ? (
            <div key="panels">{!isFiltered && <ListPanels state={state} />}</div>
          ) : item === 'end' ? (
            <div key="end" class={css.end}>
              {!isWhole ? <Spinner /> : !shownRecords.length && <NothingHere state={state} />}
            </div>
          ) : (
            <ProspectCard key={item.id} state={state} record={item} />
          )
        }
      </Virtualizer>
    </div>
  );
});

export default screen(ProspectsScreenState, ({ state }) => {
  const { busy, error, done } = state.loading;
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
      <div class={css.body}>
        <Loaded of={{ busy, error, done: done || state.records.length > 0 }} retry={state.reloadProspects}>
          <Records state={state} />
        </Loaded>
      </div>
    </PageFrame>
  );
});
