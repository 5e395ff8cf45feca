import { makeAutoObservable } from 'mobx';
import { type InfoFields, infoTexts } from '../../common/library/infoCenter';
import type { Edit } from '../core/Edit';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { Field } from '../ui/Field';
import look from '../ui/look.module.css';
import { SaveRow } from '../ui/SaveRow';
import { Segments } from '../ui/Segments';
import { infoCenterText as text } from './InfoCenterScreen.texts';

interface Props {
  draft: InfoFields;
  title: string;
  /** Of an entry that exists. */
  id: unknown;
  edit: Edit;
  save: () => Promise<unknown>;
  close: (saved: true) => void;
}

const InfoForm = observer(({ draft, title, id, edit, save, close }: Props) => {
  const field = (name: keyof typeof infoTexts, label: string, more: object = {}) => (
    <Field
      label={label}
      autocomplete="off"
      maxLength={infoTexts[name].longest}
      value={draft[name]}
      onText={(typed) => (draft[name] = typed)}
      {...more}
    />
  );
  return (
    <div class={look.dialog}>
      <h2>{title}</h2>
      <Segments
        label={text('kind')}
        options={[
          ['branch', text('branch')],
          ['support', text('support')],
          ['link', text('link')],
        ]}
        value={draft.kind}
        onValue={(kind) => (draft.kind = kind)}
      />
      {field('title', text('f_title'))}
      {field('subtitle', text('f_sub'), { lines: 2 })}
      {field('phone', text('f_phone'), { inputMode: 'tel' })}
      {field('email', text('f_email'), { inputMode: 'email' })}
      {field('hours', text('f_hours'))}
      {field('url', text('f_url'), { inputMode: 'url' })}
      {field('map_url', text('f_map'), { inputMode: 'url' })}
      <SaveRow
        label={text('save')}
        draft={draft}
        keptAs={id ? `info_entry_${id}` : 'info_entry'}
        edit={edit}
        save={save}
        close={close}
      />
    </div>
  );
});

/** True when the server has taken what the draft holds then. Without an `id` it is a new entry. */
export function showInfoEditor(
  initial: InfoFields,
  id: unknown,
  save: () => Promise<unknown>,
  edit: Edit,
): Promise<true | undefined> {
  const draft = makeAutoObservable(initial);
  const title = text(id ? 'edit' : 'add');
  return navigator.sheet<true>(title, (close) => (
    <InfoForm draft={draft} title={title} id={id} edit={edit} save={save} close={close} />
  ));
}
