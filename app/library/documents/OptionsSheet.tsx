import type { ComponentChildren, ComponentType } from 'preact';
import { navigator } from '../../core/navigator';
import { ChoiceRows } from '../../ui/ChoiceRows';
import look from '../../ui/look.module.css';
import rows from '../../ui/rows.module.css';

export interface SheetOption {
  icon: ComponentType;
  label: string;
  run: () => unknown;
  danger?: boolean;
  gold?: boolean;
}

interface About {
  /** A line below the title. */
  subtitle?: string;
  badge?: ComponentChildren;
}

/** What can be done with a folder or a file; the sheet has closed when it begins. */
export async function optionsSheet(title: string, options: SheetOption[], { subtitle, badge }: About = {}) {
  const chosen = await navigator.sheet<string>(title, (close) => (
    <div class={rows.sheet}>
      <div class={look.row}>
        {badge}
        <span class={look.grow}>
          <h2 class={look.lines}>{title}</h2>
          {subtitle && <small class={look.soft}>{subtitle}</small>}
        </span>
      </div>
      <ChoiceRows of={options.map((option, place) => ({ ...option, key: String(place) }))} choose={close} />
    </div>
  ));
  await options[Number(chosen ?? -1)]?.run();
}
