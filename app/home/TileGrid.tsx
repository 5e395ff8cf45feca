import type { ComponentChildren } from 'preact';
import look from '../core/look.module.css';
import css from './TileGrid.module.css';

interface Tile {
  label: string;
  icon: ComponentChildren;
  color: string;
  open: () => unknown;
}

/** Ways into the features, three in a row. */
export const TileGrid = ({ title, tiles }: { title: string; tiles: Tile[] }) => (
  <section>
    <h2 class={look.title}>{title}</h2>
    <div class={css.grid}>
      {tiles.map(({ label, icon, color, open }) => (
        <button key={label} type="button" style={{ '--c': color }} onClick={() => void open()}>
          <span>{icon}</span>
          {label}
        </button>
      ))}
    </div>
  </section>
);
