import css from './Spinner.module.css';

export const Spinner = ({ size = 28 }: { size?: number }) => (
  <span class={css.spinner} style={{ width: size, height: size }} role="progressbar" />
);
