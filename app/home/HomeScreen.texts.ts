import { textTable } from '../core/language';

/** Names of the buttons that show an icon only. */
export const buttonNames = textTable({
  menu: { am: 'ሜኑ', en: 'Menu', om: 'Menuu', ti: 'ሜኑ' },
  close: { am: 'ዝጋ', en: 'Close', om: 'Cufi', ti: 'ዕጸው' },
  changePhoto: { am: 'ፎቶ ቀይር', en: 'Change photo', om: 'Suuraa jijjiiri', ti: 'ስእሊ ቀይር' },
  messages: { am: 'መልእክቶች', en: 'Messages', om: 'Ergaawwan', ti: 'መልእኽትታት' },
  notifications: { am: 'ማሳወቂያዎች', en: 'Notifications', om: 'Beeksisoota', ti: 'መፍለጢታት' },
});
