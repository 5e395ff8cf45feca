import type { ComponentChildren } from 'preact';
import { useEffect } from 'preact/hooks';
import School from '~icons/ic/round-school';
import { legLetter } from '../../common/network/legWords';
import { smallPictureUrl } from '../core/media';
import { observer } from '../core/observer';
import { Picture } from '../ui/Picture';
import css from './LegBadge.module.css';
import { myLegs } from './myLegs';

interface FaceProps {
  /** 1 to 4, or 5 for the trainee hub. */
  leg: number;
  size?: number;
  /** In place of the letter, where there is no photo. */
  children?: ComponentChildren;
}

/** A leg's photo or letter, in the colour that the signed-in member gave it. */
export const LegFace = observer(({ leg, size = 24, children }: FaceProps) => {
  const { loading, load } = myLegs.server;
  useEffect(() => void (loading.isDue && load()), [loading]);
  const { color, photo } = myLegs.of(leg);
  return (
    <span
      class={css.face}
      style={{ width: `${size}px`, height: `${size}px`, fontSize: `${size * 0.46}px`, '--c': color }}
    >
      {children ?? (legLetter(leg) || <School />)}
      <Picture src={smallPictureUrl(photo, size)} />
    </span>
  );
});

/** The same with the leg's name: for wherever one of the member's own legs is named. */
export const LegBadge = observer(({ leg, size }: Omit<FaceProps, 'children'>) => (
  <span class={css.badge}>
    <LegFace leg={leg} size={size} /> <span>{myLegs.nameOf(leg)}</span>
  </span>
));
