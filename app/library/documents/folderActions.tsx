/*
 * Creates, edits and deletes folders. For the first two, `saveFolderFlow` copies the folder's
 * values into a `Form`, and the badge in the sheet's head and `FolderFieldsForm` share its
 * `fields`, so a tapped icon or colour is written where both read it. Deleting first asks the
 * server for the present file count, has the member confirm that number and sends the same number
 * along. After either succeeds, the documents page is reloaded.
 */
import Check from '~icons/ic/round-check';
import Delete from '~icons/ic/round-delete-outline';
import EditIcon from '~icons/ic/round-edit';
import RadioOn from '~icons/ic/round-radio-button-checked';
import RadioOff from '~icons/ic/round-radio-button-unchecked';
import { namesOf } from '../../../common/fields';
import { type FolderFields, folderFields, folderLook, folderReaders } from '../../../common/library/document';
import { ApiException } from '../../core/api';
import { ask } from '../../core/ask';
import { Form } from '../../core/Form';
import { messageOf } from '../../core/loading';
import { observer } from '../../core/observer';
import { showFailure } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import { colourName } from '../../ui/colourName';
import { Field } from '../../ui/Field';
import { chosenIn, switchedIn, typedIn } from '../../ui/fieldsIn';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { openForm } from '../../ui/openForm';
import { Pills } from '../../ui/Pills';
import rows from '../../ui/rows.module.css';
import { ColorCircleBadge } from '../ColorCircleBadge';
import type { DocumentsScreenState } from './DocumentsScreen.state';
import { type DocumentFolder, documentsService } from './documents';
import { documentsText as text } from './documents.texts';
import css from './FolderEditor.module.css';
import { rankLabel } from './labels';
import { optionsSheet } from './OptionsSheet';

/**
 * A folder whose icon is not among these shows none as pressed, and keeps its own until another is
 * tapped.
 */
const icons = ['📁', '📚', '🎯', '💼', '🎓', '🎬', '🎧', '📊', '🏆', '💡', '🚀', '💎', '🧠', '📈', '🛒', '❤️'];
/**
 * Written in capitals because the form compares them as text; `saveFolderFlow` brings the folder's
 * own colour to the same case.
 */
const colours = ['#D4AF37', '#7C3AED', '#6366F1', '#F97316', '#10B981', '#3B82F6', '#0EA5E9', '#22D3EE'];

/**
 * Each new folder starts from a copy of these values, so this object itself stays unchanged. A
 * `min_rank` of 0 stands for everyone.
 */
const newFolder: FolderFields = {
  ...folderLook,
  name: '',
  description: '',
  is_global: false,
  audience: 'ibo',
  show_in_pres: false,
  min_rank: 0,
};

interface RadiosProps<Key> {
  label: string;
  options: readonly (readonly [key: Key, label: string])[];
  value: Key;
  onValue: (key: Key) => unknown;
}

/**
 * Keeps no choice of its own: the pressed button follows `value`, so `onValue` has to change what
 * the caller passes in. `type="button"` keeps a tap from submitting a surrounding form.
 */
const Radios = <Key extends string>({ label, options, value, onValue }: RadiosProps<Key>) => (
  <fieldset class={`${rows.rows} ${css.radios}`} aria-label={label}>
    {options.map(([key, name]) => (
      <button key={key} type="button" aria-pressed={key === value} onClick={() => void onValue(key)}>
        {key === value ? <RadioOn /> : <RadioOff />}
        {name}
      </button>
    ))}
  </fieldset>
);

/**
 * The controls write straight into `fields`, and the observer draws again from there. `is_global`
 * is a boolean but is offered as two keys: `team` for false, `all` for true.
 */
const FolderFieldsForm = observer(({ fields }: { fields: FolderFields }) => {
  // These come with the folder list. While there are none, the rank choice is left out and
  // `min_rank` keeps the value it had.
  const { ranks } = documentsService;
  return (
    <>
      <Field label={text('name')} maxLength={folderFields.name.longest} {...typedIn(fields, 'name')} />
      <Field label={text('desc')} maxLength={folderFields.description.longest} {...typedIn(fields, 'description')} />
      <small class={look.soft}>{text('icon')}</small>
      <div class={css.icons} style={{ '--c': fields.color }}>
        {icons.map((icon) => (
          <button key={icon} type="button" aria-pressed={icon === fields.icon} onClick={() => (fields.icon = icon)}>
            {icon}
          </button>
        ))}
      </div>
      <small class={look.soft}>{text('color')}</small>
      <div class={css.colours}>
        {colours.map((colour, place) => (
          <button
            key={colour}
            type="button"
            aria-label={colourName(colour, place)}
            aria-pressed={colour === fields.color}
            style={{ '--c': colour }}
            onClick={() => (fields.color = colour)}
          >
            {colour === fields.color && <Check />}
          </button>
        ))}
      </div>
      <small class={look.soft}>{text('who_sees')}</small>
      <Radios
        label={text('who_sees')}
        options={[
          ['team', text('vis_team')],
          ['all', text('vis_all')],
        ]}
        value={fields.is_global ? 'all' : 'team'}
        onValue={(reach) => (fields.is_global = reach === 'all')}
      />
      <Radios
        label={text('who_sees')}
        options={folderFields.audience.choices.map((audience) => [audience, text(`aud_${audience}`)] as const)}
        {...chosenIn(fields, 'audience')}
      />
      {ranks.length > 0 && (
        <>
          <small class={look.soft}>{text('rank_title')}</small>
          <Pills
            options={[
              [0, text('rank_everyone')] as const,
              ...ranks.map(({ level, code }) => [level, `${code}+`] as const),
            ]}
            {...chosenIn(fields, 'min_rank')}
          />
          <small class={look.soft}>
            {fields.min_rank ? text('rank_from_h', { rank: rankLabel(fields.min_rank) }) : text('rank_everyone_h')}
          </small>
        </>
      )}
      <GoldSwitchTile title={text('in_pres')} text={text('in_pres_h')} {...switchedIn(fields, 'show_in_pres')} />
    </>
  );
});

/** Who sees the folder by now is no text that the server could quote: it is named as in the form. */
function nameReaders(error: unknown): never {
  // Other errors carry no `stands` and pass through unchanged.
  if (error instanceof ApiException) {
    const { is_global, audience, min_rank } = error.stands ?? {};
    // False and 0 are real answers here, so those two fields are compared with undefined. If
    // `stands` holds `is_global: false` and `min_rank: 0`, the message gains the words for the
    // team and for everyone, joined by a point; fields that are absent drop out in the filter.
    const now = [
      is_global !== undefined && text(is_global ? 'vis_all' : 'vis_team'),
      audience && text(`aud_${audience as FolderFields['audience']}`),
      min_rank !== undefined && (min_rank ? rankLabel(min_rank) : text('rank_everyone')),
    ].filter(Boolean);
    if (now.length) error.message += ` ${text('who_sees')} ${now.join(' · ')}`;
  }
  // Thrown again because a `catch` that returned would turn the refused save into a successful
  // one.
  throw error;
}

/** A new folder, or this one changed; the sheet stays open until the server has accepted. */
export async function saveFolderFlow(state: DocumentsScreenState, folder?: DocumentFolder): Promise<void> {
  const of = folder ?? newFolder;
  // Takes just the fields that the form can edit; the id, the counts and the dates stay out of
  // what is sent.
  const given = Object.fromEntries(namesOf(folderFields).map((name) => [name, of[name]])) as FolderFields;
  // "#d4af37" becomes "#D4AF37" and so matches its button in `colours`; otherwise no colour would
  // appear chosen.
  const first = { ...given, color: of.color.toUpperCase() };
  const form = new Form<FolderFields>(`folder_${folder?.id ?? 'new'}`, first, undefined, folderReaders);
  const { fields } = form;
  const title = text(folder ? 'edit_folder' : 'new_folder');
  const saved = await openForm<unknown>({
    title,
    head: () => (
      <div class={look.row}>
        <ColorCircleBadge folder={fields} size={52} />
        {/* Not the name, whose keyboard would cover the rest, unless that is to be written first. */}
        <h2 {...(folder && { tabIndex: -1, autofocus: true })}>{title}</h2>
      </div>
    ),
    content: () => <FolderFieldsForm fields={fields} />,
    label: text(folder ? 'save' : 'create'),
    // A name of nothing but spaces does not count as one.
    isReady: () => fields.name.trim() !== '',
    form,
    // An existing folder sends the form's changes under its id, and a refusal passes through
    // `nameReaders` to say who sees the folder now. A new one goes to `createFolder`, which can be
    // handed over bare because the service binds its methods.
    save: () =>
      folder
        ? form.send((changes) => documentsService.updateFolder(folder.id, changes)).catch(nameReaders)
        : form.add(documentsService.createFolder),
  });
  if (!saved) return;
  state.showDocumentsSnack(`✓ ${text(folder ? 'saved' : 'created')}`);
  await state.reloadDocumentsPage();
}

async function deleteFolderFlow(state: DocumentsScreenState, { id }: DocumentFolder): Promise<void> {
  try {
    // Asked anew, as the number in the list may be out of date. Undefined means that the folder is
    // already gone: then there is nothing to confirm or delete, and the flow goes on as after a
    // deletion.
    const count = await unlessGone(documentsService.countFolderFiles(id));
    if (count !== undefined) {
      if (!(await confirmDocumentsAction(text('del_folder', { n: count })))) return;
      // Has to be the number the member has just confirmed: after a yes to 12 files, 12 is sent as
      // what the folder held.
      await documentsService.deleteFolder(id, count);
    }
  } catch (error) {
    showFailure(messageOf(error));
    // The folder may still exist, so an open one is not left; the view is only refreshed.
    return state.refreshCurrentView();
  }
  state.showDocumentsSnack(`✓ ${text('deleted')}`);
  // If the deleted folder is the open one, it is left before the page reloads.
  if (state.folder?.id === id) state.leaveFolder();
  await state.reloadDocumentsPage();
}

/**
 * Gives true only for a yes, so callers can stop on anything falsy. The button says "delete"
 * whatever the message, which makes this fit for deletions only.
 */
export const confirmDocumentsAction = (message: string): Promise<true | undefined> =>
  ask({ title: text('confirm'), text: message, no: text('cancel'), yes: text('delete') });

/** What the owner can do with a folder. */
export const folderOptionsSheet = (state: DocumentsScreenState, folder: DocumentFolder): Promise<void> =>
  optionsSheet(folder.name, [
    { icon: EditIcon, label: text('edit_folder'), run: () => saveFolderFlow(state, folder) },
    { icon: Delete, label: text('delete_folder'), run: () => deleteFolderFlow(state, folder), danger: true },
  ]);
