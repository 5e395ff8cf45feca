import Checked from '~icons/ic/round-check-circle';
import Circle from '~icons/ic/round-radio-button-unchecked';
import { textIncludes } from '../../../common/letters';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { Button } from '../../ui/Button';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import rows from '../../ui/rows.module.css';
import { SearchBox } from '../../ui/SearchBox';
import type { ChatRoom } from '../chatRecords';
import { fetchRooms } from '../messengerApi';
import { RoomAvatar } from '../RoomAvatar';
import { chatText } from './ChatRoomScreen.texts';
import css from './messageActions.module.css';

const most = 10;

class ForwardSheetState {
  rooms: ChatRoom[] = [];
  chosen: number[] = [];
  text = '';
  readonly loading: Loading;

  constructor(readonly page: Page<{ send: (rooms: number[]) => void }>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    await this.loading.run(fetchRooms, ({ rooms }) => {
      this.rooms = rooms.filter(({ can_send }) => can_send);
    });
  }
  get shownRooms(): ChatRoom[] {
    return this.rooms.filter(({ title }) => textIncludes(title, this.text));
  }
  toggle(id: number): void {
    if (this.chosen.includes(id)) this.chosen = this.chosen.filter((other) => other !== id);
    else if (this.chosen.length < most) this.chosen = [...this.chosen, id];
  }
}

const ForwardSheet = block(ForwardSheetState, ({ state }) => {
  const { chosen } = state;
  return (
    <div class={`${rows.sheet} ${css.forward}`}>
      <header>
        <h2>{chatText('fwd_to')}</h2>
        <Button kind="primary" disabled={!chosen.length} onClick={() => state.page.props.send([...chosen])}>
          {chatText('fwd_send')} {chosen.length > 0 && `(${chosen.length})`}
        </Button>
      </header>
      <SearchBox label={chatText('fwd_search')} value={state.text} onText={(text) => (state.text = text)} />
      <Loaded of={state.loading} retry={state.start} isEmpty={!state.shownRooms.length} empty={chatText('no_results')}>
        <div class={`${rows.rows} ${css.rooms}`}>
          {state.shownRooms.map((room) => (
            <button
              key={room.id}
              type="button"
              aria-pressed={chosen.includes(room.id)}
              onClick={() => state.toggle(room.id)}
            >
              <RoomAvatar room={room} size={40} />
              <b class={`${look.grow} ${look.oneLine}`}>{room.title}</b>
              {chosen.includes(room.id) ? <Checked /> : <Circle />}
            </button>
          ))}
        </div>
      </Loaded>
    </div>
  );
});

/** The conversations that a message goes on to, ten at most. */
export const chooseRooms = (): Promise<number[] | undefined> =>
  navigator.sheet<number[]>(chatText('fwd_to'), (close) => <ForwardSheet send={close} />);
