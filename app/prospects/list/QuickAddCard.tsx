/*
 * Shows a sheet that asks how the next prospect is added and resolves with the answer. Text typed
 * or pasted into the field is written straight to the list below, and the AI button turns it into
 * a prefill that closes the sheet. The other two buttons close it at once with a plain word for
 * the caller to act on. While a text is being read, the field and all the buttons are held, so
 * that only one answer can come out.
 */
import { useEffect, useState } from 'preact/hooks';
import AutoAwesome from '~icons/ic/round-auto-awesome';
import Clear from '~icons/ic/round-close';
import Contacts from '~icons/ic/round-contacts';
import EditNote from '~icons/ic/round-edit-note';
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';
import { Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { extractProspectFromText, type ProspectPrefill } from '../prefill';
import css from './QuickAddCard.module.css';

const text = textTable({
  card_kicker: { am: 'ፈጣን ምዝገባ', en: 'Quick add', om: 'Galmee saffisaa', ti: 'ቅልጡፍ ምዝገባ' },
  card_title: {
    am: 'አዲስ ፕሮስፔክት — አንድ በአንድ',
    en: 'New prospect — one at a time',
    om: 'Prospect haaraa — tokko tokkoon',
    ti: 'ሓድሽ ፕሮስፔክት — በብሓደ',
  },
  today_added: { am: 'ዛሬ የተመዘገቡ', en: 'Added today', om: "Har'a galmaa'an", ti: 'ሎሚ ዝተመዝገቡ' },
  card_label: {
    am: 'ስለ ሰውየው የሚያውቁትን ይለጥፉ ወይም ይጻፉ',
    en: 'Paste or type what you know about the person',
    om: "Waan waa'ee namichaa beektu maxxansi yookaan barreessi",
    ti: 'ብዛዕባ እቲ ሰብ እትፈልጥዎ ለጥፉ ወይ ጽሓፉ',
  },
  card_hint: {
    am: 'ሰላማዊት ተስፋዬ 0911 22 33 44፣ ነርስ፣ ሐዋሳ፣ አርብ 3 ሰዓት',
    en: 'Selam Tesfaye 0911 22 33 44, nurse, Hawassa, Friday 3 pm',
    om: "Hawi Tolosaa 0911 22 33 44, narsii, Adaamaa, Jimaata sa'aatii 9",
    ti: 'ብርኽቲ ሓጎስ 0911 22 33 44፣ ነርስ፣ መቐለ፣ ዓርቢ ሰዓት 3',
  },
  clear: shared.clear,
  reading: { am: 'AI እያነበበ ነው…', en: 'AI is reading…', om: 'AI dubbisaa jira…', ti: 'AI የንብብ ኣሎ…' },
  btn_ai: { am: 'AI ሙላ', en: 'AI fill', om: "AI'n guuti", ti: 'AI ምላእ' },
  btn_contact: { am: 'ከኮንታክት', en: 'Contacts', om: 'Kontaaktii', ti: 'ካብ ኮንታክት' },
  btn_manual: { am: 'በእጅ', en: 'Manual', om: 'Harkaan', ti: 'ብኢድ' },
  empty_text: {
    am: 'መጀመሪያ ስለ ሰውየው ጽሑፍ ይለጥፉ ወይም ይጻፉ',
    en: 'Paste or type some text about the person first',
    om: "Dura barreeffama waa'ee namichaa maxxansi yookaan barreessi",
    ti: 'መጀመርታ ብዛዕባ እቲ ሰብ ጽሑፍ ለጥፉ ወይ ጽሓፉ',
  },
  ai_fail: {
    am: 'ጽሑፉን ማንበብ አልተቻለም፦ ',
    en: 'Could not read the text: ',
    om: 'Barreeffamicha dubbisuu hin dandeenye: ',
    ti: 'ነቲ ጽሑፍ ምንባብ ኣይተኻእለን፦ ',
  },
});

/**
 * What the sheet closes with: the details read from the text, or a word for a way that still has
 * to be gone.
 */
type Way = ProspectPrefill | 'contact' | 'manual';

/** What the card uses of the list that it lies over. */
interface ListBelow {
  /**
   * Writable and kept by the list rather than the card, so the text does not vanish with the card.
   * Nothing here empties it after a successful reading.
   */
  pasteText: string;
  readonly addedToday: number;
}

interface Props {
  list: ListBelow;
  /**
   * True when the caller has already put a text into pasteText and the reading should begin
   * without a press of the button.
   */
  readsAtOnce: boolean;
  close: (way: Way) => void;
}

const QuickAddCard = observer(({ list, readsAtOnce, close }: Props) => {
  // The initializer makes one Saving for the card's whole life. A new one on each render would
  // forget that a reading is under way and what its error was.
  const [reading] = useState(() => new Saving());
  const [tooShort, setTooShort] = useState(false);
  // Spaces at the ends neither count towards the minimum length nor go to the AI, while the field
  // goes on showing the text as typed.
  const pasted = list.pasteText.trim();
  // Used by the button and by the effect below, so both apply the same minimum.
  const quickAddWithAi = () => {
    // Set on every attempt, so a long enough text also takes away an earlier complaint. For
    // example, " 09 " trims to 2 characters and gets the message without a request, while "Eve"
    // with 3 is sent.
    setTooShort(pasted.length < 3);
    // close is reached only if the extraction succeeds. If it fails, the card stays open with the
    // text in place, to be tried again or left for another way.
    if (pasted.length >= 3) void reading.run(async () => close(await extractProspectFromText(pasted)));
  };
  // The empty dependency list makes this run once, after the card is first shown. Later edits wait
  // for the button, even when readsAtOnce is set.
  useEffect(() => {
    if (readsAtOnce) quickAddWithAi();
  }, []);
  // A text that is too short takes precedence over an error of an earlier reading. The ai_fail
  // words end in a space because the error is joined directly to them.
  const problem = tooShort ? text('empty_text') : reading.error && `${text('ai_fail')}${reading.error}`;
  return (
    <div class={look.dialog}>
      <header class={look.row}>
        <div class={look.grow}>
          <small class={look.soft}>{text('card_kicker')}</small>
          {/* Focused first, so that the keyboard waits until somebody wants to type. */}
          <h2 tabIndex={-1} autofocus>
            {text('card_title')}
          </h2>
        </div>
        <p class={css.today}>
          <b>{list.addedToday}</b>
          <small>{text('today_added')}</small>
        </p>
      </header>
      <Field
        label={text('card_label')}
        placeholder={text('card_hint')}
        lines={4}
        maxLength={10_000}
        disabled={reading.busy}
        value={list.pasteText}
        error={problem || undefined}
        onText={(value) => {
          // Stored untrimmed, as trimming here would eat the space between two words while it is
          // being typed.
          list.pasteText = value;
          // The complaint goes with the first keystroke instead of waiting for the next attempt.
          setTooShort(false);
        }}
        end={
          list.pasteText && (
            <button
              type="button"
              class={look.tool}
              aria-label={text('clear')}
              disabled={reading.busy}
              onClick={() => (list.pasteText = '')}
            >
              <Clear />
            </button>
          )
        }
      />
      <Button kind="primary" icon={<AutoAwesome />} busy={reading.busy} onClick={quickAddWithAi}>
        {text(reading.busy ? 'reading' : 'btn_ai')}
      </Button>
      <div class={css.ways}>
        <Button icon={<Contacts />} disabled={reading.busy} onClick={() => close('contact')}>
          {text('btn_contact')}
        </Button>
        <Button icon={<EditNote />} disabled={reading.busy} onClick={() => close('manual')}>
          {text('btn_manual')}
        </Button>
      </div>
    </div>
  );
});

/** Asks how the next prospect is added: from a pasted text, which is read at once, from the contacts, or by hand. */
export const showQuickAddSheet = (list: ListBelow, readsAtOnce = false): Promise<Way | undefined> =>
  navigator.sheet<Way>(text('card_kicker'), (close) => (
    <QuickAddCard list={list} readsAtOnce={readsAtOnce} close={close} />
  ));
