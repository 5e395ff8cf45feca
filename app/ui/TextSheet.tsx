import type { Edit } from '../core/Edit';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { Field } from './Field';
import look from './look.module.css';
import { SaveRow } from './SaveRow';

interface Words {
  title: string;
  /** What the text answers. */
  about?: string;
  label: string;
  /** On the button. */
  send: string;
  longest: number;
  mayBeEmpty?: boolean;
  /** The name of its draft, with the id of what it belongs to. */
  keptAs: string;
}
interface Props {
  words: Words;
  draft: { text: string };
  send: () => Promise<unknown>;
  edit: Edit;
  close: (sent: true) => void;
}

const TextForm = observer(({ words, draft, send, edit, close }: Props) => (
  <div class={look.dialog}>
    <h2>{words.title}</h2>
    {words.about && (
      <p>
        <i>{words.about}</i>
      </p>
    )}
    <Field
      label={words.label}
      lines={4}
      maxLength={words.longest}
      value={draft.text}
      onText={(text) => (draft.text = text)}
      autofocus
    />
    <SaveRow
      label={words.send}
      disabled={!words.mayBeEmpty && !draft.text.trim()}
      draft={draft}
      keptAs={words.keptAs}
      edit={edit}
      save={send}
      close={close}
    />
  </div>
));

/** One text that is written over a page. The sheet stays open until the server has taken it, and is true then. */
export const showTextSheet = (
  words: Words,
  draft: Props['draft'],
  send: Props['send'],
  edit: Edit,
): Promise<true | undefined> =>
  navigator.sheet<true>(words.title, (close) => (
    <TextForm words={words} draft={draft} send={send} edit={edit} close={close} />
  ));
