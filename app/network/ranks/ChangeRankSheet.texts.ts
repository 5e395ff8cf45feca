import { textTable } from '../../core/language';

export const changeRankText = textTable({
  ch_title: {
    am: 'የኩባንያ ደረጃ መቀየር',
    en: 'Change company rank',
    om: 'Sadarkaa dhaabbataa jijjiiruu',
    ti: 'ደረጃ ትካል ምቕያር',
  },
  ch_rank: { am: 'አዲሱ ደረጃ', en: 'New rank', om: 'Sadarkaa haaraa', ti: 'ሓድሽ ደረጃ' },
  ch_proof: {
    am: 'የካምፓኒው ማረጋገጫ ምስል (ግዴታ)',
    en: 'Company proof image (required)',
    om: 'Suuraa ragaa dhaabbataa (dirqama)',
    ti: 'ስእሊ መረጋገጺ ትካል (ኣድላዪ)',
  },
  ch_pick: { am: '📷 ምስል ይምረጡ', en: '📷 Pick image', om: '📷 Suuraa filadhu', ti: '📷 ስእሊ ምረጹ' },
  ch_note: {
    am: 'ℹ️ ደረጃዎ ወዲያው አይቀየርም፦ ሊደርዎ ማረጋገጫውን አይቶ ሲያፀድቅ ይቀየራል።',
    en: 'ℹ️ Your rank does not change right away: your leader checks the proof and approves it.',
    om: 'ℹ️ Sadarkaan kee battaluma hin jijjiiramu: hogganaan kee ragaa ilaalee yeroo mirkaneessu jijjiirama.',
    ti: 'ℹ️ ደረጃኹም ብኡንብኡ ኣይቅየርን፦ መራሒኹም መረጋገጺ ርእዩ ምስ ኣጽደቖ ይቕየር።',
  },
  ch_send: { am: 'አስገባ', en: 'Submit', om: 'Galchi', ti: 'ኣእቱ' },
  ch_need: {
    am: 'ደረጃና ምስል ይምረጡ',
    en: 'Pick a rank and an image',
    om: 'Sadarkaa fi suuraa filadhu',
    ti: 'ደረጃን ስእልን ምረጹ',
  },
  ch_sent: {
    am: '⏳ ጥያቄዎ ተልኳል — ሊደርዎ ሲያፀድቀው ደረጃዎ ይቀየራል',
    en: '⏳ Request sent — your rank changes when your leader approves it',
    om: '⏳ Gaaffiin kee ergameera — hogganaan kee yeroo mirkaneessu sadarkaan kee ni jijjiirama',
    ti: '⏳ ሕቶኹም ተሰዲዱ — መራሒኹም ምስ ኣጽደቖ ደረጃኹም ይቕየር',
  },
  ch_ok: {
    am: '✓ የኩባንያ ደረጃዎ ተቀይሯል',
    en: '✓ Your company rank was changed',
    om: '✓ Sadarkaan dhaabbataa kee jijjiirameera',
    ti: '✓ ደረጃ ትካልኩም ተቐይሩ',
  },
});
