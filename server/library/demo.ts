/*
 * Fills the video academy and the information page with sample rows in four languages. The data
 * stands in two lists, and one demoData callback writes them: first the folders with their names,
 * videos and video texts, then the information items with their texts. Each parent row is inserted
 * before its texts, because they carry the id that the insert returns. The order of folders, and
 * of videos in a folder, is stored as `place`, so moving an entry in the list changes its stored
 * position.
 */
import * as shared from '../../common/sharedWords';
import type { Language } from '../../common/words';
import { demoData } from '../core/demo';
import { putUpload } from '../core/files';
import { sql } from '../core/sql';

interface DemoVideo {
  /**
   * Gives a path below the server folder, as "academy/media/home-am.mp4" for am. It is a function
   * so that a video can have one recording for each language or the same one for all.
   */
  file: (language: Language) => string;
  /**
   * One text for the whole video, copied into the row of each language.
   */
  duration: string;
  /**
   * A full Record: a video that lacks one of the languages does not compile, so no language is
   * left without a title.
   */
  texts: Record<Language, { title: string; category: string }>;
}

const folders: { icon: string; color: string; names: Record<Language, string>; videos: DemoVideo[] }[] = [
  {
    icon: '📱',
    color: '#10B981',
    names: { am: 'አፑን ይወቁ', en: 'Know the app', om: 'Appicha beeki', ti: 'ነቲ ኣፕ ፍለጥዎ' },
    videos: [
      {
        file: (language) => `academy/media/home-${language}.mp4`,
        duration: '0:15',
        texts: {
          am: { title: 'መነሻ ገጹና ሜኑው', category: 'መጀመሪያ' },
          en: { title: 'The home and the menu', category: 'First of all' },
          om: { title: 'Fuula duraa fi menuu', category: 'Jalqaba' },
          ti: { title: 'መበገሲ ገጽን ሜኑን', category: 'መጀመርታ' },
        },
      },
      {
        file: (language) => `academy/media/prospect-${language}.mp4`,
        duration: '0:20',
        texts: {
          am: { title: 'አዲስ ፕሮስፔክት መመዝገብ', category: 'ፕሮስፔክቶች' },
          en: { title: 'Adding a prospect', category: 'Prospects' },
          om: { title: 'Prospect haaraa galmeessuu', category: 'Prospectoota' },
          ti: { title: 'ሓድሽ ፕሮስፔክት ምምዝጋብ', category: 'ፕሮስፔክታት' },
        },
      },
      {
        file: (language) => `academy/media/report-${language}.mp4`,
        duration: '0:19',
        texts: {
          am: { title: 'የዕለት ሪፖርት መላክ', category: 'ሪፖርት' },
          en: { title: 'Sending the daily report', category: 'Report' },
          om: { title: 'Gabaasa guyyaa erguu', category: 'Gabaasa' },
          ti: { title: 'ዕለታዊ ሪፖርት ምስዳድ', category: 'ሪፖርት' },
        },
      },
    ],
  },
  {
    icon: '🏆',
    color: '#F97316',
    names: shared.events,
    videos: [
      {
        // The language is ignored here, so the four text rows are all made from the same recording
        // and differ only in their words.
        file: () => 'library/documents/media/leaders-day.mp4',
        duration: '0:14',
        texts: {
          am: { title: 'የአመራር ቀን', category: 'ዝግጅት' },
          en: { title: "Leaders' day", category: 'Event' },
          om: { title: 'Guyyaa hoggantootaa', category: 'Sagantaa' },
          ti: { title: 'መዓልቲ መራሕቲ', category: 'መደብ' },
        },
      },
    ],
  },
];

interface DemoItem {
  /**
   * Stored as it stands. The optional fields below go in as empty text where an item leaves them
   * out.
   */
  kind: 'branch' | 'support' | 'link';
  /** Whose team it is for, where it is not for everybody. */
  by?: string;
  phone?: string;
  email?: string;
  url?: string;
  map_url?: string;
  /**
   * Partial, unlike the texts of a video: an item may be written in some languages only, and then
   * has rows for just those. Hours may be missing from the tuple, as they are for the link.
   */
  texts: Partial<Record<Language, [title: string, subtitle: string, hours?: string]>>;
}

/**
 * The place is encoded because it holds spaces and commas: "Bole Medhanealem, Addis Ababa" becomes
 * "Bole%20Medhanealem%2C%20Addis%20Ababa", which stays one query value.
 */
const mapOf = (place: string) => `https://www.openstreetmap.org/search?query=${encodeURIComponent(place)}`;

const items: DemoItem[] = [
  {
    kind: 'branch',
    phone: '+251 11 000 0100',
    email: 'addis@example.org',
    map_url: mapOf('Bole Medhanealem, Addis Ababa'),
    texts: {
      am: ['ዋና መስሪያ ቤት፣ አዲስ አበባ', 'ቦሌ፣ መድኃኔዓለም አጠገብ፣ 4ኛ ፎቅ', 'ሰኞ–ቅዳሜ፣ ከጠዋቱ 2:30 እስከ ከቀኑ 11:30'],
      en: [
        'Head office, Addis Ababa',
        'Bole, next to Medhanealem, 4th floor',
        'Monday to Saturday, 8:30 AM to 5:30 PM',
      ],
      om: [
        'Waajjira ijoo, Finfinnee',
        'Boolee, Madaaniyaalam cinatti, darbii 4ffaa',
        'Wiixata–Sanbata, ganama 2:30 hanga galgala 11:30',
      ],
      ti: ['ቀንዲ ቤት ጽሕፈት፣ ኣዲስ ኣበባ', 'ቦሌ፣ ጥቓ መድኃኔዓለም፣ 4ይ ደብሪ', 'ሰኑይ–ቀዳም፣ ካብ ንግሆ 2:30 ክሳብ ድሕሪ ቀትሪ 11:30'],
    },
  },
  {
    kind: 'branch',
    phone: '+251 22 000 0100',
    map_url: mapOf('Adama'),
    texts: {
      am: ['አዳማ ቅርንጫፍ', 'ፖስታ ቤት አጠገብ', 'ሰኞ–ዓርብ፣ ከጠዋቱ 3:00 እስከ ከቀኑ 11:00'],
      en: ['Adama branch', 'Next to the post office', 'Monday to Friday, 9:00 AM to 5:00 PM'],
      om: ['Damee Adaamaa', 'Mana poostaa cinatti', 'Wiixata–Jimaata, ganama 3:00 hanga galgala 11:00'],
      ti: ['ጨንፈር ኣዳማ', 'ጥቓ ቤት ፖስታ', 'ሰኑይ–ዓርቢ፣ ካብ ንግሆ 3:00 ክሳብ ድሕሪ ቀትሪ 11:00'],
    },
  },
  {
    kind: 'branch',
    phone: '+251 34 000 0100',
    map_url: mapOf('Mekelle'),
    texts: {
      am: ['መቀሌ ቅርንጫፍ', 'ሮማናት አደባባይ', 'ሰኞ–ዓርብ፣ ከጠዋቱ 3:00 እስከ ከቀኑ 11:00'],
      en: ['Mekelle branch', 'Romanat square', 'Monday to Friday, 9:00 AM to 5:00 PM'],
      om: ['Damee Maqalee', 'Addababayii Roomaanaat', 'Wiixata–Jimaata, ganama 3:00 hanga galgala 11:00'],
      ti: ['ጨንፈር መቐለ', 'ኣደባባይ ሮማናት', 'ሰኑይ–ዓርቢ፣ ካብ ንግሆ 3:00 ክሳብ ድሕሪ ቀትሪ 11:00'],
    },
  },
  {
    kind: 'support',
    phone: '+251 11 000 0199',
    email: 'help@example.org',
    texts: {
      am: ['የአባላት እርዳታ', 'ስለ አካውንት፣ ስለ ትዕዛዝና ስለ ክፍያ', 'በየቀኑ፣ ከጠዋቱ 2:00 እስከ ከምሽቱ 2:00'],
      en: ['Member support', 'About accounts, orders and payments', 'Every day, 8:00 AM to 8:00 PM'],
      om: [
        'Deeggarsa miseensotaa',
        "Waa'ee herregaa, ajajaa fi kaffaltii",
        'Guyyaa guyyaan, ganama 2:00 hanga galgala 2:00',
      ],
      ti: ['ደገፍ ኣባላት', 'ብዛዕባ ኣካውንት፣ ትእዛዝን ክፍሊትን', 'መዓልታዊ፣ ካብ ንግሆ 2:00 ክሳብ ምሸት 2:00'],
    },
  },
  {
    kind: 'link',
    url: 'https://example.org',
    texts: {
      am: ['የድርጅቱ ዌብሳይት', 'ምርቶች፣ ዋጋ እና ዜና'],
      en: ['The organisation’s website', 'Products, prices and news'],
      om: ['Marsariitii dhaabbatichaa', 'Oomishoota, gatii fi oduu'],
      ti: ['ወብሳይት ናይቲ ትካል', 'ፍርያት፣ ዋጋን ዜናን'],
    },
  },
  {
    kind: 'support',
    by: 'leader',
    phone: '+251911000042',
    texts: { am: ['የቡድናችን የስልጠና አስተባባሪ', 'ለአዲስ አባላት ጥያቄ', 'ከምሽቱ 12:00 በኋላ'] },
  },
];

demoData(31, async (db) => {
  // entries() counts from 0, so the first folder has place 0 and the second place 1.
  for (const [place, { icon, color, names, videos }] of folders.entries()) {
    const folder = await db.row(sql`
      insert into video_folders (place, icon, color) values (${place}, ${icon}, ${color}) returning id`);
    // The insert names no columns, so its values must keep the order of the table's own: folder,
    // language, name. The inserts for video texts and item texts depend on column order in the
    // same way.
    for (const [language, name] of Object.entries(names))
      await db.rows(sql`insert into video_folder_texts values (${folder?.id}, ${language}, ${name})`);
    // This `place` hides that of the folder and starts again from 0 in each one.
    for (const [place, { file, duration, texts }] of videos.entries()) {
      const video = await db.row(sql`
        insert into videos (folder_id, place) values (${folder?.id}, ${place}) returning id`);
      for (const [language, { title, category }] of Object.entries(texts)) {
        // Object.entries types its keys as plain strings, hence the cast; the keys come from a
        // Record over Language.
        const from = file(language as Language);
        // The slashes become hyphens to make one flat name: "academy/media/home-am.mp4" is put as
        // "academy-media-home-am.mp4" and read from "server/academy/media/home-am.mp4".
        const url = await putUpload(from.replaceAll('/', '-'), `server/${from}`);
        await db.rows(sql`
          insert into video_texts values (${video?.id}, ${language}, ${title}, ${category}, ${duration}, ${url})`);
      }
    }
  }
  for (const { kind, by = '', phone = '', email = '', url = '', map_url = '', texts } of items) {
    // The owner is looked up inside the insert. A subquery that finds no member gives null, so an
    // item meant for everybody is stored without an owner and needs no separate statement.
    const item = await db.row(sql`
      insert into info_items (kind, owner_id, phone, email, url, map_url)
      values (${kind}, (select id from members where handle = ${by}), ${phone}, ${email}, ${url}, ${map_url}) returning id`);
    // One row for each language the item has: four for the head office, one for the last item,
    // which has Amharic only.
    for (const [language, [title, subtitle, hours = '']] of Object.entries(texts))
      await db.rows(sql`
        insert into info_item_texts values (${item?.id}, ${language}, ${title}, ${subtitle}, ${hours})`);
  }
});
