import { type ComponentChildren, toChildArray } from 'preact';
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

interface Tiles {
  columns: 2 | 3 | 4;
  children: ComponentChildren;
}

/** Figures side by side. Where four have no room, two stand below the other two. */
export const StatTiles = ({ columns, children }: Tiles) => {
  const tiles = toChildArray(children);
  return (
    <div class={css.tiles} style={{ '--columns': columns === 4 ? 2 : columns }}>
      {columns < 4
        ? tiles
        : tiles.map(
            (tile, place) =>
              place % 2 === 0 && (
                <div key={place} class={css.pair}>
                  {tile}
                  {tiles[place + 1]}
                </div>
              ),
          )}
    </div>
  );
};
