import type { ComponentChildren } from 'preact';
import { observer } from '../core/observer';
import look from '../ui/look.module.css';
import { LegFace } from './LegBadge';
import css from './LegCard.module.css';
import { myLegs } from './myLegs';

interface Props {
  /** 1 to 4, or 5 for the trainee hub. */
  leg: number;
  onClick: () => unknown;
  /** In place of the leg's face. */
  picture?: ComponentChildren;
  /** Below the name. */
  about?: ComponentChildren;
  /** At the end of the name's line. */
  end?: ComponentChildren;
  children: ComponentChildren;
}

/** One of the member's own legs, in its colour; a tap anywhere opens it. */
export const LegCard = observer(({ leg, onClick, picture, about, end, children }: Props) => {
  const name = myLegs.nameOf(leg);
  return (
    <article class={css.card} style={{ '--c': myLegs.accentOf(leg) }}>
      <button type="button" class={css.whole} aria-label={name} onClick={() => void onClick()} />
      <header>
        {picture ?? <LegFace leg={leg} size={52} />}
        <div class={look.grow}>
          <h3>{name}</h3>
          {about}
        </div>
        {end}
      </header>
      {children}
    </article>
  );
});
