import { textTable } from '../core/language';

/** Names of the strips' buttons, for screen readers. */
export const stripText = textTable({
  play: { am: 'አጫውት', en: 'Play', om: 'Taphachiisi', ti: 'ኣጻውት' },
  pause: { am: 'አቁም', en: 'Pause', om: 'Dhaabi', ti: 'ኣቋርጽ' },
  soundOn: { am: 'ድምፅ አብራ', en: 'Sound on', om: 'Sagalee bani', ti: 'ድምጺ ክፈት' },
  soundOff: { am: 'ድምፅ አጥፋ', en: 'Sound off', om: 'Sagalee cufi', ti: 'ድምጺ ዕጸው' },
  fullScreen: { am: 'በሙሉ ስክሪን', en: 'Full screen', om: 'Iskiriinii guutuu', ti: 'ምሉእ ስክሪን' },
});
