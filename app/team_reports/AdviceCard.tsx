import type { ComponentChildren } from 'preact';
import Psychology from '~icons/ic/round-psychology';
import type { Words } from '../../common/words';
import { textOf } from '../core/language';
import css from './AdviceCard.module.css';

type AdviceType = 'excellent' | 'good' | 'info' | 'warning' | 'critical';

/** What rules say of some figures. */
export interface Advice {
  type: AdviceType;
  title: Words;
  advice: Words;
  /** Fill the texts. */
  values: Record<string, string | number>;
}

/** An advice with the figures that call for it. */
export interface AdviceRule<Figures> extends Pick<Advice, 'type' | 'title' | 'advice'> {
  when: (figures: Figures) => boolean;
}

/** The first that fits holds; the last one fits always. */
export const ruleFor = <Figures, Rule extends AdviceRule<Figures>>(rules: Rule[], figures: Figures): Rule =>
  rules.find((rule) => rule.when(figures)) as Rule;

/** Every advice is coloured by how urgent it is. */
const adviceTypeColor: Record<AdviceType, string> = {
  excellent: '#10b981',
  good: '#0ea5e9',
  info: '#d4af37',
  warning: '#f59e0b',
  critical: '#ef4444',
};

/** An advice from rules; whatever goes with it stands below. */
export const AdviceCard = ({ of, children }: { of: Advice; children?: ComponentChildren }) => (
  <section class={css.card} style={{ '--c': adviceTypeColor[of.type] }}>
    <Psychology />
    <div>
      <h2>{textOf(of.title, of.values)}</h2>
      <p>{textOf(of.advice, of.values)}</p>
      {children}
    </div>
  </section>
);
