import type { ComponentChildren } from 'preact';
import Person from '~icons/ic/round-person';
import RadioOn from '~icons/ic/round-radio-button-checked';
import RadioOff from '~icons/ic/round-radio-button-unchecked';
import { liveFields } from '../../../common/calls/liveSession';
import { clockInWords } from '../../core/dates';
import { appLanguage } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { saveOrShow } from '../../core/showMissing';
import { myLegs } from '../../network/myLegs';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { chosenIn, typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { MomentChoice } from '../../ui/MomentChoice';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { SavingNote } from '../../ui/SavingNote';
import { Segments } from '../../ui/Segments';
import css from './LiveSessionForm.module.css';
import { LiveSessionFormState } from './LiveSessionForm.state';
import { liveText } from './live.texts';

interface Props {
  state: LiveSessionFormState;
}

interface OptionProps {
  title: string;
  text: string;
  chosen: boolean;
  disabled?: boolean;
  choose: () => void;
}

/** One of several ways, with what it means. */
const LiveOptionCard = ({ title, text, chosen, disabled, choose }: OptionProps) => (
  <button type="button" class={css.option} aria-pressed={chosen} disabled={disabled} onClick={choose}>
    <span class={look.grow}>
      <b>{title}</b>
      <small>{text}</small>
    </span>
    {chosen ? <RadioOn /> : <RadioOff />}
  </button>
);

const Told = ({ children }: { children: ComponentChildren }) => <p class={look.soft}>🔔 {children}</p>;

const Whom = observer(({ state }: Props) => {
  const { sessionType, member, people } = state;
  if (sessionType === '1-on-1')
    return (
      <>
        <button type="button" class={css.member} onClick={() => void state.pickMember()}>
          {member ? <Avatar name={member.name} photo={member.photo} /> : <Person />}
          <b class={look.grow}>{member?.name ?? liveText('pick_member')}</b>
          <span>{member ? liveText('change') : '›'}</span>
        </button>
        <Told>{liveText('one_notify')}</Told>
      </>
    );
  if (sessionType !== 'Leg Call') return null;
  const nameOf = (leg: number) =>
    people.invitees.length ? `${myLegs.nameOf(leg)} · ${people.inLeg(leg)}` : myLegs.nameOf(leg);
  return (
    <>
      <Told>{liveText('leg_notify')}</Told>
      <Pills options={[1, 2, 3, 4].map((leg) => [leg, nameOf(leg)] as const)} {...chosenIn(state, 'targetLeg')} />
    </>
  );
});

/** The hour of which everybody is told. Who types one o'clock and means the evening, as Ethiopians count, is asked. */
const Begins = observer(({ state }: Props) => {
  const { startTime } = state;
  const { time } = startTime;
  if (!time) return null;
  // In English the field says it itself.
  if (time >= '06:00') return appLanguage.code !== 'en' && <p class={look.soft}>🕐 {clockInWords(time)}</p>;
  const evening = `${Number(time.slice(0, 2)) + 18}${time.slice(2)}`;
  return (
    <>
      <p class={look.note}>{liveText('at_night', { time: clockInWords(time) })}</p>
      <Button onClick={() => (state.startTime = { ...startTime, time: evening })}>
        {liveText('rather', { time: clockInWords(evening) })}
      </Button>
    </>
  );
});

const types = [
  ['Broadcast', 't_bc', 't_bc_d'],
  ['Leg Call', 't_leg', 't_leg_d'],
  ['1-on-1', 't_1on1', 't_1on1_d'],
] as const;

export default screen(LiveSessionFormState, ({ state }) => {
  const { livekitAvailable } = state.page.props;
  const { sessionType, videoMode, now, saving } = state;
  return (
    <PageFrame
      title={liveText('new')}
      foot={
        <>
          <SavingNote saving={saving} />
          <Button kind="primary" busy={saving.busy} onClick={() => void saveOrShow(state.submitLiveSession)}>
            {liveText(now ? 'create_now' : 'create_later')}
          </Button>
        </>
      }
    >
      <fieldset class={css.form} disabled={saving.busy}>
        <div class={css.group}>
          {types.map(([type, title, text]) => (
            <LiveOptionCard
              key={type}
              title={liveText(title)}
              text={liveText(text)}
              chosen={sessionType === type}
              choose={() => state.chooseType(type)}
            />
          ))}
        </div>
        <Whom state={state} />
        <Field
          label={liveText('topic')}
          value={state.topic}
          onText={(text) => {
            state.topic = text;
            state.topicError = '';
          }}
          error={state.topicError}
          maxLength={liveFields.topic.longest}
        />
        <Field
          label={liveText('desc')}
          {...typedIn(state, 'description')}
          maxLength={liveFields.description.longest}
          lines={3}
        />
        <div class={css.group}>
          <h2 class={look.title}>{liveText('mode')}</h2>
          <LiveOptionCard
            title={liveText('m_qvl')}
            text={liveText(livekitAvailable ? 'm_qvl_d' : 'no_lk')}
            chosen={videoMode === 'qvl'}
            disabled={!livekitAvailable}
            choose={() => (state.videoMode = 'qvl')}
          />
          <LiveOptionCard
            title={liveText('m_yt')}
            text={liveText('m_yt_d')}
            chosen={videoMode === 'youtube'}
            choose={() => (state.videoMode = 'youtube')}
          />
        </div>
        {videoMode === 'youtube' && (
          <Field
            label={liveText('yt_url')}
            type="url"
            inputMode="url"
            placeholder="https://youtu.be/…"
            maxLength={liveFields.external_video_url.longest}
            {...typedIn(state, 'videoLink')}
          />
        )}
        <Segments
          label={liveText('when')}
          options={[
            ['now', liveText('now')],
            ['later', liveText('later')],
          ]}
          value={now ? 'now' : 'later'}
          onValue={(when) => (state.now = when === 'now')}
        />
        {!now && (
          <>
            <MomentChoice {...chosenIn(state, 'startTime')} />
            <Begins state={state} />
          </>
        )}
      </fieldset>
    </PageFrame>
  );
});
