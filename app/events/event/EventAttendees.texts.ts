/*
 * Holds the wording for the list of ticket holders, for cancelling one of their tickets and for
 * the message that carries a ticket's link. Common words come from `sharedWords`, so they read the
 * same on other screens.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * Each entry written out here has four languages, and a placeholder such as {n} or {name} must
 * keep its spelling in all of them. `none` also serves the finance cards, so a change to it shows
 * there too.
 */
export const attendeesText = textTable({
  search: {
    am: 'ስም፣ ስልክ ወይም ኮድ…',
    en: 'Name, phone or code…',
    om: 'Maqaa, bilbila yookaan koodii…',
    ti: 'ስም፣ ስልኪ ወይ ኮድ…',
  },
  all: { am: 'ሁሉም {n}', en: 'All {n}', om: 'Hunda {n}', ti: 'ኩሉ {n}' },
  came: shared.cameIn,
  none: {
    am: 'ገና ትኬት አልተሸጠም',
    en: 'No ticket sold yet',
    om: 'Ammallee tikeetiin hin gurguramne',
    ti: 'ገና ቲኬት ኣይተሸጠን',
  },
  not_found: shared.nothingFound,
  send: shared.signedSend,
  void: { am: '🚫 ሰርዝ', en: '🚫 Cancel it', om: '🚫 Haqi', ti: '🚫 ሰርዝ' },
  void_title: {
    am: 'የ{name} ትኬት ይሰረዝ?',
    en: 'Cancel the ticket of {name}?',
    om: 'Tikeetiin {name} haqamuu?',
    ti: 'ቲኬት {name} ይሰረዝ ዶ?',
  },
  void_text: {
    am: '{type} · {price}። በዚህ ትኬት መግባት አይቻልም፤ ስረዛውን መመለስም አይቻልም። ባለቤቱ አሁን ይነገራቸዋል።',
    en: '{type} · {price}. It lets nobody in any more, and cannot be brought back. Its holder is told now.',
    om: "{type} · {price}. Tikeetii kanaan seenuun hin danda'amu; haquu kana deebisuunis hin danda'amu. Abbaan tikeetii amma beeksifama.",
    ti: '{type} · {price}። በዚ ቲኬት ምእታው ኣይከኣልን፤ ነቲ ስረዛ ምምላስ እውን ኣይከኣልን። ዋና እቲ ቲኬት ሕጂ ይንገሮ።',
  },
  no: shared.no,
  message: {
    am: '🎟️ {title} — {name}\nQR ትኬት 👇\n{link}',
    en: '🎟️ {title} — {name}\nQR ticket 👇\n{link}',
    om: '🎟️ {title} — {name}\nTikeetii QR 👇\n{link}',
    ti: '🎟️ {title} — {name}\nቲኬት QR 👇\n{link}',
  },
});
