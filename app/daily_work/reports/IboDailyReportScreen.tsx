import type { ComponentType } from 'preact';
import { useState } from 'preact/hooks';
import Add from '~icons/ic/round-add';
import AutoAwesome from '~icons/ic/round-auto-awesome';
import Bolt from '~icons/ic/round-bolt';
import CalendarToday from '~icons/ic/round-calendar-today';
import CameraAlt from '~icons/ic/round-camera-alt';
import CheckCircle from '~icons/ic/round-check-circle';
import CloudUpload from '~icons/ic/round-cloud-upload';
import CoPresent from '~icons/ic/round-co-present';
import Delete from '~icons/ic/round-delete';
import Event from '~icons/ic/round-event';
import Facebook from '~icons/ic/round-facebook';
import FitnessCenter from '~icons/ic/round-fitness-center';
import Handshake from '~icons/ic/round-handshake';
import Mail from '~icons/ic/round-mail';
import MenuBook from '~icons/ic/round-menu-book';
import MonetizationOn from '~icons/ic/round-monetization-on';
import MusicNote from '~icons/ic/round-music-note';
import PersonSearch from '~icons/ic/round-person-search';
import PhoneCallback from '~icons/ic/round-phone-callback';
import Psychology from '~icons/ic/round-psychology';
import Public from '~icons/ic/round-public';
import RecordVoiceOver from '~icons/ic/round-record-voice-over';
import Refresh from '~icons/ic/round-refresh';
import Remove from '~icons/ic/round-remove';
import School from '~icons/ic/round-school';
import SelfImprovement from '~icons/ic/round-self-improvement';
import Telegram from '~icons/ic/round-telegram';
import TrendingUp from '~icons/ic/round-trending-up';
import { type Amount, amounts, iboReportFields } from '../../../common/daily_work/iboReport';
import {
  eventCodes,
  percentOf,
  platforms,
  rituals,
  trainingLevels,
  type Work,
  workNames,
  works,
} from '../../../common/daily_work/reportRules';
import { dateOfDay } from '../../../common/dayNames';
import { apiClient } from '../../core/api';
import { weekdayAndDate } from '../../core/dayNames';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { today } from '../../core/today';
import { ReportDay } from '../../network/trainees/ReportDay';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Picture } from '../../ui/Picture';
import css from './IboDailyReportScreen.module.css';
import { askFor, IboDailyReportScreenState, isNumber, numberOf, type Typed } from './IboDailyReportScreen.state';
import { iboReportText as text } from './IboDailyReportScreen.texts';
import { showReportDaySheet } from './ReportDaySheet';
import { ReportFields, ReportFoot, ReportState } from './ReportFoot';

interface Props {
  state: IboDailyReportScreenState;
}

const workLooks: Record<Work, [icon: ComponentType, colour: string]> = {
  prospect: [PersonSearch, '#ffd966'],
  invitation: [Mail, '#60a5fa'],
  presentation: [CoPresent, '#34d399'],
  followUp: [PhoneCallback, '#a78bfa'],
  enabling: [Handshake, '#22d3ee'],
  events: [Event, '#fb923c'],
};
const ritualIcons: Record<(typeof rituals)[number], ComponentType> = {
  sport: FitnessCenter,
  prayer: SelfImprovement,
  mentalBank: Psychology,
  reading: MenuBook,
  affirmation: RecordVoiceOver,
};
const platformLooks: Record<(typeof platforms)[number], [icon: ComponentType, name: string]> = {
  tiktok: [MusicNote, 'TikTok'],
  facebook: [Facebook, 'Facebook'],
  telegram: [Telegram, 'Telegram'],
  instagram: [CameraAlt, 'Instagram'],
};
const levelColours = { Blue: '#60a5fa', Yellow: '#facc15', Orange: '#fb923c', Green: '#34d399', Gold: '#ffd966' };

/** The score stays in view while the form moves under it. */
const Performance = observer(({ state }: Props) => {
  const { performance: score, planTotal, actualTotal, ritualsDoneCount, platformsDoneCount } = state;
  const [band, colour] =
    score >= 70
      ? (['on_track', '#34d399'] as const)
      : score >= 40
        ? (['fair', '#facc15'] as const)
        : (['needs_focus', '#f87171'] as const);
  const figures = [
    [text('plan'), planTotal, '#60a5fa'],
    [text('actual'), actualTotal, '#f87171'],
    [text('rituals_short'), `${ritualsDoneCount}/${rituals.length}`, '#34d399'],
    [text('platforms'), `${platformsDoneCount}/${platforms.length}`, '#facc15'],
  ] as const;
  return (
    <section class={css.score} style={{ '--c': colour, '--part': score / 100 }} aria-label={text('performance')}>
      <span class={`${look.ring} ${css.ring}`}>
        <b>{score}%</b>
      </span>
      <div class={look.grow}>
        <b class={css.band}>{text(band)}</b>
        <dl>
          {figures.map(([name, figure, own]) => (
            <div key={name}>
              <dd style={{ color: own }}>{figure}</dd>
              <dt>{name}</dt>
            </div>
          ))}
        </dl>
      </div>
    </section>
  );
});

interface CountProps extends Props {
  field: Typed;
  of: string;
  label: string;
  colour: string;
}

/** A count to tap up and down, or to type. */
const Count = observer(({ state: { form }, field, of, label, colour }: CountProps) => {
  const typed = form.fields[field];
  const count = numberOf(field, typed);
  const elsewhere = form.elsewhere(field);
  const [stepped, setStepped] = useState<number>();
  const step = (by: number) => {
    form.enter({ [field]: String(count + by || '') });
    setStepped(count + by);
  };
  return (
    <div class={css.count} style={{ '--c': colour }}>
      <button
        type="button"
        aria-label={`${of}, ${label}: ${text('less')}`}
        aria-disabled={!count}
        onClick={() => step(-1)}
      >
        <Remove />
      </button>
      <label>
        <input
          inputMode="numeric"
          autocomplete="off"
          placeholder="0"
          aria-label={`${of}, ${label}`}
          aria-invalid={(typed.trim() !== '' && !isNumber(field, typed)) || elsewhere !== undefined}
          value={typed}
          onFocus={(event) => event.currentTarget.select()}
          onInput={(event) => form.enter({ [field]: event.currentTarget.value })}
        />
        <small>{elsewhere ?? label}</small>
      </label>
      <span class={look.unseen} aria-live="polite">
        {stepped}
      </span>
      <button type="button" aria-label={`${of}, ${label}: ${text('more')}`} onClick={() => step(1)}>
        <Add />
      </button>
    </div>
  );
});

const WorkRow = observer(({ state, work }: Props & { work: Work }) => {
  const [Icon, colour] = workLooks[work];
  const name = textOf(workNames[work]);
  const percent = percentOf(state.actualCounts[work], state.planCounts[work]);
  return (
    <div class={css.work} style={{ '--c': colour, '--part': percent / 100 }}>
      <header>
        <Icon />
        <h3>{name}</h3>
        <span>{percent}%</span>
      </header>
      <Count state={state} field={`plan_${work}`} of={name} label={text('plan')} colour="#60a5fa" />
      <Count state={state} field={`actual_${work}`} of={name} label={text('actual')} colour={colour} />
    </div>
  );
});

const EventCodes = observer(({ state }: Props) => (
  <div class={css.chips}>
    {eventCodes.map((code) => (
      <button
        key={code}
        type="button"
        aria-pressed={state.form.fields.categories.includes(code)}
        onClick={() => state.toggleEventCode(code)}
      >
        {code}
      </button>
    ))}
  </div>
));

const Rituals = observer(({ state: { form, ritualsDoneCount } }: Props) => (
  <Card icon={<Bolt />} title={text('rituals')} end={`${ritualsDoneCount}/${rituals.length}`}>
    <div class={css.rituals}>
      {rituals.map((ritual) => {
        const Icon = ritualIcons[ritual];
        const done = form.fields[ritual];
        return (
          <button key={ritual} type="button" aria-pressed={done} onClick={() => form.enter({ [ritual]: !done })}>
            {done ? <CheckCircle /> : <Icon />}
            {text(ritual)}
          </button>
        );
      })}
    </div>
  </Card>
));

const Platforms = observer(({ state: { form, platformsDoneCount } }: Props) => (
  <Card
    icon={<Public />}
    title={text(form.day === today() ? 'social_today' : 'social')}
    end={`${platformsDoneCount}/${platforms.length}`}
  >
    <div class={css.platforms}>
      {platforms.map((platform) => {
        const [Icon, name] = platformLooks[platform];
        const done = form.fields[platform];
        return (
          <button key={platform} type="button" aria-pressed={done} onClick={() => form.enter({ [platform]: !done })}>
            <Icon />
            <span>{name}</span>
          </button>
        );
      })}
    </div>
  </Card>
));

const NumberField = observer(({ state, field, end }: Props & { field: Amount | 'points'; end?: string }) => {
  const { form } = state;
  const typed = form.fields[field];
  return (
    <Field
      label={text(field)}
      icon={end ? undefined : '$'}
      end={end}
      inputMode={end ? 'numeric' : 'decimal'}
      autocomplete="off"
      placeholder={end ? '0' : '0.00'}
      value={typed}
      error={typed.trim() === '' || isNumber(field, typed) ? form.elsewhere(field) : askFor(field, typed)}
      hint={field === 'points' ? undefined : state.inBirr(field)}
      onText={(value) => form.enter({ [field]: value })}
    />
  );
});

const Sales = observer(({ state }: Props) => (
  <Card icon={<MonetizationOn />} title={text('sales')}>
    <div class={look.pair}>
      {amounts.map((amount) => (
        <NumberField key={amount} state={state} field={amount} />
      ))}
    </div>
    <NumberField state={state} field="points" end={text('pts')} />
    {(state.receiptPicture || numberOf('sales_actual', state.form.fields.sales_actual) > 0) && (
      <Receipt state={state} />
    )}
  </Card>
));

const Receipt = observer(({ state }: Props) =>
  state.receiptPicture ? (
    <figure class={css.receipt}>
      <figcaption>{text('receipt')}</figcaption>
      <Picture src={state.receiptPicture} />
      <div class={look.answers}>
        <Button icon={<Refresh />} onClick={() => void state.pickReceiptImage()}>
          {text('change')}
        </Button>
        <Button kind="danger" icon={<Delete />} onClick={state.removeReceipt}>
          {text('remove')}
        </Button>
      </div>
    </figure>
  ) : (
    <Button kind="outline" icon={<CloudUpload />} onClick={() => void state.pickReceiptImage()}>
      {text('upload')}
    </Button>
  ),
);

const TrainingLevel = observer(({ state: { form, chooseLevel } }: Props) => (
  <Card icon={<School />} title={text('level')}>
    <div class={css.chips}>
      {trainingLevels.map((level) => (
        <button
          key={level}
          type="button"
          style={{ '--c': levelColours[level] }}
          aria-pressed={form.fields.training_level === level}
          onClick={() => chooseLevel(level)}
        >
          <i /> {text(level)}
        </button>
      ))}
    </div>
  </Card>
));

const Coach = observer(({ state: { form, analyzing, analyzeIboReport } }: Props) => {
  const { ai_advice, is_ai } = form.fields;
  return (
    <Card
      icon={<AutoAwesome />}
      title={text('coach')}
      end={
        <Button icon={<Refresh />} busy={analyzing.busy} onClick={() => void analyzeIboReport()}>
          {text('analyze')}
        </Button>
      }
    >
      <p class={ai_advice ? undefined : look.soft} aria-live="polite">
        {analyzing.error ? text('offline') : ai_advice || text('analyze_hint')}
      </p>
      {ai_advice && !analyzing.error && <small class={look.soft}>{text(is_ai ? 'by_ai' : 'by_rules')}</small>}
    </Card>
  );
});

const Sent = ({ page }: Pick<IboDailyReportScreenState, 'page'>) => (
  <button type="button" class={css.sent} onClick={() => page.close(true)}>
    <CheckCircle />
    <h1>{text('done')}</h1>
    <b>{text('done_sub')}</b>
    <p>{text('done_text')}</p>
    <i />
  </button>
);

export default screen(IboDailyReportScreenState, ({ state }) => {
  const { form, saved } = state;
  if (saved) return <Sent page={state.page} />;
  const date = dateOfDay(form.day);
  const { sentAsTrainee } = form.fields;
  return (
    <PageFrame
      title={text('title')}
      subtitle={<span class={css.day}>{weekdayAndDate(date)}</span>}
      actions={
        <button
          type="button"
          class={look.tool}
          aria-label={text('choose_day')}
          disabled={form.saving.busy}
          onClick={async () => {
            const day = await showReportDaySheet(form.day);
            if (day && day !== form.day) void form.open(day);
          }}
        >
          <CalendarToday />
        </button>
      }
      foot={
        !sentAsTrainee && (
          <ReportFoot
            form={form}
            label={text('send')}
            send={() => {
              const wrong = document.querySelector<HTMLElement>('main:not([inert]) [aria-invalid=true]');
              wrong?.focus({ preventScroll: true });
              wrong?.scrollIntoView({ block: 'center' });
              void state.saveIboDailyReport();
            }}
          />
        )
      }
    >
      {sentAsTrainee ? (
        <section class={look.column}>
          <p class={look.soft}>{text('as_trainee')}</p>
          <ul>
            <ReportDay report={sentAsTrainee} />
          </ul>
        </section>
      ) : (
        <ReportFields form={form}>
          <Performance state={state} />
          <Card icon={<TrendingUp />} title={text('work')} end={<ReportState form={form} />}>
            {works.map((work) => (
              <WorkRow key={work} state={state} work={work} />
            ))}
            <EventCodes state={state} />
          </Card>
          <Rituals state={state} />
          <Platforms state={state} />
          <Sales state={state} />
          <TrainingLevel state={state} />
          <Field
            label={text('challenges')}
            placeholder={text('challenges_hint')}
            lines={3}
            maxLength={iboReportFields.challenges.longest}
            value={form.fields.challenges}
            error={form.elsewhere('challenges')}
            onText={(challenges) => form.enter({ challenges })}
          />
          <Coach state={state} />
          {apiClient.role !== 'super_admin' && (
            <p class={css.leader}>
              <CheckCircle /> {text('to_leader')}
            </p>
          )}
        </ReportFields>
      )}
    </PageFrame>
  );
});
