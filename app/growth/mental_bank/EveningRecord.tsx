/*
 * Shows the second half of the day's record, where the member writes affirmations, events and
 * savings, adds a photo and closes the day. Fields write to the same record as the daily page, and
 * closing locks it through the state. The sections then redraw from that state: a new work day is
 * offered in place of the lock button.
 */
import AddPhoto from '~icons/ic/round-add-a-photo';
import Close from '~icons/ic/round-close';
import { workDayFields } from '../../../common/growth/mentalBank';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SectionCard } from '../../ui/SectionCard';
import css from './EveningRecord.module.css';
import type { MentalBankScreenState } from './MentalBankScreen.state';
import shared from './mentalBank.module.css';
import { mentalBankText as text } from './mentalBank.texts';
import { NumberedLine } from './NumberedLine';

interface Props {
  state: MentalBankScreenState;
}

/** What the day was like; here it is closed. */
export const EveningRecord = observer(({ state }: Props) => {
  // One flag makes all text fields read-only together. An affirmation is changed through a copy of
  // the list with one place replaced, so the list in the record is never altered in place.
  const { record, isReadOnly } = state;
  return (
    <PageFrame title={text('evening_title')}>
      <div class={shared.view}>
        <SectionCard title={text('affirmations')} hint={text('affirmations_hint')}>
          <div>
            {record.affirmations.map((affirmation, place) => (
              <NumberedLine
                key={place}
                place={place}
                hint={text('affirmation', { n: place + 1 })}
                value={affirmation}
                longest={workDayFields.affirmations.item.longest}
                readOnly={isReadOnly}
                onText={(typed) => state.write({ affirmations: record.affirmations.with(place, typed) })}
              />
            ))}
          </div>
        </SectionCard>
        <StreakRankCard state={state} />
        <SectionCard title={text('events')}>
          <Field
            label=""
            aria-label={text('events')}
            placeholder={text('events_hint')}
            value={record.reflection}
            lines={6}
            maxLength={workDayFields.reflection.longest}
            readOnly={isReadOnly}
            onText={(typed) => state.write({ reflection: typed })}
          />
        </SectionCard>
        <SectionCard title={text('saving')}>
          <Field
            label=""
            aria-label={text('saving')}
            placeholder={text('saving_hint')}
            value={record.wealth_saving}
            lines={6}
            maxLength={workDayFields.wealth_saving.longest}
            readOnly={isReadOnly}
            onText={(typed) => state.write({ wealth_saving: typed })}
          />
          <Photo state={state} />
        </SectionCard>
        <Closing state={state} />
      </div>
    </PageFrame>
  );
});

/**
 * The keys are the ranks of the bank and name phrases as well: "novice" also needs "novice_text"
 * and "novice_note". A new rank therefore needs an entry here and three phrases.
 */
const ranks = {
  novice: { medal: '🥉', colour: '#d98e4a' },
  achiever: { medal: '🥈', colour: '#22d3ee' },
  grandmaster: { medal: '🥇', colour: 'var(--gold-light)' },
};

const StreakRankCard = observer(({ state }: Props) => {
  // Until the bank is loaded the card shows the lowest rank with 0 days and no name.
  const { rank = 'novice', streakDays = 0, covenant } = state.bank ?? {};
  const { medal, colour } = ranks[rank];
  return (
    <SectionCard title={text('rank')}>
      <div class={css.rank} style={{ '--c': colour }}>
        <span aria-hidden="true">{medal}</span>
        <div>
          <b class={look.state}>{text(rank)}</b>
          <b>{text('days', { n: streakDays })}</b>
        </div>
        <p>{text(`${rank}_text`, { name: covenant?.full_name ?? '' })}</p>
        <small class={look.soft}>{text(`${rank}_note`)}</small>
      </div>
    </SectionCard>
  );
});

/**
 * The same button shows the picture or the invitation to add one, so tapping a picture picks
 * another. Removing has its own button beside it, since one button can't lie inside another, and
 * it goes away when the day is read-only.
 */
const Photo = observer(({ state }: Props) => {
  const { photo, locked, isReadOnly } = state;
  // A closed day without a photo leaves no empty frame; one with a photo still shows it.
  if (locked && !photo) return null;
  return (
    <div class={css.photo}>
      <button type="button" disabled={isReadOnly} onClick={() => void state.pickWealthPhoto()}>
        {photo ? (
          <img src={photo} alt="" />
        ) : (
          <>
            <AddPhoto />
            <b>{text('photo')}</b>
            <small>JPG, PNG</small>
          </>
        )}
      </button>
      {photo && !isReadOnly && (
        <button type="button" class={css.remove} aria-label={text('photo_remove')} onClick={state.clearEveningImage}>
          <Close />
        </button>
      )}
    </div>
  );
});

/**
 * Before closing there is only the lock button, busy while the state saves. As soon as the state
 * says locked, it gives way to leaving the page or starting a new work day.
 */
const Closing = observer(({ state }: Props) =>
  state.locked ? (
    <section class={css.closing}>
      <b>{text('locked_title')}</b>
      <p class={look.soft}>{text('locked_text')}</p>
      <Button kind="primary" onClick={() => state.page.close()}>
        {text('leave')}
      </Button>
      <Button kind="outline" onClick={() => void state.startNewWorkDay()}>
        {text('new_work_day')}
      </Button>
    </section>
  ) : (
    <Button kind="primary" busy={state.saving.busy} onClick={() => void state.lockTodaySession()}>
      {text('lock')}
    </Button>
  ),
);
