import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks';
import ArrowDown from '~icons/ic/round-keyboard-arrow-down';
import { afterPaint } from '../../core/afterPaint';
import { apiClient } from '../../core/api';
import { loadPart } from '../../core/loadPart';
import navigatorLook from '../../core/navigator.module.css';
import { observer } from '../../core/observer';
import { Loaded } from '../../ui/Loaded';
import { progress, Spinner } from '../../ui/Spinner';
import { type RowsHandle, VirtualRows } from '../../ui/VirtualRows';
import { keyOfMessage } from '../chatRecords';
import type { ChatRoomScreenState } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import { followTouches } from './followTouches';
import css from './MessageList.module.css';
import { MessageRow } from './MessageRow';

/** They come when the messages stand. */
const messageActions = () => loadPart(() => import('./messageActions'));

interface Props {
  state: ChatRoomScreenState;
}

/** Of the line above the oldest message, which the list has to know before it is drawn. */
const topHeight = 48;
/** So near to the end the list follows what is new. */
const near = 80;

/** As many as fill a screen. */
const firstDrawn = 12;

const Nothing = () => (
  <div class={css.nothing}>
    <b>{chatText('empty')}</b>
    <span>{chatText('say_hi')}</span>
    <small>{chatText('secure')}</small>
  </div>
);

/** A conversation of any length, of which only what is near the screen is drawn. It opens at its end and stays there. */
const Messages = observer(({ state }: Props) => {
  const scroller = useRef<HTMLDivElement>(null);
  const list = useRef<RowsHandle>(null);
  const atEnd = useRef(true);
  const lastOffset = useRef(0);
  const [far, setFar] = useState(false);
  /** How many have come below since the end was in view, and the last one then. */
  const [unseen, setUnseen] = useState(0);
  const seenId = useRef(0);
  const { place, loading } = state;
  // Also while nothing stands there but what waits to go out.
  const isMoreComing = state.hasMore || (loading.busy && !state.messages.length);
  // The last ones are drawn first: that is what the member has come for.
  const [whole, setWhole] = useState(false);
  const messages = whole || place ? state.shownMessages : state.shownMessages.slice(-firstDrawn);
  useEffect(() => void afterPaint(() => setWhole(true)), []);

  // Older ones in front leave what is in view where it is.
  const first = useRef(messages[0]);
  const grewInFront = first.current !== messages[0] && first.current?.id !== messages[0]?.id;
  first.current = messages[0];

  const toEnd = (smooth = false) => {
    atEnd.current = true;
    list.current?.scrollToIndex(messages.length - 1, { align: 'end', smooth });
  };
  const stay = useRef(() => {});
  stay.current = () => {
    if (atEnd.current) toEnd();
  };

  const last = messages.at(-1);
  useLayoutEffect(() => {
    if (atEnd.current || (last && !last.id && last.sender_id === state.me)) {
      seenId.current = last?.id || seenId.current;
      toEnd();
    } else setUnseen(messages.filter(({ id, sender_id }) => id > seenId.current && sender_id !== state.me).length);
  }, [last && keyOfMessage(last)]);

  useLayoutEffect(() => {
    if (!place) return;
    if (!place.messageId) return toEnd(true);
    const index = messages.findIndex(({ id }) => id === place.messageId);
    if (index < 0) return;
    atEnd.current = false;
    list.current?.scrollToIndex(index, { align: 'center' });
  }, [place]);

  useEffect(() => {
    const element = scroller.current as HTMLDivElement;
    // The keyboard makes the list lower.
    const sizes = new ResizeObserver(() => stay.current());
    sizes.observe(element);
    const letGo = followTouches(element, (touch, key) => {
      const message = state.shownMessages.find((each) => keyOfMessage(each) === key);
      if (message) void messageActions().then((actions) => actions?.answerTouch(state, message, touch));
    });
    void import('./messageActions').catch(() => {});
    void import('./roomActions').catch(() => {});
    return () => {
      sizes.disconnect();
      letGo();
    };
  }, []);

  const follow = (offset: number) => {
    const { scrollSize = 0 } = list.current ?? {};
    // The list itself learns later that the keyboard has gone.
    const viewportSize = scroller.current?.clientHeight ?? 0;
    const left = scrollSize - viewportSize - offset;
    // Only fingers lead away from the end: what is measured or added meanwhile moves the list down.
    if (left < near) {
      atEnd.current = true;
      seenId.current = last?.id || seenId.current;
      setUnseen(0);
    } else if (offset < lastOffset.current) atEnd.current = false;
    lastOffset.current = offset;
    setFar(left > viewportSize);
    if (offset < 2500 && !atEnd.current) state.loadOlderMessages().catch(() => {}); // the next scroll asks again
  };

  return (
    <>
      <div ref={scroller} class={css.messages} role="log">
        <div class={css.space} />
        <div class={css.top} style={{ height: `${topHeight}px` }}>
          {isMoreComing ? <Spinner size={20} /> : chatText('secure')}
        </div>
        <VirtualRows
          list={list}
          data={messages}
          shift={grewInFront}
          startMargin={topHeight}
          onScroll={follow}
          onResize={() => stay.current()}
          row={(message, index) => (
            <MessageRow
              key={keyOfMessage(message)}
              state={state}
              message={message}
              older={messages[index - 1]}
              newer={messages[index + 1]}
            />
          )}
        />
      </div>
      {(far || unseen > 0) && (
        <button type="button" class={css.down} aria-label={chatText('newest')} onClick={() => toEnd(true)}>
          <ArrowDown />
          {unseen > 0 && <b>{unseen}</b>}
        </button>
      )}
    </>
  );
});

/** Between the header and the line in which one writes. */
export const MessageArea = observer(({ state }: Props) => {
  const { busy, error, done } = state.loading;
  const isThere = state.shownMessages.length > 0;
  // Without a network there is nothing to wait for: the member may begin.
  const mayBegin = state.room.id < 0 && !apiClient.reachable;
  return (
    <div class={css.area}>
      {state.jumping && <div class={`${navigatorLook.opening} ${css.jumping}`} {...progress()} />}
      <Loaded
        of={{ busy, error, done: done || isThere || mayBegin }}
        retry={state.loadConversation}
        isEmpty={!isThere}
        empty={<Nothing />}
      >
        <Messages state={state} />
      </Loaded>
    </div>
  );
});
