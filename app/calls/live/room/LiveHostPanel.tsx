/*
 * Draws the host's studio, a sheet with tabs for raised hands, people, polls, pins and figures.
 * Each tab gets the panel's state, which keeps the typing and carries out the host's actions, and
 * the room as the server last told it, which is only read here. A button calls a method of that
 * state, and what the action changed shows once the room's state has it. As openHostPanel hands
 * over the room's own state object, the open sheet follows the room.
 */
import type { ComponentChildren } from 'preact';
import Add from '~icons/ic/round-add';
import Block from '~icons/ic/round-block';
import Call from '~icons/ic/round-call';
import Mic from '~icons/ic/round-mic';
import { callToActionFields, livePollFields, pinFields } from '../../../../common/calls/liveRoom';
import { contactMember } from '../../../core/contacting';
import { navigator } from '../../../core/navigator';
import { observer } from '../../../core/observer';
import { block } from '../../../core/page';
import { Button } from '../../../ui/Button';
import { Field } from '../../../ui/Field';
import { chosenIn, typedIn } from '../../../ui/fieldsIn';
import look from '../../../ui/look.module.css';
import { Pills } from '../../../ui/Pills';
import { Tabs } from '../../../ui/Tabs';
import { liveText } from '../live.texts';
import type { LiveRoomState } from '../liveSessions';
import css from './LiveHostPanel.module.css';
import { type HostTab, LiveHostPanelState, pollTemplates } from './LiveHostPanel.state';
import type { LiveRoomScreenState } from './LiveRoomScreen.state';
import { pinKinds } from './pinKinds';

/**
 * The same pair for all the tabs, so the panel can draw whichever is chosen without knowing which
 * it is.
 */
interface TabProps {
  state: LiveHostPanelState;
  room: LiveRoomState;
}

interface RowProps {
  /**
   * An emoji, or a number in the ranking. Screen readers skip it, so it must not be the only place
   * where something important is said.
   */
  mark: string;
  name: string;
  /** A line about them. */
  text?: string | false;
  /**
   * What stands at the end of the line: buttons, or the number of guests in the ranking.
   */
  children?: ComponentChildren;
}
/**
 * Callers build the text with &&, which may give false or ''; neither leaves an empty line under
 * the name.
 */
const Row = ({ mark, name, text, children }: RowProps) => (
  <div class={css.row}>
    <i aria-hidden="true">{mark}</i>
    <span>
      <b>{name}</b>
      {text && <small>{text}</small>}
    </span>
    <div>{children}</div>
  </div>
);

/**
 * The stage list holds the host too, so the dividing line comes only from the second person on.
 * The host gets no row, as nobody takes them off the stage here. With the host and one guest there
 * are the line and one row.
 */
const HandsTab = observer(({ state, room: { hands, stage } }: TabProps) => (
  <>
    {hands.length === 0 && <p class={css.empty}>{liveText('no_hands')}</p>}
    {hands.map((person) => (
      <Row key={person.id} mark="✋" name={person.name} text={person.isGuest && liveText('guest')}>
        <Button kind="outline" onClick={() => void state.setOnStage(person, true)}>
          {liveText('bring')}
        </Button>
      </Row>
    ))}
    {stage.length > 1 && <hr />}
    {stage
      .filter(({ isHost }) => !isHost)
      .map((person) => (
        <Row key={person.id} mark="🎤" name={person.name}>
          <Button onClick={() => void state.setOnStage(person, false)}>{liveText('remove')}</Button>
        </Row>
      ))}
  </>
));

/**
 * Which buttons a person gets depends on who they are: a call needs a phone number, the stage
 * buttons need a room with a stage, and the host can be neither moved nor put out. In the mark,
 * interest goes before presence, so somebody interested who is offline still has the flame.
 */
const PeopleTab = observer(({ state, room }: TabProps) => (
  <>
    {room.people.map((person) => {
      // The whole person is kept beside the parts, because the actions take it as one.
      const { id, name, ref, phone, isHost, onStage, interested, online } = person;
      // Empty parts drop out before joining, so somebody with a phone number but no inviter gets
      // the number alone, without a dot before it.
      const about = [ref && `🔗 ${ref}`, phone].filter(Boolean).join(' · ');
      return (
        <Row key={id} mark={interested ? '🔥' : online ? '🟢' : '⚪'} name={name} text={about}>
          {phone && (
            <Button icon={<Call />} aria-label={liveText('call')} onClick={() => void contactMember(person, 'call')} />
          )}
          {!isHost &&
            state.hasStage &&
            (onStage ? (
              <Button onClick={() => void state.setOnStage(person, false)}>{liveText('remove')}</Button>
            ) : (
              <Button
                icon={<Mic />}
                aria-label={liveText('bring')}
                onClick={() => void state.setOnStage(person, true)}
              />
            ))}
          {!isHost && (
            <Button
              kind="danger"
              icon={<Block />}
              aria-label={liveText('kick')}
              onClick={() => void state.kick(person)}
            />
          )}
        </Row>
      );
    })}
  </>
));

/**
 * The card above is the open poll as the server counts it; the fields below are the next one,
 * which only the panel knows. No template is ever marked as chosen, as it merely fills the fields,
 * which can then be changed. Options go by their place, since two may have the same text while
 * they are being typed. The button for another option disappears at the upper limit, which
 * addPollOption itself does not check, and it hands that method over bare, so the state's methods
 * must be bound.
 */
const PollTab = observer(({ state, room: { poll } }: TabProps) => (
  <>
    {poll && (
      <section class={look.card}>
        <b>
          📊 {poll.question} · {poll.total}
        </b>
        {poll.options.map(({ text, votes }, place) => (
          <p key={place}>
            • {text} — {votes}
          </p>
        ))}
        <Button kind="danger" onClick={() => void state.closePoll()}>
          {liveText('close_poll')}
        </Button>
      </section>
    )}
    <Pills
      options={pollTemplates.map(({ question }, place) => [place, question] as const)}
      value={undefined}
      onValue={(place) => state.applyPollTemplate(pollTemplates[place] as (typeof pollTemplates)[number])}
    />
    <Field label={liveText('question')} {...typedIn(state, 'question')} maxLength={livePollFields.question.longest} />
    {state.options.map((option, place) => (
      <Field
        key={place}
        label={`${liveText('option')} ${place + 1}`}
        value={option}
        onText={(text) => (state.options[place] = text)}
        maxLength={livePollFields.options.item.longest}
      />
    ))}
    <div class={look.answers}>
      {state.options.length < livePollFields.options.upTo && (
        <Button
          icon={<Add />}
          aria-label={`${liveText('option')} ${state.options.length + 1}`}
          onClick={state.addPollOption}
        />
      )}
      <Button kind="primary" onClick={() => void state.publishPoll()}>
        {liveText('publish')}
      </Button>
    </div>
  </>
));

/**
 * The pin and the call to action are separate: each has its own buttons, and sending one leaves
 * the other alone. Unpinning and hiding keep the typed text, so the same can be shown again with
 * one tap.
 */
const PinTab = observer(({ state }: TabProps) => (
  <>
    <h3>{liveText('pin')}</h3>
    <Pills options={pinKinds} value={state.pinKind} onValue={state.choosePinKind} />
    <Field label={liveText('pin_title')} {...typedIn(state, 'pinTitle')} maxLength={pinFields.title.longest} />
    <Field label={liveText('pin_url')} {...typedIn(state, 'pinLink')} type="url" maxLength={pinFields.url.longest} />
    <div class={look.answers}>
      <Button onClick={() => void state.unpin()}>{liveText('unpin')}</Button>
      <Button kind="primary" onClick={() => void state.publishPin()}>
        {liveText('publish')}
      </Button>
    </div>
    <hr />
    <Field
      label={liveText('cta')}
      {...typedIn(state, 'callToAction')}
      placeholder="🔥 …"
      lines={2}
      maxLength={callToActionFields.text.longest}
    />
    <div class={look.answers}>
      <Button onClick={() => void state.showCallToAction(false)}>{liveText('hide')}</Button>
      <Button kind="primary" onClick={() => void state.showCallToAction(true)}>
        {liveText('show')}
      </Button>
    </div>
  </>
));

/**
 * What has no data is left out whole: the quota where there is no limit, the invitation without a
 * link, and the heading over an empty ranking. The ranking keeps the server's order and stops
 * after five; the first three get medals, and the place 3, which has none, becomes "4".
 */
const StatsTab = observer(({ state, room }: TabProps) => {
  const { online, interested, rtcMinutes, quota, leaderboard } = room;
  // With as const each entry stays a number followed by a text. The label is also the key of its
  // card, so no two may be alike.
  const figures = [
    [online, liveText('online')],
    [interested, liveText('interested')],
    [rtcMinutes, liveText('mins')],
  ] as const;
  return (
    <>
      <div class={css.figures}>
        {figures.map(([figure, label]) => (
          <div key={label} class={look.card}>
            <b>{figure}</b>
            <small>{label}</small>
          </div>
        ))}
      </div>
      {quota && (
        <p class={look.soft}>
          ⏱ {liveText('quota')}: {quota.usedMin} / {quota.freeMin} ({quota.pct}%)
        </p>
      )}
      {state.page.props.room.inviteLink && (
        <button type="button" class={`${look.card} ${css.invite}`} onClick={() => void state.copyRoomInviteLink()}>
          <b>{liveText('invite')}</b>
          <small>{liveText('invite_hint')}</small>
        </button>
      )}
      {leaderboard.length > 0 && <h3>{liveText('top_inv')}</h3>}
      {leaderboard.slice(0, 5).map(({ name, guests }, place) => (
        <Row key={place} mark={['🥇', '🥈', '🥉'][place] ?? `${place + 1}`} name={name}>
          {guests}
        </Row>
      ))}
    </>
  );
});

/** "📈 Stats", with the sign above the word. */
function tabOf(key: HostTab) {
  // The texts for the tabs must begin with a sign and a blank. Without the blank the whole word
  // would land in the place of the sign, and the label would be empty.
  const [sign, ...words] = liveText(key).split(' ');
  return [key, words.join(' '), <i key={key}>{sign}</i>] as const;
}

/**
 * The order here is the order on the screen. A new tab needs its name in HostTab as well, and a
 * text under the same key.
 */
const tabs = { hands: HandsTab, people: PeopleTab, poll: PollTab, pin: PinTab, stats: StatsTab };

/**
 * Until the room's state has come, the tabs are there but their content stays empty.
 */
const LiveHostPanel = block(LiveHostPanelState, ({ state }) => {
  const { roomState } = state.page.props.room;
  // The capital letter matters: JSX would take a lower-case name for an HTML element.
  const Tab = tabs[state.tab];
  // The state begins with people where the hands are left out, so the chosen tab is among those
  // shown.
  const shown = (Object.keys(tabs) as HostTab[]).filter((tab) => tab !== 'hands' || state.hasStage);
  // The key gives each tab a content element of its own, so nothing carries over from the last
  // one, such as how far it was scrolled.
  return (
    <div class={css.panel}>
      <Tabs tabs={shown.map(tabOf)} {...chosenIn(state, 'tab')} />
      <div key={state.tab} class={css.content}>
        {roomState && <Tab state={state} room={roomState} />}
      </div>
    </div>
  );
});

export const openHostPanel = (room: LiveRoomScreenState): Promise<void> =>
  navigator.sheet(liveText('studio'), () => <LiveHostPanel room={room} />);
