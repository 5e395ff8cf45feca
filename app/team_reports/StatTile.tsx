import type { ComponentChildren } from 'preact';
import css from './StatTile.module.css';

interface Props {
  icon?: ComponentChildren;
  value: ComponentChildren;
  label: string;
  colour: string;
}

/** One figure of a report. */
export const StatTile = ({ icon, value, label, colour }: Props) => (
  <div class={css.tile} style={{ '--c': colour }}>
    <b>
      {icon}
      {value}
    </b>
    <small>{label}</small>
  </div>
);

/** Figures side by side. */
export const StatTiles = ({ columns, children }: { columns: number; children: ComponentChildren }) => (
  <div class={css.tiles} style={{ '--columns': columns }}>
    {children}
  </div>
);
