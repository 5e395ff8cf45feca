/*
 * Draws the questions screen: tabs and a search box above a long list of question cards, with a
 * button for asking. All data and actions come from QnaScreenState; the tabs and the search box
 * change it, and the observed parts are drawn again from what it then holds. Pull, button and
 * retry all use the same loadQuestions, which renews the waiting count along with the list.
 */
import Help from '~icons/ic/round-help-outline';
import SearchOff from '~icons/ic/round-search-off';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { CountBadge } from '../../ui/CountBadge';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { RefreshButton } from '../../ui/RefreshButton';
import { SearchBox } from '../../ui/SearchBox';
import { Tabs } from '../../ui/Tabs';
import { QnaScreenState } from './QnaScreen.state';
import { qnaText } from './QnaScreen.texts';
import { QuestionCard } from './QuestionCard';

/**
 * Reads the list from the state at each drawing, because a change of tab or search can put another
 * list object there. The path under added is the one askQuestion posts to, and question is the
 * field its form sends.
 */
const Questions = observer(({ state }: { state: QnaScreenState }) => {
  const { list, searchText } = state;
  // Trimmed as for the request, so a search of blanks gets the text for an empty tab and not the
  // one for no results.
  const search = searchText.trim();
  return (
    <LongList
      of={list.loading}
      retry={state.loadQuestions}
      items={list.items}
      row={(question) => <QuestionCard key={question.id} state={state} question={question} />}
      top={
        <p class={look.soft} style={{ padding: '0 var(--s4) var(--s2)' }}>
          {qnaText('total', { n: formatThousands(list.total) })}
        </p>
      }
      added={{ path: '/v1/qna/ask.php', text: ({ question }) => question }}
      empty={<Empty icon={<SearchOff />} title={search ? qnaText('none_found', { search }) : qnaText('none')} />}
      isWhole={list.isWhole}
      more={list.loadMore}
      chosenBy={list.path}
    />
  );
});

/** Questions to the leaders: the member's own, those that wait for the member, and what everybody can read. */
export default screen(QnaScreenState, ({ state }) => (
  <PageFrame
    fills
    title={qnaText('title')}
    actions={<RefreshButton of={state.list.loading} load={state.loadQuestions} />}
    refresh={state.loadQuestions}
    fab={
      <button type="button" onClick={() => void state.askQuestion()}>
        <Help />
        <span>{qnaText('ask')}</span>
      </button>
    }
  >
    <div class={look.above}>
      <Tabs
        tabs={state.tabs.map((tab) => [
          tab,
          <>
            {qnaText(tab)}
            {tab === 'incoming' && <CountBadge count={state.waiting} />}
          </>,
        ])}
        value={state.tab}
        onValue={state.switchTab}
      />
      <SearchBox label={qnaText('search')} value={state.searchText} onText={(typed) => (state.searchText = typed)} />
    </div>
    <Questions state={state} />
  </PageFrame>
));
