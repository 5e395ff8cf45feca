/*
 * Opens the two choice sheets of the list, one for the filter and one for what can be done with
 * the whole list. Both take the list itself: the first writes the chosen filter back to it, the
 * second calls its PDF export. Closing either without a choice changes nothing.
 */
import { showChoices } from '../../core/choices';
import { textTable } from '../../core/language';
import { showFloatingSnack } from '../../core/snack';
import { type FilterKey, filterKeys } from './filters';
import { listText } from './ProspectsScreen.texts';

const text = textTable({
  today: { am: 'የዛሬ ቀጠሮ', en: "Today's appointments", om: "Beellama har'aa", ti: 'ናይ ሎሚ ቆጸራ' },
  overdue: { am: 'ያለፉ ቀጠሮዎች', en: 'Overdue', om: 'Beellama darban', ti: 'ዝሓለፉ ቆጸራታት' },

  import: { am: '📥 CSV አስገባ', en: '📥 Import CSV', om: '📥 CSV galchi', ti: '📥 CSV ኣእቱ' },
  export: { am: '📄 PDF አውርድ', en: '📄 Download PDF', om: '📄 PDF buusi', ti: '📄 PDF ኣውርድ' },
  import_later: {
    am: '⚠️ Import በቅርቡ ይመጣል',
    en: '⚠️ Import is coming soon',
    om: '⚠️ CSV galchuun dhiyootti dhufa',
    ti: '⚠️ Import ኣብ ቀረባ ይመጽእ',
  },
});

/**
 * Only the part of the list's state that these menus use, with filterKey as the one thing they may
 * write.
 */
interface ListBelow {
  filterKey: FilterKey;
  readonly counts: Record<FilterKey, number>;
  readonly isWhole: boolean;
  exportPdf(): Promise<void>;
}

/** Asks whom the list shows. */
export async function showFilters(list: ListBelow): Promise<void> {
  // Read once before the sheet opens, so its numbers stay as they were even if more records arrive
  // meanwhile. Until the list is whole, no numbers are shown.
  const { counts, isWhole } = list;
  const choices = filterKeys.map((key) => ({
    key,
    label: key === 'today' || key === 'overdue' ? text(key) : listText(key),
    end: isWhole ? counts[key] : undefined,
  }));
  const chosen = await showChoices(listText('filter_title'), choices, list.filterKey);
  if (chosen) list.filterKey = chosen;
}

/** What can be done with the list as a whole. */
export async function showListMenu(list: ListBelow): Promise<void> {
  const chosen = await showChoices(listText('menu'), [
    { key: 'import', label: text('import') },
    { key: 'export', label: text('export') },
  ]);
  // Importing only announces itself for now, and no file is asked for.
  if (chosen === 'import') showFloatingSnack(text('import_later'), { seconds: 2 });
  if (chosen === 'export') await list.exportPdf();
}
