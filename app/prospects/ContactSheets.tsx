import { useState } from 'preact/hooks';
import ContactPaste from '~icons/ic/round-content-paste';
import Phone from '~icons/ic/round-phone';
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';
import { Saving } from '../core/loading';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { Button } from '../ui/Button';
import { ErrorNote } from '../ui/ErrorNote';
import { Field } from '../ui/Field';
import look from '../ui/look.module.css';

const text = textTable({
  title: {
    am: 'ከኮንታክት ይለጥፉ',
    en: 'Paste a contact',
    om: 'Kontaaktii maxxansi',
    ti: 'ኮንታክት ለጥፉ',
  },
  why: {
    am: 'ይህ ስልክ ኮንታክቶቹን ለአፑ አይከፍትም። የሰውየውን ስምና ቁጥር ከኮንታክት ቀድተው እዚህ ይለጥፉ።',
    en: 'This phone does not open its contacts to the app. Copy the name and number there and paste them here.',
    om: 'Bilbilli kun kontaaktii isaa appii kanaaf hin banu. Maqaa fi lakkoofsa achii garagalchiitii asitti maxxansi.',
    ti: 'እዚ ስልኪ ኮንታክታቱ ንApp ኣይከፍትን እዩ። ስምን ቁጽርን ካብኡ ቀዲሕኩም ኣብዚ ለጥፉ።',
  },
  field: { am: 'ስምና ስልክ ቁጥር', en: 'Name and phone number', om: 'Maqaa fi lakkoofsa bilbilaa', ti: 'ስምን ቁጽሪ ስልክን' },
  go: shared.continue,
  which: { am: 'የትኛው ቁጥር?', en: 'Which number?', om: 'Lakkoofsa isa kam?', ti: 'ኣየናይ ቁጽሪ?' },
});

const PasteSheet = observer(({ read }: { read: (pasted: string) => Promise<void> }) => {
  const [pasted, setPasted] = useState('');
  const [reading] = useState(() => new Saving());
  return (
    <form
      class={look.dialog}
      onSubmit={(event) => {
        event.preventDefault();
        void reading.run(() => read(pasted));
      }}
    >
      <h2>{text('title')}</h2>
      <p class={look.soft}>{text('why')}</p>
      <Field label={text('field')} lines={3} value={pasted} onText={setPasted} />
      <ErrorNote>{reading.error}</ErrorNote>
      <Button
        kind="primary"
        type="submit"
        icon={<ContactPaste />}
        busy={reading.busy}
        disabled={pasted.trim().length < 3}
      >
        {text('go')}
      </Button>
    </form>
  );
});

/** Resolves to what `read` makes of the pasted contact; while that fails the sheet stays open. */
export const pasteContact = <Contact,>(read: (pasted: string) => Promise<Contact>): Promise<Contact | undefined> =>
  navigator.sheet<Contact>(text('title'), (close) => <PasteSheet read={async (pasted) => close(await read(pasted))} />);

export const chooseNumber = (name: string, numbers: string[]): Promise<string | undefined> =>
  navigator.sheet<string>(text('which'), (close) => (
    <div class={look.dialog}>
      <h2>{name || text('which')}</h2>
      {name && <p class={look.soft}>{text('which')}</p>}
      {numbers.map((number) => (
        <Button key={number} icon={<Phone />} onClick={() => close(number)}>
          {number}
        </Button>
      ))}
    </div>
  ));
