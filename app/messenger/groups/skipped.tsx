import { type Json, toText } from '../../../common/json';
import { navigator } from '../../core/navigator';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import css from './groups.module.css';
import { groupText } from './groups.texts';

/** Who could not be added to a group, and why. */
export async function showSkippedMembers(people: Json[]): Promise<void> {
  if (!people.length) return;
  const title = `${groupText('skipped')} (${people.length})`;
  await navigator.dialog(title, (close) => (
    <div class={look.dialog}>
      <h2>{title}</h2>
      <ul class={css.skipped}>
        {people.map(({ name, reason }) => (
          <li>
            • {toText(name)} — {toText(reason)}
          </li>
        ))}
      </ul>
      <Button kind="primary" onClick={() => close()}>
        {groupText('ok')}
      </Button>
    </div>
  ));
}
