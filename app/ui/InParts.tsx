import { Fragment } from 'preact';
import look from '../ui/look.module.css';

/** "8 sold · 4 waiting": it breaks between its parts, and within one only where that is longer than a line. */
export const InParts = ({ line }: { line: string }) =>
  line.split(/(?<=·) /).map((part, place) => (
    <Fragment key={place}>
      {place > 0 && ' '}
      <span class={look.together}>{part}</span>
    </Fragment>
  ));
