import { inFours, typedCode } from '../../common/events/ticketWords';
import css from './TicketCode.module.css';

/** Where the camera reads nothing, the large part of it is typed. */
export const TicketCode = ({ code }: { code: string }) => (
  <div class={css.code}>
    <b>{typedCode(code)}</b>
    <small>{inFours(code.slice(8))}</small>
  </div>
);
