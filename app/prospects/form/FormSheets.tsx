import AutoAwesome from '~icons/ic/round-auto-awesome';
import Check from '~icons/ic/round-check';
import Contacts from '~icons/ic/round-contacts';
import DoneAll from '~icons/ic/round-done-all';
import EditNote from '~icons/ic/round-edit-note';
import { formatClockTime } from '../../../common/dates';
import { formatShortDate } from '../../core/dates';
import { navigator } from '../../core/navigator';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import css from './ProspectFormScreen.module.css';
import { formText } from './ProspectFormScreen.texts';

/** How the member goes on to the next person. */
export type NextStep = 'pasted' | 'contact' | 'manual';

/** After a new prospect was saved: nothing when the member is done. `more` says that others were pasted with them. */
export function showNextStepSheet(name: string, appointment: Date, more: boolean): Promise<NextStep | undefined> {
  const title = formText('next_title', { name });
  const date = `${formatShortDate(appointment)} · ${formatClockTime(appointment)}`;
  return navigator.sheet<NextStep>(title, (close) => (
    <div class={look.dialog}>
      <header class={css.saved}>
        <Check />
        <h2>{title}</h2>
        <p>{formText('next_sub', { date })}</p>
      </header>
      {more && (
        <Button kind="primary" icon={<AutoAwesome />} onClick={() => close('pasted')}>
          {formText('next_pasted')}
        </Button>
      )}
      <Button {...(!more && { kind: 'primary' })} icon={<Contacts />} onClick={() => close('contact')}>
        {formText('next_contact')}
      </Button>
      <Button icon={<EditNote />} onClick={() => close('manual')}>
        {formText('next_manual')}
      </Button>
      <Button icon={<DoneAll />} onClick={() => close()}>
        {formText('next_done')}
      </Button>
    </div>
  ));
}
