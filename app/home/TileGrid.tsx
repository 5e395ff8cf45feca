/*
 * Draws a titled section of buttons from a list of tuples, each showing its icon and the words
 * that `text` gives for its key.
 */
import type { ComponentType } from 'preact';
import { navigator } from '../core/navigator';
import type { PlainScreen } from '../core/screens';
import look from '../ui/look.module.css';
import css from './TileGrid.module.css';

/**
 * A string in the last place is pushed as a screen, while a function is called and its result
 * dropped. The label is also the button's key, so it must not repeat within a grid.
 */
export type Tile<Key> = [label: Key, icon: ComponentType, color: string, opens: PlainScreen | (() => unknown)];

interface Props<Key> {
  title: string;
  tiles: Tile<Key>[];
  text: (label: Key) => string;
}

/** Ways into the features, three in a row. */
export const TileGrid = <Key extends string>({ title, tiles, text }: Props<Key>) => (
  <section>
    <h2 class={look.title}>{title}</h2>
    <div class={css.grid}>
      {tiles.map(([label, Icon, color, opens]) => (
        <button
          key={label}
          type="button"
          style={{ '--c': color }}
          onClick={() => void (typeof opens === 'string' ? navigator.push(opens) : opens())}
        >
          <span class={look.tile}>
            <Icon />
          </span>
          {text(label)}
        </button>
      ))}
    </div>
  </section>
);
