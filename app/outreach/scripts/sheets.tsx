import { makeAutoObservable } from 'mobx';
import Delete from '~icons/ic/round-delete-outline';
import EditIcon from '~icons/ic/round-edit';
import Person from '~icons/ic/round-person';
import { type FieldsOf, longestOf } from '../../../common/fields';
import { type SalesScript, type SalesScriptFolder, scriptFields } from '../../../common/outreach/script';
import type { Edit } from '../../core/Edit';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { parseHexColor } from '../../ui/parseHexColor';
import { SaveRow } from '../../ui/SaveRow';
import { Segments } from '../../ui/Segments';
import { SelectField } from '../../ui/SelectField';
import css from './ScriptsLibraryScreen.module.css';
import { folderLabel, namePlace, pair, type Recipient, type ScriptChannel } from './scripts';
import { scriptsText as text } from './scripts.texts';

/** What the sheets use of the library that they lie over. */
interface Library {
  readonly folders: SalesScriptFolder[];
  readonly canGlobal: boolean;
  readonly recipient: Recipient;
  folderOf(script: SalesScript): SalesScriptFolder | undefined;
  readonly blanks: Record<string, string>;
  blanksIn(script: SalesScript): string[];
  filled(script: SalesScript): string;
  send(script: SalesScript, channel: ScriptChannel): Promise<void>;
}

type Choice = 'edit' | 'delete';
interface ScriptProps {
  state: Library;
  script: SalesScript;
}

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

export const RecipientGender = observer(({ state: { recipient } }: RecipientProps) => (
  <Segments
    label=""
    options={[
      ['m', `👨 ${text('male')}`],
      ['f', `👩 ${text('female')}`],
      ['b', text('both')],
    ]}
    value={recipient.gender}
    onValue={(gender) => (recipient.gender = gender)}
  />
));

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

interface ScriptDraft extends FieldsOf<typeof scriptFields> {
  /** 0 for a new one. */
  id: number;
}
interface EditorProps {
  state: Library;
  draft: ScriptDraft;
  edit: Edit;
  save: () => Promise<unknown>;
}

const ScriptEditor = observer(({ state, draft, edit, save, close }: EditorProps & { close: (saved: true) => void }) => (
  <div class={look.dialog}>
    <h2>📝 {text(draft.id ? 'edit' : 'new')}</h2>
    <Field
      label={text('f_title')}
      maxLength={longestOf(scriptFields.title)}
      autocomplete="off"
      value={draft.title}
      onText={(typed) => (draft.title = typed)}
    />
    <SelectField
      label={text('f_folder')}
      options={[
        ['0', text('no_folder')],
        ...state.folders.map((each) => [String(each.id), folderLabel(each)] as const),
      ]}
      value={String(draft.folder_id ?? 0)}
      onValue={(id) => (draft.folder_id = Number(id) || null)}
    />
    <Field
      label={text('f_content')}
      lines={6}
      maxLength={longestOf(scriptFields.content)}
      value={draft.content}
      onText={(typed) => (draft.content = typed)}
    />
    {state.canGlobal && (
      <GoldSwitchTile title={`👥 ${text('f_global')}`} on={draft.is_global} onSwitch={(on) => (draft.is_global = on)} />
    )}
    <SaveRow
      label={text('save')}
      draft={draft}
      keptAs={draft.id ? `script_${draft.id}` : 'script'}
      edit={edit}
      save={save}
      close={close}
    />
  </div>
));

/** A whole script, ready to be sent; it stays open for more than one way. */
export const showScriptSheet = (state: Library, script: SalesScript): Promise<Choice | undefined> =>
  navigator.sheet<Choice>(script.title, (close) => <ScriptSheet state={state} script={script} close={close} />);

/** True when the server has taken the script. */
export function showScriptEditor(
  state: Library,
  initial: ScriptDraft,
  save: EditorProps['save'],
  edit: Edit,
): Promise<true | undefined> {
  const draft = makeAutoObservable(initial);
  return navigator.sheet<true>(text(initial.id ? 'edit' : 'new'), (close) => (
    <ScriptEditor state={state} draft={draft} edit={edit} save={save} close={close} />
  ));
}
