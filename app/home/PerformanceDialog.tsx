import { observer } from 'mobx-react-lite';
import Analytics from '~icons/ic/round-analytics';
import { Button } from '../core/Button';
import look from '../core/look.module.css';
import { navigator } from '../core/navigator';
import type { HomeScreenState } from './HomeScreen.state';
import css from './PerformanceDialog.module.css';

const title = 'የአፈጻጸም ግምገማ (Real Evaluation)';

const PerformanceDialog = observer(({ state, close }: { state: HomeScreenState; close: () => void }) => {
  const { activity, health, members, performing, strong } = state.networkStats;
  const row = (label: string, value: string | number, color: string) => (
    <div>
      <dt>{label}</dt>
      <dd style={{ color }}>{value}</dd>
    </div>
  );
  return (
    <div class={`${look.dialog} ${css.dialog}`}>
      <h2>
        <Analytics /> {title}
      </h2>
      <dl>
        {row('አጠቃላይ ፕሮፎርማንስ', `${activity}%`, 'var(--green-light)')}
        {row('የኔትወርክ ጤንነት', `${health}%`, 'var(--sky)')}
        <hr />
        {row('ጠቅላላ አባላት', members, 'var(--text)')}
        {row('ንቁ አባላት (Active)', performing, 'var(--gold-light)')}
        {row('ከፍተኛ አፈጻጸም (≥70%)', strong, '#a78bfa')}
      </dl>
      <p>የአፈጻጸም ውጤት የሚሰላው ከንቁ አባላት ብዛት እና ከአማካይ የአባላት ፕሮፎርማንስ በማጣመር ነው።</p>
      <Button kind="primary" onClick={close}>
        ዝጋ
      </Button>
    </div>
  );
});

/** Explains the two figures that the home works out; in Amharic whatever the language. */
export const showPerformanceDialog = (state: HomeScreenState) =>
  navigator.dialog(title, (close) => <PerformanceDialog state={state} close={() => close()} />);
