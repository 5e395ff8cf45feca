/*
 * Brings a person's phone number into the app by hand, through two separate sheets. One takes text
 * that was copied from the phone's contacts and leaves the reading of it to its caller. The other
 * lets the member pick when a name comes with several numbers. Neither keeps anything: the result
 * goes back through the promise.
 */
import { observable } from 'mobx';
import Phone from '~icons/ic/round-phone';
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';
import { navigator } from '../core/navigator';
import { Button } from '../ui/Button';
import { Field } from '../ui/Field';
import { typedIn } from '../ui/fieldsIn';
import look from '../ui/look.module.css';
import { openForm } from '../ui/openForm';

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

/** Resolves to what `read` makes of the pasted contact; while that fails the sheet stays open. */
export function pasteContact<Contact>(read: (pasted: string) => Promise<Contact>) {
  const fields = observable({ pasted: '' });
  return openForm({
    title: text('title'),
    content: () => (
      <>
        <p class={look.soft}>{text('why')}</p>
        <Field label={text('field')} lines={3} {...typedIn(fields, 'pasted')} />
      </>
    ),
    label: text('go'),
    // Spaces at the ends don't count: " ab " has two characters and keeps the button waiting,
    // "abc" is enough. `read` still gets the text just as it was pasted.
    isReady: () => fields.pasted.trim().length >= 3,
    save: () => read(fields.pasted),
  });
}

/**
 * Without a name the question itself becomes the heading; with one it stands below the name. The
 * numbers are also the keys of the buttons, so each should occur once in the list.
 */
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
