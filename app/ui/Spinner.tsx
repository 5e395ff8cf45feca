import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import css from './Spinner.module.css';

/** What makes any sign of work under way one for screen readers, too. */
export const progress = () => ({ role: 'progressbar', 'aria-label': textOf(shared.loading) }) as const;

interface Props {
  size?: number;
  /** In a button that has its own words. */
  'aria-hidden'?: true;
}

export const Spinner = ({ size = 28, ...rest }: Props) => (
  <span class={css.spinner} style={{ width: `${size}px`, height: `${size}px` }} {...progress()} {...rest} />
);
