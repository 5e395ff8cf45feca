import { Avatar } from '../../core/Avatar';
import { ContactButtons } from '../../core/ContactButtons';
import { Loaded } from '../../core/Loaded';
import look from '../../core/look.module.css';
import { navigator } from '../../core/navigator';
import { block } from '../../core/page';
import { traineesText as text } from './MyTraineesScreen.texts';
import { ReportDay } from './ReportDay';
import { viaText } from './TraineeCard';
import css from './TraineeDetailScreen.module.css';
import { TraineeDetailScreenState } from './TraineeDetailScreen.state';
import { bandColour, type TraineeRecord } from './trainees';

const TraineeDetail = block(TraineeDetailScreenState, ({ state }) => {
  const { trainee } = state.page.props;
  const tiles = [
    ['avg', `${trainee.avg_30}%`, bandColour(trainee.avg_30)],
    ['reports', trainee.reports_30, '#0ea5e9'],
    ['streak', `🔥 ${trainee.streak}`, '#ffd966'],
  ] as const;
  return (
    <div class={css.sheet}>
      <header class={look.row}>
        <Avatar name={trainee.full_name} photo={trainee.photo} size={60} />
        <div class={look.grow}>
          <h2>{trainee.full_name}</h2>
          <p class={look.soft}>{trainee.phone}</p>
          <p class={look.soft}>{viaText(trainee)}</p>
        </div>
      </header>
      {/* Stays in view: any question below is answered with one tap. */}
      <div class={css.ways}>
        <ContactButtons person={trainee} />
      </div>
      <div class={css.tiles}>
        {tiles.map(([key, value, colour]) => (
          <div key={key} style={{ '--c': colour }}>
            <b>{value}</b>
            <small>{text(key)}</small>
          </div>
        ))}
      </div>
      <h3 class={look.title}>{text('history')}</h3>
      <Loaded
        of={state.loading}
        retry={state.loadTraineeMonthReports}
        isEmpty={!state.reports.length}
        empty={<p class={css.none}>{text('no_hist')}</p>}
      >
        <ul class={look.column}>
          {state.reports.map((report) => (
            <ReportDay key={report.report_date} report={report} />
          ))}
        </ul>
      </Loaded>
    </div>
  );
});

export const showTraineeDetail = (trainee: TraineeRecord): Promise<void> =>
  navigator.sheet(trainee.full_name, () => <TraineeDetail trainee={trainee} />);
