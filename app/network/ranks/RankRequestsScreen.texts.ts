/*
 * Holds the wording for deciding on rank requests in four languages. The screen, its state and the
 * decline dialog look texts up by key, and the member's own rank page borrows the title for the
 * row that leads here. Words that other screens have too come from the shared tables.
 */
import { roleWords } from '../../../common/roles';
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * The keys `approved` and `rejected` equal the statuses of a request, since the card looks its
 * text up by status; renaming one breaks that lookup. `{n}` is filled with a person's name and
 * `{c}` with the code of the company rank, so each translation must keep the same placeholders. In
 * `reject` the Amharic word comes after the spread and replaces just that one, leaving the other
 * languages as shared.
 */
export const rankRequestsText = textTable({
  title: { am: '✅ የደረጃ ጥያቄዎች', en: '✅ Rank requests', om: '✅ Gaaffiiwwan sadarkaa', ti: '✅ ሕቶታት ደረጃ' },
  pending: shared.pending,
  done: { am: 'የተወሰኑ', en: 'Decided', om: "Kan murtaa'an", ti: 'ዝተወሰኑ' },
  none: shared.noRequests,
  none_done: {
    am: 'እስካሁን የተወሰነ የለም',
    en: 'Nothing decided yet',
    om: "Hanga ammaatti kan murtaa'e hin jiru",
    ti: 'ክሳብ ሕጂ ዝተወሰነ የለን',
  },
  approve: shared.approve,
  reject: { ...shared.decline, am: 'ውድቅ' },
  approved: shared.signedApproved,
  rejected: { am: '✖ ውድቅ ሆኗል', en: '✖ Declined', om: '✖ Didameera', ti: '✖ ተነጺጉ' },
  ok_approved: {
    am: '🎉 ፀድቋል — የ{n} ደረጃ ተቀይሯል',
    en: "🎉 Approved — {n}'s rank was changed",
    om: "🎉 Mirkanaa'eera — sadarkaan {n} jijjiirameera",
    ti: '🎉 ጸዲቑ — ደረጃ {n} ተቐይሩ',
  },
  ok_rejected: {
    am: 'ውድቅ ተደርጓል — {n} ማሳወቂያ ደርሷቸዋል',
    en: 'Declined — {n} was notified',
    om: 'Didameera — {n} beeksifamaniiru',
    ti: 'ተነጺጉ — {n} ምልክታ በጺሕዎም',
  },
  reason: { am: 'ምክንያት (አማራጭ)', en: 'Reason (optional)', om: 'Sababa (filannoo)', ti: 'ምኽንያት (ኣማራጺ)' },
  reason_hint: {
    am: 'ለምሳሌ፦ ምስሉ አይነበብም · የካምፓኒው ገጽ አይደለም',
    en: 'e.g. image unreadable · not the company page',
    om: 'Fkn: suurichi hin dubbifamu · fuula dhaabbatichaa miti',
    ti: 'ንኣብነት፦ እቲ ስእሊ ኣይንበብን · ገጽ ትካል ኣይኮነን',
  },
  send: shared.decline,
  cancel: shared.cancel,
  confirm: {
    am: '{n}ን ወደ {c} ማፅደቅ?',
    en: 'Approve {n} as {c}?',
    om: "{n} gara {c}'tti mirkaneessuu?",
    ti: 'ን{n} ናብ {c} ከተጽድቑ ዶ?',
  },
  confirm_sub: {
    am: 'የካምፓኒውን ማረጋገጫ ምስል በደንብ ማየትዎን ያረጋግጡ።',
    en: 'Make sure you checked the company proof image carefully.',
    om: 'Suuraa ragaa dhaabbatichaa sirriitti ilaaluu kee mirkaneeffadhu.',
    ti: 'ነቲ ስእሊ መረጋገጺ ትካል ጽቡቕ ጌርኩም ከም ዝረኣኹምዎ ኣረጋግጹ።',
  },
  proof: {
    am: '📷 ማረጋገጫ — ለማስፋት ይንኩ',
    en: '📷 Proof — tap to enlarge',
    om: '📷 Ragaa — guddisuuf tuqi',
    ti: '📷 መረጋገጺ — ንምግፋሕ ጠውቑ',
  },
  by: { am: 'በ{n}', en: 'by {n}', om: 'Kan murteesse: {n}', ti: 'ብ{n}' },
  leader: roleWords.leader,
  hint: {
    am: 'ደረጃ የሚቀየረው እርስዎ ማረጋገጫውን አይተው ሲያፀድቁ ብቻ ነው።',
    en: 'A rank changes only after you check the proof and approve it.',
    om: 'Sadarkaan kan jijjiiramu erga ragaa ilaaltee mirkaneessitee booda qofa.',
    ti: 'ደረጃ ዝቕየር መረጋገጺ ርኢኹም ምስ ኣጽደቕኩም ጥራይ እዩ።',
  },
});
