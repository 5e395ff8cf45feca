/*
 * Shows the sheets in which a script is filled in and sent, or written and edited. The script
 * sheet writes the recipient and the blanks straight into the library's own objects, and the
 * observers then draw the filled text again from them. Sending goes back to the library with the
 * chosen channel, while editing and deleting only close the sheet with that choice for the caller
 * to carry out. The editor works on a form that its caller owns and leaves the saving to the
 * function it was given.
 */
import Delete from '~icons/ic/round-delete-outline';
import EditIcon from '~icons/ic/round-edit';
import Person from '~icons/ic/round-person';
import { type FieldsOf, longestOf } from '../../../common/fields';
import { type SalesScript, type SalesScriptFolder, scriptFields } from '../../../common/outreach/script';
import type { Form } from '../../core/Form';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import { chosenIn, switchedIn, typedIn } from '../../ui/fieldsIn';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { openForm } from '../../ui/openForm';
import { parseHexColor } from '../../ui/parseHexColor';
import { Segments } from '../../ui/Segments';
import { SelectField } from '../../ui/SelectField';
import css from './ScriptsLibraryScreen.module.css';
import { folderLabel, namePlace, pair, type Recipient, type ScriptChannel } from './scripts';
import { scriptsText as text } from './scripts.texts';

/** What the sheets use of the library that they lie over. */
interface Library {
  /**
   * The members are readonly only as references. The sheets change what is inside recipient and
   * blanks, so the library must hand over its live objects and not copies, or the typed values
   * would never reach filled and send.
   */
  readonly folders: SalesScriptFolder[];
  readonly canGlobal: boolean;
  readonly recipient: Recipient;
  /**
   * Undefined for a script without a folder, and the sheet then shows a general sign and no folder
   * line.
   */
  folderOf(script: SalesScript): SalesScriptFolder | undefined;
  /**
   * The key is the whole place with its brackets, such as "[day]", while the label above the field
   * drops them and reads "day". One value therefore serves every occurrence of the same place in
   * any script.
   */
  readonly blanks: Record<string, string>;
  blanksIn(script: SalesScript): string[];
  filled(script: SalesScript): string;
  send(script: SalesScript, channel: ScriptChannel): Promise<void>;
}

/**
 * Closing the sheet without either button gives undefined, so a caller must handle three outcomes.
 */
type Choice = 'edit' | 'delete';
interface ScriptProps {
  state: Library;
  script: SalesScript;
}

/**
 * Only the recipient is asked for, so these two fields can also stand outside the script sheet,
 * wherever there is an object that has one. The name is required only where the caller says so.
 */
interface RecipientProps {
  state: Pick<Library, 'recipient'>;
  required?: boolean;
}

/** Whom the scripts greet. */
export const RecipientName = observer(({ state: { recipient }, required }: RecipientProps) => (
  <Field
    label={`👤 ${text('to_name')}`}
    icon={<Person />}
    maxLength={100}
    autocomplete="off"
    value={recipient.name}
    required={required}
    onText={(name) => (recipient.name = name)}
  />
));

/**
 * With "both" the pairs are left as written, so "ነህ/ነሽ" goes out with its slash; the other two
 * choices each keep one form.
 */
export const RecipientGender = observer(({ state: { recipient } }: RecipientProps) => (
  <Segments
    label=""
    options={[
      ['m', `👨 ${text('male')}`],
      ['f', `👩 ${text('female')}`],
      ['b', text('both')],
    ]}
    {...chosenIn(recipient, 'gender')}
  />
));

/**
 * Name and gender are asked only where the content has a place for them. The patterns are shared
 * and global, so they are tried with search, which starts at the beginning each time; test would
 * remember its last position and could miss a match on the next drawing. The blanks' fields come
 * from blanksIn, keyed by the place itself, so that each keeps its input while the text below
 * changes.
 */
const ScriptSheet = observer(({ state, script, close }: ScriptProps & { close: (choice: Choice) => void }) => {
  const folder = state.folderOf(script);
  return (
    <div class={look.dialog}>
      <header class={look.row} style={{ '--c': parseHexColor(folder?.color ?? '') }}>
        <span class={look.tile}>{folder?.icon ?? '✍️'}</span>
        <div class={look.grow}>
          {/* Not the name, whose keyboard would cover the text. */}
          <h2 tabIndex={-1} autofocus>
            {script.title}
          </h2>
          {folder && <small class={css.folder}>{folderLabel(folder)}</small>}
        </div>
        {script.is_mine && (
          <>
            <button type="button" class={look.tool} aria-label={text('edit')} onClick={() => close('edit')}>
              <EditIcon />
            </button>
            <button
              type="button"
              class={`${look.tool} ${css.delete}`}
              aria-label={text('delete')}
              onClick={() => close('delete')}
            >
              <Delete />
            </button>
          </>
        )}
      </header>
      {script.content.search(namePlace) >= 0 && <RecipientName state={state} required />}
      {script.content.search(pair) >= 0 && <RecipientGender state={state} />}
      {script.content.includes('[') && <small class={css.tip}>{text('tip')}</small>}
      {state.blanksIn(script).map((place) => (
        <Field
          key={place}
          label={place.slice(1, -1)}
          maxLength={200}
          autocomplete="off"
          value={state.blanks[place] ?? ''}
          required
          onText={(typed) => (state.blanks[place] = typed)}
        />
      ))}
      <p class={css.whole}>{state.filled(script)}</p>
      <SendButtons send={(channel) => state.send(script, channel)} labelled />
    </div>
  );
});

/** The four ways on which a script leaves. */
export const SendButtons = ({ send, labelled }: { send: (channel: ScriptChannel) => unknown; labelled?: boolean }) => (
  <div class={labelled ? css.ways : css.signs}>
    {(
      [
        ['copy', '📋', text('copy'), 'var(--gold)'],
        ['whatsapp', '💬', 'WhatsApp', '#25d366'],
        ['telegram', '✈️', 'Telegram', '#38bdf8'],
        ['share', '⤴️', text('share'), 'var(--violet)'],
      ] as const
    ).map(([channel, sign, label, colour]) => (
      <button
        key={channel}
        type="button"
        aria-label={label}
        style={{ '--c': colour }}
        onClick={() => void send(channel)}
      >
        <span>{sign}</span>
        {labelled && label}
      </button>
    ))}
  </div>
);

/** A whole script, ready to be sent; it stays open for more than one way. */
export const showScriptSheet = (state: Library, script: SalesScript): Promise<Choice | undefined> =>
  navigator.sheet<Choice>(script.title, (close) => <ScriptSheet state={state} script={script} close={close} />);

/** Stays open until the server has taken the script. */
export function showScriptEditor(
  { folders, canGlobal }: Pick<Library, 'folders' | 'canGlobal'>,
  title: string,
  form: Form<FieldsOf<typeof scriptFields>>,
  save: () => Promise<unknown>,
): Promise<unknown> {
  // These are the form's own fields, so what is typed here is what the caller's save finds in the
  // form.
  const { fields } = form;
  // The select knows only strings, so no folder is "0" there and null in the form: null becomes
  // "0", and "0" becomes Number("0") || null, which is null again. Folder 7 goes as "7" and
  // returns as 7. The switch for sharing with everyone appears only where canGlobal allows it.
  return openForm({
    title: `📝 ${title}`,
    content: () => (
      <>
        <Field
          label={text('f_title')}
          maxLength={longestOf(scriptFields.title)}
          autocomplete="off"
          {...typedIn(fields, 'title')}
        />
        <SelectField
          label={text('f_folder')}
          options={[['0', text('no_folder')], ...folders.map((each) => [String(each.id), folderLabel(each)] as const)]}
          value={String(fields.folder_id ?? 0)}
          onValue={(id) => (fields.folder_id = Number(id) || null)}
        />
        <Field
          label={text('f_content')}
          lines={6}
          maxLength={longestOf(scriptFields.content)}
          {...typedIn(fields, 'content')}
        />
        {canGlobal && <GoldSwitchTile title={`👥 ${text('f_global')}`} {...switchedIn(fields, 'is_global')} />}
      </>
    ),
    label: text('save'),
    form,
    save,
  });
}
