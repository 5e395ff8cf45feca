/*
 * Draws the live room around the stage: top bar, offers, cards, chat, controls and floating
 * reactions. LiveRoom waits until LiveRoomScreenState has a roomState, then gives it to Room,
 * which passes it down as room. Actions such as voting or starting post to the server and then
 * read the room again, so their effect shows when a new roomState arrives. Connection and stage
 * facts such as isHostAway and publishing come from the state itself, since they also change
 * between two reads.
 */
import type { ComponentChildren } from 'preact';
import Cameraswitch from '~icons/ic/round-cameraswitch';
import ChatOn from '~icons/ic/round-chat-bubble';
import ChatOff from '~icons/ic/round-chat-bubble-outline';
import Close from '~icons/ic/round-close';
import Down from '~icons/ic/round-keyboard-arrow-down';
import Mic from '~icons/ic/round-mic';
import MicOff from '~icons/ic/round-mic-off';
import OpenInNew from '~icons/ic/round-open-in-new';
import Share from '~icons/ic/round-share';
import FullSignal from '~icons/ic/round-signal-cellular-alt';
import LowSignal from '~icons/ic/round-signal-cellular-alt-1-bar';
import Stop from '~icons/ic/round-stop';
import Tune from '~icons/ic/round-tune';
import Videocam from '~icons/ic/round-videocam';
import VideocamOff from '~icons/ic/round-videocam-off';
import { chatFields } from '../../../../common/calls/liveRoom';
import { liveReactions } from '../../../../common/calls/reactions';
import { apiClient } from '../../../core/api';
import { textOf } from '../../../core/language';
import { navigator } from '../../../core/navigator';
import { observer } from '../../../core/observer';
import { screen } from '../../../core/page';
import { openLink } from '../../../platform/links';
import { Button } from '../../../ui/Button';
import { LineField } from '../../../ui/Line';
import { Loaded } from '../../../ui/Loaded';
import look from '../../../ui/look.module.css';
import { back } from '../../../ui/PageFrame';
import { minimiseRoom, openInRoomHost } from '../../activeRoom';
import { CallNote } from '../../CallNote';
import { callText } from '../../call/CallScreen.texts';
import { liveText } from '../live.texts';
import type { LivePinnedItem, LivePoll, LiveRoomState } from '../liveSessions';
import { openHostPanel } from './LiveHostPanel';
import { openQuestions } from './LiveQuestions';
import css from './LiveRoomScreen.module.css';
import { LiveRoomScreenState } from './LiveRoomScreen.state';
import { LiveStage } from './LiveStage';
import { pinKinds } from './pinKinds';

interface Props {
  state: LiveRoomScreenState;
}
interface RoomProps extends Props {
  room: LiveRoomState;
}

interface ToolProps {
  label: string;
  run: () => unknown;
  /**
   * Left out for plain actions, so that they are not announced as toggles; false still marks a
   * toggle that is off.
   */
  on?: boolean | undefined;
  'aria-disabled'?: boolean;
  class?: string | undefined;
  children: ComponentChildren;
}
/**
 * The icon and extras such as class arrive through rest. A promise that run returns is dropped, so
 * the method behind a tool has to deal with its own failures.
 */
const Tool = ({ label, run, on, ...rest }: ToolProps) => (
  <button type="button" aria-label={label} aria-pressed={on} onClick={() => void run()} {...rest} />
);

const Status = observer(({ state, room }: RoomProps) => {
  const { status } = room.session;
  // Asked before the status, which is still live while the host is away.
  if (state.isHostAway) return <span class={css.done}>◌ {liveText('away')}</span>;
  if (status === 'live' && !state.ended) return <span class={css.live}>● LIVE</span>;
  if (status === 'scheduled') return <span class={css.planned}>◷ {liveText('planned')}</span>;
  return <span class={css.done}>■ {liveText('over')}</span>;
});

/**
 * The data saver switches the media room to sound only, so it is offered to guests of a session
 * that does not run on YouTube. An empty inviteLink hides the share button.
 */
const TopBar = observer(({ state, room }: RoomProps) => {
  const { isHost, dataSaver } = state;
  const { onYoutube, status, topic } = room.session;
  return (
    <header class={css.top}>
      <Tool label={textOf(back)} run={minimiseRoom}>
        <Down />
      </Tool>
      <div class={look.grow}>
        <p>
          <Status state={state} room={room} /> 👁 {room.online}
        </p>
        <h1 class={look.lines}>{topic}</h1>
      </div>
      {!isHost && !onYoutube && !state.ended && (
        <Tool label={liveText('saver')} on={dataSaver} run={() => state.setDataSaver(!dataSaver)}>
          {dataSaver ? <LowSignal /> : <FullSignal />}
        </Tool>
      )}
      {state.inviteLink && (
        <Tool label={liveText('share')} run={state.shareInvitation}>
          <Share />
        </Tool>
      )}
      {isHost && (
        <Tool label={liveText('studio')} run={() => openHostPanel(state)}>
          <Tune />
        </Tool>
      )}
      {/* The host of a live that runs ends it, or lets it go on in the background. */}
      {!(isHost && status === 'live' && !onYoutube) && (
        <Tool label={liveText('leave')} run={() => state.page.close()}>
          <Close />
        </Tool>
      )}
    </header>
  );
});

/** What the room waits for from this member. */
const Offer = observer(({ state, room }: RoomProps) => {
  // The first match wins, so at most one offer shows. The end comes first, as a room that is over
  // has nothing left to start or join.
  if (state.ended)
    return (
      <section class={css.offer}>
        <i>🙏</i>
        <p>{liveText('ended')}</p>
        <Button kind="primary" onClick={() => state.page.close()}>
          OK
        </Button>
      </section>
    );
  if (state.isHost && room.session.status === 'scheduled')
    return (
      <section class={css.offer}>
        <p>{liveText('green')}</p>
        <Button class={css.start} busy={state.starting.busy} onClick={() => void state.startLiveSession()}>
          {liveText('start')}
        </Button>
      </section>
    );
  // Browsers can refuse to play sound until the user taps, so startSound is called from a click.
  if (state.media?.silenced)
    return (
      <section class={css.offer}>
        <Button onClick={() => void state.media?.startSound()}>{callText('hear')}</Button>
      </section>
    );
  // Once takeStage has set sends and the connection may publish, isInvited turns false: the offer
  // goes and Controls appear. Where that right is still missing, takeStage first fetches a new
  // token.
  if (!state.isInvited) return null;
  return (
    <section class={css.offer}>
      <p>{liveText('on_stage')}</p>
      <Button kind="primary" busy={state.connecting} onClick={() => void state.takeStage()}>
        {liveText('go_stage')}
      </Button>
    </section>
  );
});

const PollCard = ({ state, poll }: Props & { poll: LivePoll }) => {
  const { question, options, total, myVote } = poll;
  // Guests see the results only after voting. The test is against undefined because myVote is a
  // place counted from zero, so a vote for the first option is 0.
  const isRevealed = state.isHost || myVote !== undefined;
  return (
    <section class={css.card} style={{ '--c': '#7c3aed' }}>
      <b>📊 {question}</b>
      <div class={css.options}>
        {options.map(({ text, votes }, place) => {
          // Without votes this would divide by zero. With 3 of 8 votes the part is 37.5, so the
          // bar gets 37.5% and the label 38%. Labels are rounded one by one and need not add up to
          // 100: three options with one vote each show 33% three times. Hidden results give 0 too,
          // so the bar does not betray them.
          const part = isRevealed && total ? (votes * 100) / total : 0;
          return (
            <button
              key={place}
              type="button"
              class={css.option}
              style={{ '--v': `${part}%` }}
              aria-pressed={place === myVote}
              disabled={state.isHost}
              onClick={() => void state.voteLivePoll(poll, place)}
            >
              <span class={look.grow}>{text}</span>
              {isRevealed && <span>{Math.round(part)}%</span>}
            </button>
          );
        })}
      </div>
    </section>
  );
};

/**
 * A pin whose url does not begin with http: or https: is shown but cannot be tapped, so openLink
 * is not called for it. A kind that pinKinds does not list gets the link emoji.
 */
const PinnedCard = ({ kind, title, subtitle, url }: LivePinnedItem) => (
  <button type="button" class={css.card} disabled={!/^https?:/i.test(url)} onClick={() => openLink(url)}>
    <span class={look.row}>
      <i>{pinKinds.find(([key]) => key === kind)?.[1] ?? '🔗'}</i>
      <span class={look.grow}>
        <b class={look.lines}>{title}</b>
        {subtitle && <small class={look.lines}>{subtitle}</small>}
      </span>
      {url && <OpenInNew />}
    </span>
  </button>
);

/**
 * Several cards can show at once. The count of raised hands is complete, but only the first three
 * names are listed: five hands give a 5 and three names.
 */
const Cards = observer(({ state, room }: RoomProps) => {
  const { hands, poll, me, session } = room;
  return (
    <>
      {hands.length > 0 && (
        <button type="button" class={css.card} onClick={() => openHostPanel(state)}>
          <span class={look.oneLine}>
            ✋ {hands.length} —{' '}
            {hands
              .slice(0, 3)
              .map(({ name }) => name)
              .join(', ')}
          </span>
        </button>
      )}
      {poll && <PollCard state={state} poll={poll} />}
      {session.pinned && <PinnedCard {...session.pinned} />}
      {session.cta && (
        <section class={`${css.card} ${css.callToAction}`} style={{ '--c': '#10b981' }}>
          <span>📢 {session.cta}</span>
          {!state.isHost && !me.interested && (
            <Button kind="link" onClick={() => void state.sendLiveInterest()}>
              {liveText('interest')}
            </Button>
          )}
        </section>
      )}
    </>
  );
});

/**
 * The state keeps up to 120 lines, of which the last seven are drawn. Reactions are filtered out
 * before they reach messages, so whatever is not a system notice is drawn with its sender's name.
 */
const Chat = observer(({ state }: Props) => (
  <div class={css.chat} role="log" aria-label={liveText('chat')}>
    {state.messages.slice(-7).map(({ id, type, name, text }) =>
      type === 'system' ? (
        <p key={id} class={css.notice}>
          {text}
        </p>
      ) : (
        <p key={id}>
          <b>{name}</b> {text}
        </p>
      ),
    )}
  </div>
));

/**
 * The buttons show what media.me reports, not the wish kept in sends. Without media both read as
 * off, and toggle does nothing.
 */
const Controls = observer(({ state }: Props) => {
  const { microphone = false, camera } = state.media?.me ?? {};
  return (
    <div class={css.controls}>
      <Tool label={callText('mic')} on={microphone} run={() => state.toggle('microphone')}>
        {microphone ? <Mic /> : <MicOff />}
      </Tool>
      <Tool label={callText('cam')} on={!!camera} run={() => state.toggle('camera')}>
        {camera ? <Videocam /> : <VideocamOff />}
      </Tool>
      {camera && (
        <Tool label={callText('flip')} run={() => state.media?.flipCamera()}>
          <Cameraswitch />
        </Tool>
      )}
      {state.isHost && (
        <Tool label={liveText('end')} class={css.end} run={state.endLiveSession}>
          <Stop />
        </Tool>
      )}
    </div>
  );
});

const pickReaction = (state: LiveRoomScreenState) =>
  navigator.sheet(liveText('react'), (close) => (
    <div class={css.reactions}>
      {liveReactions.map((emoji) => (
        <button
          key={emoji}
          type="button"
          onClick={() => {
            // The sheet need not wait for the server: sendLiveReaction floats the emoji locally at
            // once and ignores a failed post.
            close();
            state.sendLiveReaction(emoji);
          }}
        >
          {emoji}
        </button>
      ))}
    </div>
  ));

const BottomBar = observer(({ state, room }: RoomProps) => {
  // Turning chatVisible off hides only the lines; the field stays, and messages are still
  // collected.
  const { chatVisible, isHost } = state;
  const { session, me } = room;
  return (
    <footer class={css.bottom}>
      <LineField line={state.chat} hint={liveText('say')} maxLength={chatFields.text.longest}>
        <Tool label={liveText('chat')} on={chatVisible} run={() => (state.chatVisible = !chatVisible)}>
          {chatVisible ? <ChatOn /> : <ChatOff />}
        </Tool>
        <Tool label={liveText('qa')} run={() => openQuestions(session.id, isHost)}>
          ❓
        </Tool>
        {!isHost && !session.onYoutube && session.type === 'Broadcast' && (
          <Tool label={liveText('raise')} on={me.hand} run={state.toggleLiveHand}>
            {me.hand ? '🙌' : '✋'}
          </Tool>
        )}
        {!isHost && (
          <Tool
            label={liveText('interest')}
            on={me.interested}
            aria-disabled={me.interested}
            run={state.sendLiveInterest}
          >
            {me.interested ? '✅' : '🙋'}
          </Tool>
        )}
        <Tool label={liveText('react')} run={() => pickReaction(state)}>
          ❤️
        </Tool>
      </LineField>
    </footer>
  );
});

/**
 * The sky lies outside the checks for the end, so reactions already rising can finish; the state
 * removes each after 3.2 seconds. The reconnecting line covers both a broken media connection and
 * a server that cannot be reached.
 */
const Room = observer(({ state, room }: RoomProps) => (
  <div class={`${css.room} ${state.onStage.length > 1 ? css.several : ''}`}>
    <LiveStage state={state} />
    <TopBar state={state} room={room} />
    <div class={css.fore}>
      {(state.media?.state === 'reconnecting' || !apiClient.reachable) && (
        <p class={css.reconnecting} role="status">
          {liveText('reconnect')}
        </p>
      )}
      <CallNote media={state.media} class={css.reconnecting} />
      <Offer state={state} room={room} />
      {!state.ended && <Cards state={state} room={room} />}
    </div>
    {!state.ended && (
      <>
        {state.chatVisible && <Chat state={state} />}
        {!room.session.onYoutube && (state.isHost || state.publishing) && <Controls state={state} />}
        <BottomBar state={state} room={room} />
      </>
    )}
    <div class={css.sky} aria-hidden="true">
      {state.floatingReactions.map(({ key, emoji, place }) => (
        <i key={key} style={{ '--place': place }}>
          {emoji}
        </i>
      ))}
    </div>
  </div>
));

const LiveRoom = screen(LiveRoomScreenState, ({ state }) => {
  // Nothing sets roomState back once it is there, so a later read that fails leaves the room on
  // screen. If joining brings no state, the loader stays until a poll does.
  if (state.roomState) return <Room state={state} room={state.roomState} />;
  return (
    <div class={css.closed}>
      <Tool label={liveText('leave')} run={() => state.page.close()}>
        <Close />
      </Tool>
      <Loaded of={state.joining} retry={state.joinLiveRoom}>
        {null}
      </Loaded>
    </div>
  );
});

/**
 * Session 42 gives the key live:42, so two sessions have different keys.
 */
export default openInRoomHost(LiveRoom, ({ sessionId }) => ({ key: `live:${sessionId}`, isLive: true }));
