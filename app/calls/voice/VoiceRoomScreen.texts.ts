import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';
import { callText } from '../call/CallScreen.texts';
import { participants, voiceChat } from './voice';

const { connecting, mic, cam, screen, speaker, hear } = callText.words;

export const voiceRoomText = textTable({
  title: voiceChat,
  people: participants,
  connecting,
  mic,
  cam,
  screen,
  speaker,
  hear,
  muted: { am: 'ጠፍቷል', en: 'Muted', om: 'Cufaadha', ti: 'ተዓጽዩ' },
  hand: shared.raiseHand,
  hand_down: { am: 'እጅ አውርድ', en: 'Lower hand', om: 'Harka gadi buusi', ti: 'ኢድ ኣውርድ' },
  leave: shared.leave,
  menu: shared.menu,
  you: shared.you,
  admin: shared.admin,
  hands: {
    am: '✋ መናገር የሚፈልጉ',
    en: '✋ Want to speak',
    om: '✋ Dubbachuu kan barbaadan',
    ti: '✋ ክዛረቡ ዝደልዩ',
  },
  allow: { am: 'ፍቀድ', en: 'Allow', om: 'Hayyami', ti: 'ፍቐድ' },
  revoke: { am: 'ማይኩን ውሰድ', en: 'Take mic', om: 'Maayikii fudhadhu', ti: 'ማይክ ውሰድ' },
  open_mic: {
    am: '🎤 ሁሉም መናገር ይችላል (ክፍት ማይክ)',
    en: '🎤 Everyone can speak (open mic)',
    om: "🎤 Hundi dubbachuu danda'a (maayikii banaa)",
    ti: '🎤 ኩሉ ክዛረብ ይኽእል (ክፉት ማይክ)',
  },
  admins_mic: {
    am: '🔇 የሚናገሩት አስተዳዳሪዎች ብቻ ናቸው',
    en: '🔇 Only admins speak',
    om: '🔇 Kan dubbatan bulchitoota qofa',
    ti: '🔇 ዝዛረቡ ኣመሓደርቲ ጥራይ እዮም',
  },
  end_all: {
    am: 'ቮይስ ቻቱን ለሁሉም ዝጋ',
    en: 'End voice chat for all',
    om: 'Haasaa sagalee hundaaf xumuri',
    ti: 'ድምጺ ዕላል ንኹሉ ወድእ',
  },
  end_q: {
    am: 'ቮይስ ቻቱ ለሁሉም ይዘጋል። እርግጠኛ ነዎት?',
    en: 'The voice chat will end for everyone. Sure?',
    om: 'Haasaan sagalee hundaaf xumurama. Dhuguma barbaaddaa?',
    ti: 'ድምጺ ዕላል ንኹሉ ክውዳእ እዩ። ርግጸኛ ዲኹም?',
  },
  ended: shared.voiceChatEnded,
  elsewhere: {
    am: 'ቮይስ ቻቱ በሌላ ስልክዎ ላይ ቀጥሏል',
    en: 'The voice chat continues on your other phone',
    om: 'Haasaan sagalee bilbila kee isa biraa irratti itti fufeera',
    ti: 'ድምጺ ዕላል ኣብ ካልእ ስልክኹም ቀጺሉ ኣሎ',
  },
  cancel: shared.cancel,
  ok: shared.ok,
  listen_only: {
    am: '🎧 እያዳመጡ ነው — ለመናገር ✋ ያውጡ',
    en: '🎧 Listening — raise ✋ to speak',
    om: '🎧 Dhaggeeffachaa jirta — dubbachuuf ✋ ol kaasi',
    ti: '🎧 ትሰምዑ ኣለኹም — ንምዝራብ ✋ ኣልዕሉ',
  },
  allowed: {
    am: '🎤 መናገር ተፈቅዶልዎታል',
    en: '🎤 You can speak now',
    om: '🎤 Amma dubbachuu dandeessa',
    ti: '🎤 ሕጂ ክትዛረቡ ትኽእሉ ኢኹም',
  },
  sharing: {
    am: '🖥️ {name} ስክሪን እያጋሩ ነው',
    en: '🖥️ {name} is sharing the screen',
    om: '🖥️ {name} iskiriinii qoodaa jira',
    ti: '🖥️ {name} ስክሪን የካፍሉ ኣለዉ',
  },
  you_share: {
    am: '🖥️ ስክሪንዎን እያጋሩ ነው — ሌሎች ያዩታል',
    en: '🖥️ You are sharing your screen — others can see it',
    om: '🖥️ Iskiriinii kee qoodaa jirta — warri biraa ni argu',
    ti: '🖥️ ስክሪንኩም ተካፍሉ ኣለኹም — ካልኦት ይርእይዎ',
  },
  stop_share: { am: 'አቁም', en: 'Stop', om: 'Dhaabi', ti: 'ኣቋርጽ' },
  no_lk: {
    am: '⚠️ የቮይስ አገልግሎት (LiveKit) ገና አልተዋቀረም',
    en: '⚠️ The voice service (LiveKit) is not set up yet',
    om: '⚠️ Tajaajilli sagalee (LiveKit) ammallee hin qophoofne',
    ti: '⚠️ ኣገልግሎት ድምጺ (LiveKit) ገና ኣይተዳለወን',
  },
});

/** For those who bring in guests. */
export const guestText = textTable({
  guest: {
    am: '🔗 እንግዳ/አሰልጣኝ ጋብዝ',
    en: '🔗 Invite a guest/trainer',
    om: '🔗 Keessummaa/leenjisaa affeeri',
    ti: '🔗 ጋሻ/ኣሰልጣኒ ዓድም',
  },
  guest_h: {
    am: 'ከውጭ የሚመጣ ሰው በሊንኩ ይገባል — አካውንት አያስፈልገውም · ቮይስ ቻቱ ሲያበቃ በራሱ ይወጣል',
    en: 'An outside person joins with the link — no account needed · removed automatically when the voice chat ends',
    om: "Namni alaa liinkiin seena — herregni hin barbaachisu · yeroo haasaan sagalee xumuramu ofumaan ba'a",
    ti: 'ካብ ደገ ዝመጽእ ሰብ ብሊንክ ይኣቱ — ኣካውንት ኣየድልዮን · ድምጺ ዕላል ምስ ተወድአ ባዕሉ ይወጽእ',
  },
  g_label: {
    am: 'ለማን? (ለምሳሌ፦ Coach Terolan)',
    en: 'For whom? (e.g. Coach Terolan)',
    om: 'Eenyuuf? (fakkeenyaaf: Coach Terolan)',
    ti: 'ንመን? (ንኣብነት፦ Coach Terolan)',
  },
  g_people: { am: 'ለስንት ሰው?', en: 'How many people?', om: 'Nama meeqaaf?', ti: 'ንክንደይ ሰብ?' },
  g_speak: {
    am: 'መናገርና ስክሪን ማጋራት ይችላል',
    en: 'Can speak and share the screen',
    om: "Dubbachuu fi iskiriinii qooduu danda'a",
    ti: 'ክዛረብን ስክሪን ከካፍልን ይኽእል',
  },
  g_create: shared.createLink,
  g_copy: shared.copy,
  g_share: shared.share,
  g_copied: shared.linkCopied,
  g_used: { am: '{n} ገብተዋል', en: '{n} joined', om: '{n} seenaniiru', ti: '{n} ኣትዮም' },
  g_links: { am: 'የሚሰሩ ሊንኮች', en: 'Active links', om: 'Liinkiiwwan hojjetan', ti: 'ዝሰርሑ ሊንክታት' },
  g_revoke: { am: 'ሰርዝ', en: 'Revoke', om: 'Haqi', ti: 'ሰርዝ' },
  g_revoke_q: {
    am: 'በዚህ ሊንክ የገቡት ከቮይስ ቻቱ ይወጣሉ። እርግጠኛ ነዎት?',
    en: 'Whoever joined with this link has to leave. Sure?',
    om: "Warri liinkii kanaan seenan ni ba'u. Dhuguma barbaaddaa?",
    ti: 'በዚ ሊንክ ዝኣተዉ ካብ ድምጺ ዕላል ክወጹ እዮም። ርግጸኛ ዲኹም?',
  },
  g_msg: {
    am: '🎙️ ወደ ቮይስ ቻታችን ተጋብዘዋል — ይህን ሊንክ ይክፈቱ፦',
    en: '🎙️ You are invited to our voice chat — open this link:',
    om: '🎙️ Haasaa sagalee keenyatti affeeramteetta — liinkii kana bani:',
    ti: '🎙️ ናብ ድምጺ ዕላልና ተዓዲምኩም ኣለኹም — ነዚ ሊንክ ክፈቱ፦',
  },
});
