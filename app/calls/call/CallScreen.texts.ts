import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

export const callText = textTable({
  calling: { am: 'እየጠራ ነው…', en: 'Calling…', om: 'Bilbilaa jira…', ti: 'ይድውል ኣሎ…' },
  ringing: { am: 'እየጮኸ ነው…', en: 'Ringing…', om: 'Bilbilaa jira…', ti: 'ይድውል ኣሎ…' },
  incoming_v: shared.voiceCall,
  incoming_vid: shared.videoCall,
  connecting: { am: 'በመገናኘት ላይ…', en: 'Connecting…', om: 'Walitti hidhamaa jira…', ti: 'ይራኸብ ኣሎ…' },
  declined: {
    am: 'ጥሪው ተቀባይነት አላገኘም',
    en: 'Call declined',
    om: 'Bilbilli hin fudhatamne',
    ti: 'ጻውዒት ኣይተቐበለን',
  },
  missed: { am: 'አልተነሳም', en: 'No answer', om: 'Hin kaafamne', ti: 'ኣይተላዕለን' },
  ended: shared.callEnded,
  busy: { am: 'በሌላ ጥሪ ላይ ነው', en: 'On another call', om: 'Bilbila biraa irra jira', ti: 'ኣብ ካልእ ጻውዒት እዩ' },
  cancelled: { am: 'ጥሪው ተሰርዟል', en: 'Call cancelled', om: 'Bilbilli haqame', ti: 'ጻውዒት ተሰሪዙ' },
  accept: { am: 'አንሳ', en: 'Accept', om: 'Kaasi', ti: 'ኣልዕል' },
  decline: { am: 'ዝጋ', en: 'Decline', om: 'Cufi', ti: 'ዕጸው' },
  end: { am: 'ዝጋ', en: 'End', om: 'Cufi', ti: 'ዕጸው' },
  mic: { am: 'ማይክ', en: 'Mic', om: 'Maayikii', ti: 'ማይክ' },
  speaker: { am: 'ስፒከር', en: 'Speaker', om: 'Sagalee', ti: 'ስፒከር' },
  cam: shared.camera,
  flip: { am: 'ቀይር', en: 'Flip', om: 'Jijjiiri', ti: 'ቀይር' },
  screen: { am: 'ስክሪን', en: 'Screen', om: 'Iskiriinii', ti: 'ስክሪን' },
  no_lk: {
    am: '⚠️ የጥሪ አገልግሎቱ ገና አልተዋቀረም',
    en: '⚠️ The call service is not set up yet',
    om: '⚠️ Tajaajilli bilbilaa ammallee hin qophoofne',
    ti: '⚠️ ኣገልግሎት ጻውዒት ገና ኣይተዳለወን',
  },
  on_hold: { am: '📞 ጥሪ ላይ ነዎት', en: '📞 You are in a call', om: '📞 Bilbila irra jirtu', ti: '📞 ኣብ ጻውዒት ኣለኹም' },
  hear: {
    am: '🔈 ለመስማት ይንኩ',
    en: '🔈 Tap to hear the others',
    om: '🔈 Warra biraa dhaggeeffachuuf tuqi',
    ti: '🔈 ንምስማዕ ጠውቑ',
  },
  no_mic: shared.microphoneNeeded,
  no_cam: {
    am: '⚠️ የካሜራ ፈቃድ ያስፈልጋል',
    en: '⚠️ Camera permission needed',
    om: '⚠️ Hayyamni kaameraa barbaachisa',
    ti: '⚠️ ፍቓድ ካሜራ የድሊ',
  },
  share_fail: {
    am: '⚠️ ስክሪን ማጋራት አልተቻለም',
    en: '⚠️ Could not share the screen',
    om: '⚠️ Iskiriinii qooduu hin dandeenye',
    ti: '⚠️ ስክሪን ምክፋል ኣይተኻእለን',
  },
});
