import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

/** Names of the buttons that show an icon only. */
export const buttonNames = textTable({
  menu: shared.menu,
  close: shared.close,
  changePhoto: { am: 'ፎቶ ቀይር', en: 'Change photo', om: 'Suuraa jijjiiri', ti: 'ስእሊ ቀይር' },
  messages: shared.messages,
  notifications: shared.notifications,
  play: shared.play,
  pause: shared.pause,
  soundOn: { am: 'ድምፅ አብራ', en: 'Sound on', om: 'Sagalee bani', ti: 'ድምጺ ክፈት' },
  soundOff: { am: 'ድምፅ አጥፋ', en: 'Sound off', om: 'Sagalee cufi', ti: 'ድምጺ ዕጸው' },
  fullScreen: shared.fullScreen,
});
