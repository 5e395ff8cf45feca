import { useState } from 'preact/hooks';
import css from './Receipt.module.css';

interface Props {
  /** Opens without a session. */
  address: string;
  isPdf: boolean;
  label: string;
  open: () => unknown;
}

/** The receipt of a payment, in small. */
export function Receipt({ address, isPdf, label, open }: Props) {
  const [isBroken, setBroken] = useState(false);
  return (
    <button type="button" class={css.receipt} aria-label={label} onClick={() => void open()}>
      {isPdf ? '📄' : isBroken ? '🧾' : <img src={`${address}&thumb=1`} alt="" onError={() => setBroken(true)} />}
    </button>
  );
}
