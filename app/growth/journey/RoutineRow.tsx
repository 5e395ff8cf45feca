/*
 * Draws one routine as a list row, shared by the cards that edit, list and count routines. It
 * holds no state: the caller passes the progress in and the buttons as children, while the icon
 * and colour come from keys stored with the routine.
 */
import type { ComponentChildren, ComponentType } from 'preact';
import CoPresent from '~icons/ic/round-co-present';
import Trophy from '~icons/ic/round-emoji-events';
import Mail from '~icons/ic/round-mail';
import MenuBook from '~icons/ic/round-menu-book';
import PersonAdd from '~icons/ic/round-person-add';
import PhoneCallback from '~icons/ic/round-phone-callback';
import School from '~icons/ic/round-school';
import ShoppingCart from '~icons/ic/round-shopping-cart';
import TaskAlt from '~icons/ic/round-task-alt';
import { type JourneyRoutine, routineName } from '../../../common/growth/routines';
import { appLanguage } from '../../core/language';
import look from '../../ui/look.module.css';
import css from './RoutineRow.module.css';

/**
 * Keys are matched as they are stored. One that isn't listed falls back to the TaskAlt icon, just
 * as an unlisted colour falls back to gold, so a new key still gives a usable row.
 */
const icons: Record<string, ComponentType> = {
  person_add: PersonAdd,
  mail: Mail,
  presentation: CoPresent,
  phone: PhoneCallback,
  school_give: School,
  school_take: MenuBook,
  sale: ShoppingCart,
  bonus: Trophy,
};
const colors: Record<string, string> = { emerald: '#10b981', blue: '#418cff', purple: '#8b5cf6', red: '#ef4444' };

interface Props {
  routine: JourneyRoutine;
  /** A line below the name. */
  text?: string;
  done?: boolean;
  /** How full the bar below the row is, 0 to 1. */
  part?: number;
  children: ComponentChildren;
}

/** One of the daily routines, in its own colour, with its buttons at the end. */
export function RoutineRow({ routine, text, done, part, children }: Props) {
  // Being done outranks the routine's own look, both here and for the colour below.
  const Icon = done ? TaskAlt : (icons[routine.icon_key] ?? TaskAlt);
  const color = done ? 'var(--green)' : (colors[routine.color_key] ?? 'var(--gold)');
  // A part of 0 draws an empty bar and 0.5 one filled to 50%; only leaving it out removes the bar.
  return (
    <li class={done ? css.done : css.row} style={{ '--c': color }}>
      <span class={look.tile}>
        <Icon />
      </span>
      <div class={look.grow}>
        <b class={look.lines}>{routineName(routine, appLanguage.code)}</b>
        {text && <small aria-live="polite">{text}</small>}
      </div>
      <div class={css.buttons}>{children}</div>
      {part !== undefined && <i class={look.meter} style={{ '--v': `${part * 100}%` }} />}
    </li>
  );
}
