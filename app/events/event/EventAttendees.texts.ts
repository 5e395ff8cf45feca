import { textTable } from '../../core/language';

export const attendeesText = textTable({
  search: {
    am: 'ስም፣ ስልክ ወይም ኮድ…',
    en: 'Name, phone or code…',
    om: 'Maqaa, bilbila yookaan koodii…',
    ti: 'ስም፣ ስልኪ ወይ ኮድ…',
  },
  all: { am: 'ሁሉም {n}', en: 'All {n}', om: 'Hunda {n}', ti: 'ኩሉ {n}' },
  came: { am: '✅ {n} ገብተዋል', en: '✅ {n} came in', om: '✅ {n} seenaniiru', ti: '✅ {n} ኣትዮም' },
  none: {
    am: 'ገና ትኬት አልተሸጠም',
    en: 'No ticket sold yet',
    om: 'Ammallee tikeetiin hin gurguramne',
    ti: 'ገና ቲኬት ኣይተሸጠን',
  },
  not_found: { am: 'ምንም አልተገኘም', en: 'Nothing found', om: 'Homtuu hin argamne', ti: 'ዋላ ሓንቲ ኣይተረኽበን' },
  send: { am: '💬 ላክ', en: '💬 Send', om: '💬 Ergi', ti: '💬 ስደድ' },
  void: { am: '🚫 ሰርዝ', en: '🚫 Cancel it', om: '🚫 Haqi', ti: '🚫 ሰርዝ' },
  message: {
    am: '🎟️ {title} — {name}\nQR ትኬት 👇\n{link}',
    en: '🎟️ {title} — {name}\nQR ticket 👇\n{link}',
    om: '🎟️ {title} — {name}\nTikeetii QR 👇\n{link}',
    ti: '🎟️ {title} — {name}\nቲኬት QR 👇\n{link}',
  },
});
