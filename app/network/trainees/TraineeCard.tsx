import { observer } from '../../core/observer';
import { ContactButtons } from '../../ui/ContactButtons';
import { PersonCard } from '../../ui/PersonCard';
import { type MyTraineesScreenState, traineeFilters } from './MyTraineesScreen.state';
import { traineesText } from './MyTraineesScreen.texts';
import { Answered, answerTo, Question } from './Question';
import { TaskRow } from './TaskRow';
import css from './TraineeCard.module.css';
import { bandColour, type TraineeRecord } from './trainees';

/** Who invited the trainee, when it was somebody else. */
const viaText = ({ is_direct, sponsor_name }: TraineeRecord): string =>
  is_direct || !sponsor_name ? '' : traineesText('via', { name: sponsor_name });

interface Props {
  state: MyTraineesScreenState;
  trainee: TraineeRecord;
}

export const TraineeCard = observer(({ state, trainee }: Props) => {
  const { phone, avg_30, streak, today, question, question_date, status } = trainee;
  const about = [status === 'active' ? '' : traineesText('pending'), viaText(trainee) || phone];
  return (
    <div class={question ? css.asking : undefined}>
      <PersonCard
        name={trainee.full_name || '—'}
        photo={trainee.photo}
        state={`${streak ? `🔥 ${streak} · ` : ''}${avg_30}%`}
        stateColour={bandColour(avg_30)}
        onClick={() => state.openTrainee(trainee)}
        onCall={phone && !question ? () => state.call(trainee) : undefined}
      >
        <small>{about.filter(Boolean).join(' · ')}</small>
        {today && <TaskRow report={today} />}
        {traineeFilters.not(trainee) && <small class={css.silent}>⚠️ {traineesText('no_report')}</small>}
      </PersonCard>
      {question && (
        <div class={css.question}>
          <Question text={question} day={question_date} />
          <ContactButtons person={trainee} name={trainee.full_name} message={answerTo(question)} />
          <Answered of={trainee} day={question_date} />
        </div>
      )}
    </div>
  );
});
