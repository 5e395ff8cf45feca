import { useEffect, useState } from 'preact/hooks';
import { screen } from '../../core/page';
import { ChatPatternPainter } from '../ChatPatternPainter';
import { Composer } from '../composer/Composer';
import css from './ChatRoomScreen.module.css';
import { ChatRoomScreenState } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import { ConfettiOverlay } from './ConfettiOverlay';
import { ConversationHeader, PinnedBar, VoiceBanner } from './ConversationHeader';
import { MessageArea } from './MessageList';

/** It waits until the messages stand. */
function Pattern() {
  const [isDue, setDue] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setDue(true), 600);
    return () => clearTimeout(timer);
  }, []);
  return <div class={css.pattern}>{isDue && <ChatPatternPainter />}</div>;
}

export default screen(ChatRoomScreenState, ({ state }) => (
  <>
    <ConversationHeader state={state} />
    <div class={css.body}>
      <Pattern />
      {state.voice.active && <VoiceBanner state={state} />}
      {state.pinned && <PinnedBar state={state} pinned={state.pinned} />}
      <MessageArea state={state} />
      {state.canSend ? (
        <Composer chat={state} />
      ) : (
        <div class={css.locked}>
          <b>{chatText('locked')}</b>
          <span>{state.lockedReason}</span>
        </div>
      )}
      {state.congratulations > 0 && <ConfettiOverlay key={state.congratulations} />}
    </div>
  </>
));
