import { textTable } from '../../core/language';

export const callText = textTable({
  calling: { am: 'እየጠራ ነው…', en: 'Calling…', om: 'Bilbilaa jira…', ti: 'ይድውል ኣሎ…' },
  ringing: { am: 'እየጮኸ ነው…', en: 'Ringing…', om: 'Bilbilaa jira…', ti: 'ይድውል ኣሎ…' },
  incoming_v: { am: 'የድምፅ ጥሪ', en: 'Voice call', om: 'Bilbila sagalee', ti: 'ናይ ድምጺ ጻውዒት' },
  incoming_vid: { am: 'የቪድዮ ጥሪ', en: 'Video call', om: 'Bilbila viidiyoo', ti: 'ናይ ቪድዮ ጻውዒት' },
  connecting: { am: 'በመገናኘት ላይ…', en: 'Connecting…', om: 'Walitti hidhamaa jira…', ti: 'ይራኸብ ኣሎ…' },
  declined: {
    am: 'ጥሪው ተቀባይነት አላገኘም',
    en: 'Call declined',
    om: 'Bilbilli hin fudhatamne',
    ti: 'ጻውዒት ኣይተቐበለን',
  },
  missed: { am: 'አልተነሳም', en: 'No answer', om: 'Hin kaafamne', ti: 'ኣይተላዕለን' },
  ended: { am: 'ጥሪው አልቋል', en: 'Call ended', om: 'Bilbilli xumurame', ti: 'ጻውዒት ተዛዚሙ' },
  busy: { am: 'በሌላ ጥሪ ላይ ነው', en: 'On another call', om: 'Bilbila biraa irra jira', ti: 'ኣብ ካልእ ጻውዒት እዩ' },
  cancelled: { am: 'ጥሪው ተሰርዟል', en: 'Call cancelled', om: 'Bilbilli haqame', ti: 'ጻውዒት ተሰሪዙ' },
  accept: { am: 'አንሳ', en: 'Accept', om: 'Kaasi', ti: 'ኣልዕል' },
  decline: { am: 'ዝጋ', en: 'Decline', om: 'Cufi', ti: 'ዕጸው' },
  end: { am: 'ዝጋ', en: 'End', om: 'Cufi', ti: 'ዕጸው' },
  mic: { am: 'ማይክ', en: 'Mic', om: 'Maayikii', ti: 'ማይክ' },
  speaker: { am: 'ስፒከር', en: 'Speaker', om: 'Sagalee', ti: 'ስፒከር' },
  cam: { am: 'ካሜራ', en: 'Camera', om: 'Kaameraa', ti: 'ካሜራ' },
  flip: { am: 'ቀይር', en: 'Flip', om: 'Jijjiiri', ti: 'ቀይር' },
  screen: { am: 'ስክሪን', en: 'Screen', om: 'Iskiriinii', ti: 'ስክሪን' },
  no_lk: {
    am: '⚠️ የጥሪ አገልግሎቱ ገና አልተዋቀረም',
    en: '⚠️ The call service is not set up yet',
    om: '⚠️ Tajaajilli bilbilaa ammallee hin qophoofne',
    ti: '⚠️ ኣገልግሎት ጻውዒት ገና ኣይተዳለወን',
  },
  share_fail: {
    am: '⚠️ ስክሪን ማጋራት አልተቻለም',
    en: '⚠️ Could not share the screen',
    om: '⚠️ Iskiriinii qooduu hin dandeenye',
    ti: '⚠️ ስክሪን ምክፋል ኣይተኻእለን',
  },
});
