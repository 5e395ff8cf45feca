import css from './FigureTiles.module.css';

interface Props {
  tiles: readonly { label: string; value: string; colour: string }[];
}

/** A few figures side by side, each in its colour. */
export const FigureTiles = ({ tiles }: Props) => (
  <div class={css.tiles}>
    {tiles.map(({ label, value, colour }) => (
      <div key={label} style={{ '--c': colour }}>
        <b>{value}</b>
        <small>{label}</small>
      </div>
    ))}
  </div>
);
