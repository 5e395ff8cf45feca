/*
 * Gives the events list its words in Amharic, English, Oromo and Tigrinya, mixing its own texts
 * with ones shared with other parts of the program. textTable turns them into the function that
 * the screen calls with a key and, where a text has a placeholder, its values.
 */
import { formWords } from '../../../common/events/formWords';
import { saleWords } from '../../../common/events/saleWords';
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * The keys closed, cancelled, soldOut, past and draft must match what eventNotice returns, because
 * the card passes that result straight in as a key. The steps carry their numbers inside the text,
 * so moving one means renumbering it in four languages.
 */
export const listText = textTable({
  title: shared.tickets,
  mine: shared.myTickets,
  scan: shared.scanAtDoor,
  create: { am: 'አዲስ ዝግጅት', en: 'New event', om: 'Sagantaa haaraa', ti: 'ሓድሽ መደብ' },
  empty: {
    am: 'ዝግጅትዎን ይፍጠሩ — ትኬት ይሽጡ',
    en: 'Create your event — sell tickets',
    om: 'Sagantaa kee uumi — tikeetii gurguri',
    ti: 'መደብኩም ፍጠሩ — ቲኬት ሽጡ',
  },
  step1: {
    am: '1. ዝግጅቱንና የትኬት አይነቶቹን ይሙሉ (VIP, Regular…)',
    en: '1. Fill in the event and its ticket types (VIP, Regular…)',
    om: '1. Sagantichaa fi gosoota tikeetii guuti (VIP, Regular…)',
    ti: '1. እቲ መደብን ዓይነታት ቲኬትን ምልኡ (VIP, Regular…)',
  },
  step2: {
    am: '2. ሊንኩን ያጋሩ — ሰዎች በቴሌብር ከፍለው ደረሰኝ ይልካሉ',
    en: '2. Share the link — people pay with Telebirr and send the receipt',
    om: '2. Liinkii qoodi — namoonni Telebirr kaffalanii nagahee ergu',
    ti: '2. ሊንክ ኣካፍሉ — ሰባት ብቴሌብር ከፊሎም ቅብሊት ይሰዱ',
  },
  step3: {
    am: '3. ደረሰኙን አረጋግጠው ያፅድቁ → QR ትኬት ይደርሳቸዋል',
    en: '3. Check the receipt and approve → they get a QR ticket',
    om: "3. Nagahee ilaaliitii mirkaneessi → tikeetiin QR isaan ga'a",
    ti: '3. ቅብሊት ኣረጋጊጽኩም ኣጽድቑ → ቲኬት QR ይበጽሖም',
  },
  step4: {
    am: '4. በር ላይ QR ኮዱን ስካን ያድርጉ',
    en: '4. Scan the QR at the door',
    om: '4. Balbala irratti QR iskaan godhi',
    ti: '4. ኣብ ኣፍ ደገ QR ስካን ግበሩ',
  },
  receipts: { am: '{n} ደረሰኝ', en: '{n} receipt{s}', om: 'Nagahee {n}', ti: '{n} ቅብሊት' },
  came: shared.cameIn,
  closed: formWords.closed,
  cancelled: saleWords.off,
  soldOut: saleWords.noneLeft,
  past: formWords.past,
  draft: formWords.draft,
});
