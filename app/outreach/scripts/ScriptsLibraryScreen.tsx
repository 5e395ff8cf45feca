/*
 * Draws the script library: recipient, search and filter pills on top, a card for each visible
 * script, and a button for a new one once the list has loaded. Head writes searchText and filter
 * straight into the state, and visibleScripts is worked out anew from them. The cards show the
 * message as filled for the present recipient and leave sending and opening to the state.
 */
import Add from '~icons/ic/round-add';
import SearchOff from '~icons/ic/round-search-off';
import type { SalesScript } from '../../../common/outreach/script';
import { observer } from '../../core/observer';
import { block } from '../../core/page';
import { Fab } from '../../ui/Fab';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { PullToRefresh } from '../../ui/PullToRefresh';
import { parseHexColor } from '../../ui/parseHexColor';
import { SearchBox } from '../../ui/SearchBox';
import css from './ScriptsLibraryScreen.module.css';
import { type ScriptFilter, ScriptsLibraryState } from './ScriptsLibraryScreen.state';
import { folderLabel } from './scripts';
import { scriptsText as text } from './scripts.texts';
import { RecipientGender, RecipientName, SendButtons } from './sheets';

interface Props {
  state: ScriptsLibraryState;
}

/**
 * The number in the header and on the 'all' pill is the whole library, whatever is searched. The
 * 'mine' pill needs at least one own script, the same rule by which fetchSalesScripts drops that
 * filter. A folder's pill has the value `f${id}`, so folder 12 is 'f12', and its number is the
 * folder's own count, not one taken from the scripts here.
 */
const Head = observer(({ state }: Props) => {
  const { scripts, folders, chosenFolder } = state;
  return (
    <div class={css.head}>
      <header class={look.row}>
        <div class={look.grow}>
          <h2>✍️ {text('title')}</h2>
          <small class={look.soft}>{text('sub')}</small>
        </div>
        <b class={css.count}>{scripts.length}</b>
      </header>
      <RecipientName state={state} />
      <RecipientGender state={state} />
      <SearchBox label={text('search')} value={state.searchText} onText={(typed) => (state.searchText = typed)} />
      <Pills<ScriptFilter>
        options={[
          ['all', `${text('all')} · ${scripts.length}`],
          ['popular', text('popular')],
          ...(state.hasOwn ? [['mine', text('mine')] as const] : []),
          ...folders.map((folder) => [`f${folder.id}`, `${folderLabel(folder)} · ${folder.count}`] as const),
        ]}
        value={state.filter}
        onValue={(filter) => (state.filter = filter)}
      />
      {chosenFolder?.description && <p class={look.soft}>{chosenFolder.description}</p>}
    </div>
  );
});

const ScriptCard = observer(({ state, script }: Props & { script: SalesScript }) => {
  // Undefined for a script without a listed folder; icon and colour then fall back below.
  const folder = state.folderOf(script);
  // Parts that don't apply are falsy and are filtered out before joining, so no stray dots appear:
  // an own script without a folder or uses shows just 📝.
  const about = [
    folder && folderLabel(folder),
    script.is_mine && '📝',
    script.use_count > 0 && text('used', { n: script.use_count }),
  ];
  // The send buttons stand beside the opening button, not inside it, since HTML allows no button
  // within another. A tap on one may still open the script, when sendFromList finds something
  // missing.
  return (
    <article class={css.card} style={{ '--c': parseHexColor(folder?.color ?? '') }}>
      <button type="button" class={css.open} onClick={() => void state.openScript(script)}>
        <span class={look.row}>
          <span class={look.tile}>{folder?.icon ?? '✍️'}</span>
          <span class={look.grow}>
            <b>
              <span class={look.lines}>{script.title}</span>
            </b>
            <small class={look.oneLine}>{about.filter(Boolean).join(' · ')}</small>
          </span>
        </span>
        <span class={`${look.lines} ${css.text}`}>{state.filled(script)}</span>
      </button>
      <SendButtons send={(channel) => state.sendFromList(script, channel)} />
    </article>
  );
});

/** Ready messages with which members invite people: the library's third tab. */
export const ScriptsLibraryScreen = block(ScriptsLibraryState, ({ state }) => (
  <PullToRefresh refresh={state.fetchSalesScripts}>
    <div class={css.list}>
      <LongList
        of={state.loading}
        retry={state.fetchSalesScripts}
        items={state.visibleScripts}
        row={(script) => <ScriptCard key={script.id} state={state} script={script} />}
        top={<Head state={state} />}
        added={{ path: '/v1/library/scripts.php', about: { action: 'save', id: '' } }}
        empty={<Empty icon={<SearchOff />} title={text('none')} />}
        isWhole
        chosenBy={state.filter}
      />
    </div>
    {state.loading.done && (
      <Fab>
        <button type="button" onClick={() => void state.editScript()}>
          <Add />
          <span>{text('new')}</span>
        </button>
      </Fab>
    )}
  </PullToRefresh>
));
