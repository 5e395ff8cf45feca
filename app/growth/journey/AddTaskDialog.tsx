import { useState } from 'preact/hooks';
import { routineFields } from '../../../common/growth/routines';
import { navigator } from '../../core/navigator';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { journeyText } from './Journey90Screen.texts';

/** What the member calls an own task; nothing when none is added. */
export const askForCustomTask = (): Promise<string | undefined> =>
  navigator.dialog<string>(journeyText('add_task'), (close) => <AddTask close={close} />);

function AddTask({ close }: { close: (name?: string) => void }) {
  const [name, setName] = useState('');
  return (
    <form
      class={look.dialog}
      onSubmit={(event) => {
        event.preventDefault();
        close(name.trim());
      }}
    >
      <h2>{journeyText('add_task')}</h2>
      <Field
        label={journeyText('add_task_hint')}
        value={name}
        onText={setName}
        maxLength={routineFields.name.longest}
        autocomplete="off"
      />
      <div class={look.answers}>
        <Button onClick={() => close()}>{journeyText('cancel')}</Button>
        <Button kind="primary" type="submit">
          {journeyText('add')}
        </Button>
      </div>
    </form>
  );
}
