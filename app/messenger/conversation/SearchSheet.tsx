import { timeText } from '../../../common/dates';
import { Loading } from '../../core/loading';
import { block, type Page } from '../../core/page';
import { onTyped } from '../../core/typing';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import rows from '../../ui/rows.module.css';
import { SearchBox } from '../../ui/SearchBox';
import type { ChatMessage } from '../chatRecords';
import { searchMessages } from '../messengerApi';
import { dayLabel } from '../words';
import { chatText } from './ChatRoomScreen.texts';
import css from './SearchSheet.module.css';

interface Props {
  room: number;
  choose: (message: ChatMessage) => void;
}

class SearchSheetState {
  text = '';
  results: ChatMessage[] = [];
  readonly loading: Loading;

  constructor(readonly page: Page<Props>) {
    this.loading = new Loading(page);
  }

  start(): void {
    onTyped(this.page, () => this.text.trim(), this.runInChatSearch, 350);
  }
  /** A single letter finds nothing. */
  get isMeant(): boolean {
    return this.text.trim().length > 1;
  }
  async runInChatSearch(): Promise<void> {
    if (!this.isMeant) return;
    await this.loading.run(
      () => searchMessages(this.page.props.room, this.text.trim()),
      (results) => {
        this.results = results;
      },
    );
  }
}

/** Finds what was written in one conversation. */
export const SearchSheet = block(SearchSheetState, ({ state }) => (
  <div class={`${rows.sheet} ${css.sheet}`}>
    <SearchBox label={chatText('search')} value={state.text} onText={(typed) => (state.text = typed)} />
    {state.isMeant && (
      <Loaded
        of={state.loading}
        retry={state.runInChatSearch}
        isEmpty={!state.results.length}
        empty={!state.loading.busy && <p class={css.none}>{chatText('no_results')}</p>}
      >
        <div class={`${rows.rows} ${css.results}`} aria-busy={state.loading.busy}>
          {state.results.map((message) => (
            <button key={message.id} type="button" onClick={() => state.page.props.choose(message)}>
              <span class={look.grow}>
                <b>{message.sender_name}</b>
                <span class={look.lines}>{message.text || message.file_name}</span>
              </span>
              <small>
                {dayLabel(message.created_at)}
                <br />
                {message.created_at && timeText(message.created_at)}
              </small>
            </button>
          ))}
        </div>
      </Loaded>
    )}
  </div>
));
