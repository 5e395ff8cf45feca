import Link from '~icons/ic/round-link';
import School from '~icons/ic/round-school';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { SearchBox } from '../../ui/SearchBox';
import { percentText } from '../averages';
import { InvitationLink } from '../InvitationLink';
import { copyInvitation } from '../invitation';
import css from './MyTraineesScreen.module.css';
import { MyTraineesScreenState } from './MyTraineesScreen.state';
import { traineesText as text } from './MyTraineesScreen.texts';
import { TraineeCard } from './TraineeCard';
import { bandColour } from './trainees';

interface Props {
  state: MyTraineesScreenState;
}

const Filters = observer(({ state }: Props) => (
  <div class={look.above}>
    <SearchBox label={text('search')} value={state.search} onText={(typed) => (state.search = typed)} />
    <Pills
      options={state.filters.map(
        (key) =>
          [
            key,
            <>
              {text(`f_${key}`)}{' '}
              {state.list.shown.done && state.list.isWhole && <b>{formatThousands(state.countOf(key))}</b>}
            </>,
          ] as const,
      )}
      value={state.filter}
      onValue={(key) => (state.filter = key)}
    />
  </div>
));

const Top = observer(({ state }: Props) => {
  const { total, sent, average } = state.summary;
  const tiles = [
    ['total', formatThousands(total), '#a78bfa'],
    ['today', formatThousands(sent), '#10b981'],
    ['avg', percentText(average), bandColour(average)],
  ] as const;
  return (
    <>
      <div class={css.tiles}>
        {tiles.map(([key, value, colour]) => (
          <div key={key} style={{ '--c': colour }}>
            <b>{value}</b>
            <small>{text(key)}</small>
          </div>
        ))}
      </div>
      <div class={css.invitation}>
        <InvitationLink leg={5} named />
      </div>
    </>
  );
});

const Trainees = observer(({ state }: Props) => (
  <LongList
    of={state.list.shown}
    retry={state.loadMyTrainees}
    items={state.shownTrainees}
    row={(trainee) => <TraineeCard key={trainee.id} state={state} trainee={trainee} />}
    top={state.filter === 'all' && !state.search && <Top state={state} />}
    empty={<Empty icon={<School />} title={text(state.list.people.length ? 'none' : 'empty')} />}
    isWhole={state.list.isWhole}
    chosenBy={`${state.filter} ${state.search}`}
  />
));

/** The trainees of the member's network: who asks, who has reported today and who has not. */
export default screen(MyTraineesScreenState, ({ state }) => (
  <PageFrame
    fills
    title={`🎓 ${text('title')}`}
    subtitle={text('sub')}
    actions={
      <button type="button" class={look.tool} aria-label={text('copy_link')} onClick={() => void copyInvitation(5)}>
        <Link />
      </button>
    }
    refresh={state.loadMyTrainees}
  >
    <Filters state={state} />
    <Trainees state={state} />
  </PageFrame>
));
