/*
 * Shows the home state's network figures in a dialog, as a list of labels and values above a
 * sentence on how performance is reckoned. The exported function opens it through the navigator
 * and passes in the state and a closer, and the component reads networkStats from that state
 * whenever it draws instead of being given a copy.
 */
import Analytics from '~icons/ic/round-analytics';
import * as shared from '../../common/sharedWords';
import { textOf, textTable } from '../core/language';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { percentText } from '../network/averages';
import { Button } from '../ui/Button';
import look from '../ui/look.module.css';
import type { HomeScreenState } from './HomeScreen.state';
import css from './PerformanceDialog.module.css';

/**
 * In members the Amharic wording comes after the spread, so it replaces the shared one while the
 * other languages keep theirs; put before the spread, it would be overwritten if the shared words
 * have an Amharic entry.
 */
const text = textTable({
  title: {
    am: 'የአፈጻጸም ግምገማ (Real Evaluation)',
    en: 'How performance is worked out',
    om: 'Madaallii raawwii',
    ti: 'ገምጋም ኣፈጻጽማ',
  },
  activity: { am: 'አጠቃላይ አፈጻጸም', en: 'Overall performance', om: 'Raawwii waliigalaa', ti: 'ሓፈሻዊ ኣፈጻጽማ' },
  health: { am: 'የኔትወርክ ጤንነት', en: 'Network health', om: 'Fayyaa network', ti: 'ጥዕና ኔትወርክ' },
  members: { ...shared.allMembers, am: 'ጠቅላላ አባላት' },
  performing: { am: 'ንቁ አባላት (Active)', en: 'Active members', om: "Miseensota socho'an", ti: 'ንጡፋት ኣባላት' },
  strong: {
    am: 'ከፍተኛ አፈጻጸም (≥70%)',
    en: 'High performance (≥70%)',
    om: 'Raawwii olaanaa (≥70%)',
    ti: 'ልዑል ኣፈጻጽማ (≥70%)',
  },
  how: {
    am: 'የአፈጻጸም ውጤት የሚሰላው ከንቁ አባላት ብዛት እና ከአማካይ የአባላት አፈጻጸም በማጣመር ነው።',
    en: 'The figure joins how many members are active with how well they perform on average.',
    om: "Bu'aan raawwii baay'ina miseensota socho'anii fi raawwii isaanii giddugaleessa walitti qabuun shallagama.",
    ti: 'ውጽኢት ኣፈጻጽማ ካብ ብዝሒ ንጡፋት ኣባላትን ማእከላይ ኣፈጻጽምኦምን ብምጽንባር ይሕሰብ።',
  },
  close: shared.close,
});

const PerformanceDialog = observer(({ state, close }: { state: HomeScreenState; close: () => void }) => {
  // Activity and health go through percentText below. The other three are printed as they come, so
  // a fraction among them would appear bare.
  const { activity, health, members, performing, strong } = state.networkStats;
  // A plain function, not a component: it returns one label and value pair for the list. The
  // colour goes into an inline style, so a CSS variable serves as well as a hex value.
  const row = (label: string, value: string | number, color: string) => (
    <div>
      <dt>{label}</dt>
      <dd style={{ color }}>{value}</dd>
    </div>
  );
  return (
    <div class={`${look.dialog} ${css.dialog}`}>
      <h2>
        <Analytics /> {text('title')}
      </h2>
      <dl>
        {row(text('activity'), percentText(activity), 'var(--green-light)')}
        {row(text('health'), percentText(health), 'var(--sky)')}
        <hr />
        {row(text('members'), members, 'var(--text)')}
        {row(text('performing'), performing, 'var(--gold-light)')}
        {row(text('strong'), strong, '#a78bfa')}
      </dl>
      <p>
        {text('how')} {textOf(shared.newcomersLater)}
      </p>
      <Button kind="primary" onClick={close}>
        {text('close')}
      </Button>
    </div>
  );
});

/** Explains the two figures that the home works out. */
export const showPerformanceDialog = (state: HomeScreenState) =>
  navigator.dialog(text('title'), (close) => <PerformanceDialog state={state} close={() => close()} />);
