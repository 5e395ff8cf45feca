import { Button } from '../ui/Button';
import look from '../ui/look.module.css';
import { navigator } from './navigator';

interface Question {
  title: string;
  text?: string | undefined;
  no: string;
  /** Left out where there is nothing to choose. */
  yes?: string;
  /** `danger` for what cannot be undone. */
  kind?: 'primary' | 'danger';
  /** It stays until it is answered: what it says stands nowhere else. */
  stays?: boolean;
}

/** A question with two answers: true when the member wants it. */
export const ask = ({ title, text, no, yes, kind = 'danger', stays = false }: Question): Promise<true | undefined> =>
  navigator.dialog<true>(title, (close, page) => {
    if (stays) page.beforeBack = () => true;
    return (
      <div class={look.dialog}>
        <h2>{title}</h2>
        {text && <p>{text}</p>}
        <div class={look.answers}>
          <Button onClick={() => close()}>{no}</Button>
          {yes && (
            <Button kind={kind} onClick={() => close(true)}>
              {yes}
            </Button>
          )}
        </div>
      </div>
    );
  });
