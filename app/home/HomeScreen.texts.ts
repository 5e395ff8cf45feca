import { textTable } from '../core/language';

/** Names of the buttons that show an icon only. */
export const buttonNames = textTable({
  menu: { am: 'ሜኑ', en: 'Menu', om: 'Menuu', ti: 'ሜኑ' },
  close: { am: 'ዝጋ', en: 'Close', om: 'Cufi', ti: 'ዕጸው' },
  changePhoto: { am: 'ፎቶ ቀይር', en: 'Change photo', om: 'Suuraa jijjiiri', ti: 'ስእሊ ቀይር' },
  messages: { am: 'መልእክቶች', en: 'Messages', om: 'Ergaawwan', ti: 'መልእኽትታት' },
  notifications: { am: 'ማሳወቂያዎች', en: 'Notifications', om: 'Beeksisoota', ti: 'መፍለጢታት' },
  play: { am: 'አጫውት', en: 'Play', om: 'Taphachiisi', ti: 'ኣጻውት' },
  pause: { am: 'አቁም', en: 'Pause', om: 'Dhaabi', ti: 'ኣቋርጽ' },
  soundOn: { am: 'ድምፅ አብራ', en: 'Sound on', om: 'Sagalee bani', ti: 'ድምጺ ክፈት' },
  soundOff: { am: 'ድምፅ አጥፋ', en: 'Sound off', om: 'Sagalee cufi', ti: 'ድምጺ ዕጸው' },
  fullScreen: { am: 'በሙሉ ስክሪን', en: 'Full screen', om: 'Iskiriinii guutuu', ti: 'ምሉእ ስክሪን' },
});
