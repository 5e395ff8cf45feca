/*
 * Tests how extractProspect turns free text in several languages into the fields of a prospect.
 * The helper read fixes the present moment and the member's name, so that weekdays and words such
 * as tomorrow have one right answer. The first table checks single fields; the tests after it
 * check how many people a text holds, where the first one ends, and what goes into the notes. An
 * expected field that is undefined is part of the test: nothing may be guessed there.
 */
import { expect, test } from 'vitest';
import { extractProspect } from './extract';

// Thursday, noon in Addis Ababa.
const now = new Date('2026-03-05T09:00:00Z');
/**
 * The name is the member's own, who may be greeted in a text or write in a copied chat. It must
 * not come out as the prospect: the chat between ዮናስ and ዳዊት አለሙ has to give ዮናስ.
 */
const read = (text: string) => extractProspect(text, now, 'ዳዊት አለሙ');

// Each row is a text and the fields it must give; other fields are not checked. Hours told in
// Amharic or Oromo count from six in the morning, so አርብ 3 ሰዓት is Friday 09:00, while "Friday 3
// pm" is 15:00. In a copied chat, days count from the message: "tomorrow" in one of 4 March is the
// 5th, although now is the 5th already. A day without an hour gets 10:00, as the row with Monday
// shows.
test.each<[string, Record<string, unknown>]>([
  [
    'Abebe Kebede 0911223344 teacher, Adama, Friday 3 pm',
    {
      full_name: 'Abebe Kebede',
      phone: '+251911223344',
      profession: 'teacher',
      city: 'Adama',
      gender: 'M',
      appointment: '2026-03-06 15:00',
    },
  ],
  [
    'ሰላማዊት ተስፋዬ 0911 22 33 44፣ ነርስ፣ ሐዋሳ፣ አርብ 3 ሰዓት',
    {
      full_name: 'ሰላማዊት ተስፋዬ',
      phone: '+251911223344',
      profession: 'ነርስ',
      city: 'ሐዋሳ',
      gender: 'F',
      appointment: '2026-03-06 09:00',
    },
  ],
  // A first name that is in no list, before a father's that is
  ['Wubalem Tesfaye 0911223344, his wife is a nurse', { full_name: 'Wubalem Tesfaye', gender: undefined }],
  ['ትናንት ገበያ ውስጥ ያየሁት ልጅ ውባለም ተስፋዬ 0911223344', { full_name: 'ውባለም ተስፋዬ', gender: undefined }],
  ['Kalkidan Tesfaye Bekele 0911223344', { full_name: 'Kalkidan Tesfaye Bekele', gender: 'F' }],
  // Selam is a name, too.
  ['Selam Tesfaye 0911 22 33 44, nurse, Hawassa, Friday 3 pm', { full_name: 'Selam Tesfaye', profession: 'nurse' }],
  ['ሰላም ተስፋዬ፣ 0911223344', { full_name: 'ሰላም ተስፋዬ' }],
  // Greetings, titles and relatives are neither a name nor a note.
  [
    'ሰላም! አቶ ናትናኤል 0911223344 መምህር፣ ባህር ዳር',
    { full_name: 'ናትናኤል', phone: '+251911223344', profession: 'መምህር', city: 'ባህር ዳር', notes: undefined },
  ],
  ['የእህቴ ልጅ ናትናኤል ይባላል፣ 0911223344', { full_name: 'ናትናኤል', phone: '+251911223344', gender: 'M' }],
  // A name ends at the number, and where the place or the trade begins.
  ['ወ/ሮ አልማዝ ገ/ማርያም 0911-22 33 44 ቡና ነጋዴ ናት', { full_name: 'አልማዝ ገ/ማርያም', gender: 'F' }],
  ['0912345678 ቃልኪዳን ተስፋዬ መርካቶ', { full_name: 'ቃልኪዳን ተስፋዬ', notes: '0912345678 ቃልኪዳን ተስፋዬ መርካቶ' }],
  ['fikirte hair salon 0933445566 piassa', { full_name: 'Fikirte' }],
  ['አበበ የሚባል ጓደኛዬ አለ፣ ስልኩ 0913456789', { full_name: 'አበበ', gender: 'M' }],
  ['abebe kebede 0911223344', { full_name: 'Abebe Kebede', phone: '+251911223344' }],
  ['+251 91 122 3344 Tolera Mosisa', { full_name: 'Tolera Mosisa', phone: '+251911223344' }],
  [
    'ሰላም ዳዊት፣ ትናንት በሰርግ ላይ ያገኘሁት ሄኖክ በቀለ ይባላል። ስልኩ 0912345678 ነው። ነገ ከጠዋቱ 4 ሰዓት ደውልለት።',
    { full_name: 'ሄኖክ በቀለ', phone: '+251912345678', gender: 'M', appointment: '2026-03-06 10:00' },
  ],
  [
    'Hello, my name is Hanna Girma and I am interested. Call me on Saturday morning, 0922 33 44 55',
    { full_name: 'Hanna Girma', phone: '+251922334455', gender: 'F', appointment: '2026-03-07 09:00' },
  ],
  ['ስሜ ትርሓስ ኪዳነ ይባላል 0933445566', { full_name: 'ትርሓስ ኪዳነ', gender: 'F' }],
  [
    "Maqaan koo Hawi Tolosa, lakk. 0944556677, boru ganama sa'aatii 3",
    { full_name: 'Hawi Tolosa', appointment: '2026-03-06 09:00' },
  ],
  ['ወ/ሮ አልማዝ ወርቁ — 0955667788 — ነጋዴ', { full_name: 'አልማዝ ወርቁ', gender: 'F', profession: 'ነጋዴ' }],
  [
    'Dr. Zelalem Beyan, pharmacist\nTel: 0911 00 11 22\nzelalem.b@example.org',
    { full_name: 'Zelalem Beyan', email: 'zelalem.b@example.org' },
  ],
  [
    'Name: Kidist Alemayehu\nPhone: +251-977-889900\nAge: 29\nCity: Bishoftu\nDream: her own salon, and a house\nNotes: prefers Telegram',
    {
      full_name: 'Kidist Alemayehu',
      phone: '+251977889900',
      age: 29,
      city: 'Bishoftu',
      dream: 'her own salon, and a house',
      notes: 'prefers Telegram',
    },
  ],
  ['ስም፦ ሚኪያስ አሰፋ፣ ስልክ፦ 0911223344፣ ዕድሜ፦ 31፣ ከተማ፦ ደሴ', { full_name: 'ሚኪያስ አሰፋ', age: 31, city: 'ደሴ' }],
  // Copied chats
  [
    '[04/03/2026, 18:40] Ayantu Fikadu: Hi! Can we talk tomorrow at 5 pm? My number is 0966778899',
    { full_name: 'Ayantu Fikadu', phone: '+251966778899', appointment: '2026-03-05 17:00' },
  ],
  [
    '[10:15, 3/4/2026] +251 91 234 5678: ሰላም ዮናስ ነኝ\n[10:17, 3/4/2026] ዳዊት አለሙ: እሺ ቅዳሜ 4 ሰዓት እንገናኝ',
    { full_name: 'ዮናስ', phone: '+251912345678', appointment: '2026-03-07 10:00' },
  ],
  [
    "Boru Jirata, [05.03.2026 09:12]\nAkkam! Jimaata waaree booda sa'aatii 9 nan danda'a. 0917 11 22 33, @boru_j",
    { full_name: 'Boru Jirata', phone: '+251917112233', social_media: '@boru_j', appointment: '2026-03-06 15:00' },
  ],
  [
    'Forwarded from Meti Dinka\n0918 22 33 44 please call on Monday',
    { full_name: 'Meti Dinka', appointment: '2026-03-09 10:00' },
  ],
  [
    'BEGIN:VCARD\nVERSION:3.0\nN:Assefa;Mikias;;;\nFN:Mikias Assefa\nTEL;TYPE=CELL:+251 911 22 33 44\nEND:VCARD',
    { full_name: 'Mikias Assefa', phone: '+251911223344' },
  ],
  // Others are told of, too: a name is the prospect's own, or left to the member.
  ['Chala Megersa 0911777001, introduced by Abebe Kebede', { full_name: 'Chala Megersa', gender: undefined }],
  ['Introduced by Abebe Kebede: Wubalem Nigatu 0911777001', { full_name: 'Wubalem Nigatu' }],
  ['introduced by Abebe Kebede, 0911777001', { full_name: undefined }],
  ["Wubit (Abebe's wife) 0911777001", { full_name: 'Wubit', gender: undefined }],
  ['የአበበ ሚስት 0911777001', { full_name: undefined, notes: 'የአበበ ሚስት 0911777001' }],
  ['ውቢት ንጋቱ (ጎረቤት) 0911777001', { full_name: 'ውቢት ንጋቱ' }],
  ['my friend from church 0911777001', { full_name: undefined }],
  ['Wubalem, Sara gave me the number, 0911777001', { full_name: 'Wubalem' }],
  ['አቶ ግርማ ያስተዋወቀኝ ውባለም 0911777001', { full_name: 'ውባለም' }],
  ['ከአበበ የተሰጠኝ ጫላ 0911777001', { full_name: 'ጫላ' }],
  ['ብርሃኑ ከመርካቶ 0911777001', { full_name: 'ብርሃኑ' }],
  // A name, though it means tomorrow
  ['Boru Tolosa 0911777001', { full_name: 'Boru Tolosa', appointment: undefined }],
  [
    'Wubalem Nigatu\nSales Manager\nSunrise Trading PLC\nTel: 0911777001\nBole Road, Addis Ababa, Ethiopia',
    { full_name: 'Wubalem Nigatu', profession: 'Sales Manager', city: 'Addis Ababa' },
  ],
  [
    'Name : Wubalem Nigatu Tel : 0911777001 City : Adama',
    { full_name: 'Wubalem Nigatu', phone: '+251911777001', city: 'Adama' },
  ],
  ['Wubalem 00971 50 123 4567, Dubai', { full_name: 'Wubalem', phone: '+971501234567' }],
  ['Hawi Tolosaa 0911 22 33 44, narsii, Adaamaa', { city: 'Adaamaa', notes: undefined }],
  // Little to go by
  ['0911223344', { phone: '+251911223344', full_name: undefined }],
  ['ኃይለ ማርያም ገብረ ሥላሴ 0911223344', { full_name: 'ኃይለ ማርያም ገብረ ሥላሴ' }],
  ['call me later', { phone: undefined, full_name: undefined, appointment: undefined }],
])('%s', (text, expected) => {
  // toMatchObject fails on a key that is missing, even where undefined is expected. Each expected
  // key is therefore set to undefined first, and the data found is laid over it.
  expect({
    ...Object.fromEntries(Object.keys(expected).map((key) => [key, undefined])),
    ...read(text).data,
  }).toMatchObject(expected);
});

// The count must follow people and not numbers, as one person may have a mobile, an office and a
// fax number.
test('takes the first of several people and counts them; two numbers of one person are one', () => {
  const list = read('1. Abebe Kebede 0911223344 Adama\n2. ሃና ግርማ 0922334455 ጅማ\n3. Boru 0933445566');
  // The city must be the first person's own: ጅማ stands in the second line and may not get in.
  expect(list).toMatchObject({ people: 3, data: { full_name: 'Abebe Kebede', phone: '+251911223344', city: 'Adama' } });
  // A second number after a slash, with no new name before it, belongs to the same person.
  expect(read('Sara Bekele 0911223344 / 0922334455')).toMatchObject({ people: 1, data: { full_name: 'Sara Bekele' } });
  // One number in its local and its international form.
  expect(read('Sara 0911223344, +251911223344').people).toBe(1);
  // A business card with three numbers under one name. The mobile number becomes the phone.
  const card = read(
    'Abebe Kebede\nSales Manager\nMobile: 0911223344\nOffice: +251 11 551 2345\nBole Road, Addis Ababa\nFax 011 551 2346',
  );
  expect(card).toMatchObject({ people: 1, data: { full_name: 'Abebe Kebede', phone: '+251911223344' } });
  // The office number is not lost: it stays in the notes together with its label.
  expect(card.data.notes).toContain('Office: +251 11 551 2345');
  // The mobile number wins although the landline comes first in the text.
  expect(read('Ato Girma Wolde, Tel: 0115512233, Mob: 0911000111').data).toMatchObject({ phone: '+251911000111' });
  // Two mobile numbers, but the second is labelled as the office, so it does not begin another
  // person.
  expect(read('አበበ ከበደ፣ ሞባይል 0911223344፣ ቢሮ 0922334455').people).toBe(1);
  // The counterpart to the cases above: a new name before the second number makes a second person,
  // even if that number is a landline.
  expect(read('Abebe 0911223344, Hanna Girma 0115512345').people).toBe(2);
});

// The columns are the text, the first person's name and the text left for the people after. The
// name may stand before or after its number, so the row that begins with a number and a comma is
// the hard one: Hana Girma stands right before the second number and belongs to that, and the
// first stays without a name.
test.each<[string, string | undefined, string]>([
  ['Chala Megersa 0911777001, Hana Girma 0922777002', 'Chala Megersa', 'Hana Girma 0922777002'],
  ['Chala Megersa\n0911777001\nHana Girma\n0922777002', 'Chala Megersa', 'Hana Girma\n0922777002'],
  ['ጫላ መገርሳ 0911777001 ሃና ግርማ 0922777002 ቦሩ 0933777003', 'ጫላ መገርሳ', 'ሃና ግርማ 0922777002 ቦሩ 0933777003'],
  ['0911777001 Chala Megersa, 0922777002 Hana Girma', 'Chala Megersa', '0922777002 Hana Girma'],
  ['0911777001, Hana Girma 0922777002', undefined, 'Hana Girma 0922777002'],
  ['1. Chala - 0911777001 - Adama\n2. Hana Girma - 0922777002', 'Chala', '2. Hana Girma - 0922777002'],
  ['ጫላ 0911777001\nየሃና ባል 0922777002', 'ጫላ', 'የሃና ባል 0922777002'],
  ['Name: Chala\nPhone: 0911777001\n\nName: Hana\nPhone: 0922777002', 'Chala', 'Name: Hana\nPhone: 0922777002'],
])('nobody gets another one’s name or number: %s', (text, full_name, rest) => {
  const first = read(text);
  // The remainder is compared exactly: the comma or line break between two people is gone, but the
  // "2. " of a numbered list stays.
  expect([first.data.phone, first.data.full_name, first.rest]).toEqual(['+251911777001', full_name, rest]);
  // Reading the remainder again must find the next person, so a whole list can be worked through
  // by repeating this.
  expect(read(rest).data.phone).toBe('+251922777002');
});

test('keeps what it could not place as a note', () => {
  // Name, number and appointment have fields of their own; the sentence about his wife fits none
  // of them.
  const { notes } = read('ሄኖክ በቀለ 0911223344 አርብ 3 ሰዓት። ሚስቱም መስማት ትፈልጋለች').data;
  expect(notes).toContain('ሚስቱም መስማት ትፈልጋለች');
  // The number must not be repeated here, unlike in the rows above that expect the whole text as
  // the note.
  expect(notes).not.toContain('0911');
  // 12/5 can be the 12th of May or the 5th of December. The date has to stay in the notes together
  // with its hour, where the member can still read it.
  expect(read('ሳራ 0911223344 12/5 ከቀኑ 9 ሰዓት').data).toMatchObject({
    full_name: 'ሳራ',
    notes: expect.stringContaining('12/5 ከቀኑ 9 ሰዓት'),
  });
});
