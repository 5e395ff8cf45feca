/*
 * Describes the admin tables behind the presentation: its steps, the offers, and the branches and
 * accounts for orders. Steps without an owner_id are the organisation's, the others belong to one
 * leader's team. A leader starts with none and gets copies through takeOver, either by the action
 * in team_presentation or by adding a first step of their own. From then on the copies are
 * separate rows, so later changes to the organisation's steps do not reach them.
 */
import { isLeader } from '../../../common/leaders';
import { roleWords } from '../../../common/roles';
import * as shared from '../../../common/sharedWords';
import { say } from '../../../common/words';
import { adminTable } from '../../admin/tables';
import { words as common } from '../../admin/words';
import { wrongField } from '../../core/fields';
import type { Call } from '../../core/http';
import { namedFiles } from '../../core/namedFiles';
import { sql } from '../../core/sql';
import { firstOf } from '../../core/texts';
import { isGiven } from './place';

/**
 * The common words come first, so an entry here with the same key would replace the common one.
 * The title, name, description, video and duration used below are not defined here and come from
 * there.
 */
const words = {
  ...common,
  steps: { am: 'የገለፃ ደረጃዎች', en: 'Presentation steps', om: 'Tarkaanfiiwwan dhiyeessaa', ti: 'ደረጃታት መግለጺ' },
  ofTeam: { am: 'የቡድኑ ገለፃ', en: "The team's presentation", om: 'Dhiyeessa garee', ti: 'መግለጺ ጉጅለ' },
  readyMade: {
    am: 'ቡድንዎ የድርጅቱን ገለፃ ያሳያል።',
    en: "Your team shows the organisation's presentation.",
    om: 'Gareen kee dhiyeessa dhaabbatichaa agarsiisa.',
    ti: 'ጉጅለኹም ነቲ መግለጺ እቲ ትካል የርኢ።',
  },
  own: {
    am: 'ቡድንዎ የራስዎን ገለፃ ያሳያል። ሁሉንም ደረጃዎች ካጠፉ የድርጅቱ ይመለሳል።',
    en: "Your team shows your own presentation. Remove all its steps, and the organisation's is back.",
    om: "Gareen kee dhiyeessa kee agarsiisa. Tarkaanfiiwwan hunda yoo haqxe, kan dhaabbatichaa ni deebi'a.",
    ti: 'ጉጅለኹም ናትኩም መግለጺ የርኢ። ኩሎም ደረጃታት እንተ ደምሲስኩም ናይቲ ትካል ይምለስ።',
  },
  takeOver: {
    am: 'ለቡድኔ አስተካክል',
    en: 'Change it for my team',
    om: 'Garee kootiif sirreessi',
    ti: 'ንጉጅለይ ኣዐሪ',
  },
  content: { am: 'ጽሑፍ', en: 'Text', om: 'Barreeffama', ti: 'ጽሑፍ' },
  forWhom: {
    am: 'ይህን ለመረጡ ብቻ (ባዶ፦ ለሁሉም)',
    en: 'Only for those who chose (empty: for all)',
    om: 'Warra kana filatan qofaaf (duwwaa: hundaaf)',
    ti: 'ነዚ ንዝመረጹ ጥራይ (ባዶ፦ ንኹሎም)',
  },
  personal: shared.signedGrowth,
  business: shared.signedBusiness,
  forAll: {
    am: 'የዋናው ገለፃ ፈቃድ ለሌላቸው ቡድኖችም',
    en: 'Also for teams without access to the main presentation',
    om: 'Gareewwan hayyama dhiyeessa ijoo hin qabneefis',
    ti: 'ነተን ፍቓድ ቀንዲ መግለጺ ዘይብለን ጉጅለታት እውን',
  },
  offers: {
    am: 'ስልጠናዎችና ፓኬጆች',
    en: 'Trainings and packages',
    om: 'Leenjiiwwan fi paakeejota',
    ti: 'ስልጠናታትን ፓኬጃትን',
  },
  kind: shared.type,
  training: shared.signedTraining,
  package: shared.signedPackage,
  price: { am: 'ዋጋ (ብር)', en: 'Price (birr)', om: 'Gatii (qarshii)', ti: 'ዋጋ (ብር)' },
  onSale: shared.onSale,
  chosen: {
    am: 'ጎብኚዎች ይህን ስለመረጡ አይጠፋም። «ሽያጭ ላይ ነው» የሚለውን ምልክት ያንሱ፤ ከዚያ በኋላ ለማንም አይቀርብም።',
    en: 'Visitors have chosen this, so it cannot be deleted. Untick “On sale”, and it is no longer offered to anybody.',
    om: 'Daawwattoonni kana waan filataniif hin haqamu. Mallattoo “Gurgurtaa irra jira” irraa kaasi; sana booda eenyuufuu hin dhiyaatu.',
    ti: 'በጻሕቲ ነዚ ስለ ዝመረጽዎ ኣይድምሰስን። ነቲ «ኣብ መሸጣ ኣሎ» ዝብል ምልክት ኣልዕሉ፤ ካብኡ ንድሕሪት ንማንም ኣይቀርብን።',
  },
  branches: {
    am: 'ትዕዛዝ የሚላክላቸው ቅርንጫፎች',
    en: 'Branches that orders go to',
    om: 'Dameewwan ajajni itti ergamu',
    ti: 'ትእዛዝ ዝስደደሎም ጨናፍር',
  },
  telegram: {
    am: 'Telegram መለያ (ያለ @)',
    en: 'Telegram handle (without @)',
    om: 'Maqaa Telegram (@ malee)',
    ti: 'መለለዪ Telegram (ብዘይ @)',
  },
  accounts: {
    am: 'ገዢዎች የሚከፍሉባቸው አካውንቶች',
    en: 'Accounts that buyers pay to',
    om: 'Herregoota bitataan itti kaffalu',
    ti: 'ገዛእቲ ዝኸፍሉሎም ኣካውንታት',
  },
  bank: { am: 'ባንክ ወይም አገልግሎት', en: 'Bank or service', om: 'Baankii yookaan tajaajila', ti: 'ባንክ ወይ ኣገልግሎት' },
  number: { am: 'የአካውንት ቁጥር', en: 'Account number', om: 'Lakkoofsa herregaa', ti: 'ቁጽሪ ኣካውንት' },
  holder: shared.accountHolder,
};
/**
 * Says in words what the pattern in the check of order_branches demands. The two have to change
 * together.
 */
const wrongTelegram = {
  am: 'የTelegram መለያ ከ5 እስከ 32 የላቲን ፊደላት፣ ቁጥሮችና _ አለው።',
  en: 'A Telegram handle has 5 to 32 Latin letters, digits and _.',
  om: 'Maqaan Telegram qubee Laatinii, lakkoofsa fi _ 5 hanga 32 qaba.',
  ti: 'መለለዪ Telegram ካብ 5 ክሳብ 32 ላቲን ፊደላት፣ ቁጽርታትን _ን ኣለዎ።',
};

/** Steps that show the same film share its file. */
const films = namedFiles('presentation_files', sql`select film from presentation_step_texts`);

/** Puts the organisation's steps into a leader's hands: from then on their team's pages show these. */
async function takeOver({ db, me }: Call): Promise<void> {
  // The leader is joined in as `m` for the sake of isGiven, so that only steps meant for this
  // leader are copied. If there are none, nothing is written and the team has no steps of its own.
  const steps = await db.rows(sql`
    select s.id from presentation_steps s join members m on m.id = ${me.id}
    where s.owner_id is null and ${isGiven} order by s.place, s.id`);
  // One statement copies a step and its texts in all languages, as the texts need the new id.
  // Going one by one in the sorted order lets the new ids rise in that order too: if steps 7 and 9
  // both have place 2, their copies still follow each other correctly where the list sorts by
  // place and id. The film column is copied as it is, so both steps point to one file.
  for (const { id } of steps)
    await db.rows(sql`
      with own as (
        insert into presentation_steps (place, path, owner_id)
        select place, path, ${me.id}::int from presentation_steps where id = ${id} returning id)
      insert into presentation_step_texts (step_id, language, title, content, film, duration)
      select own.id, language, title, content, film, duration from own, presentation_step_texts where step_id = ${id}`);
}

adminTable('team_presentation', {
  title: words.ofTeam,
  // Narrower than the isLeader check of the steps below: only the role 'leader' itself has a team
  // presentation to take over.
  may: ({ role }) => role === 'leader',
  // Gives exactly one row, the leader's own. With 0 steps it shows the ready-made text and is_own
  // is false, so the action applies; with 3 steps it shows the other text and the action does not.
  // Removing the last step leads back to the first case.
  rows: (language, me) => sql`
    select m.id, own.steps > 0 as is_own, own.steps,
      case when own.steps > 0 then ${say(words.own, language)} else ${say(words.readyMade, language)} end as shown
    from members m, lateral (select count(*)::int as steps from presentation_steps where owner_id = m.id) own
    where m.id = ${me.id}`,
  columns: { shown: '' },
  actions: { take_over: { label: words.takeOver, of: ({ is_own }) => !is_own, run: takeOver } },
});

// A step has one row here and one for each language in presentation_step_texts, so the title,
// content, film and duration may differ between languages, while path and is_for_all hold for the
// whole step.
adminTable('presentation_steps', {
  title: words.steps,
  may: isLeader,
  owner: 'owner_id',
  keep: ({ db, me }, upload) => films.keep(db, me.id, upload),
  fields: {
    path: { label: words.forWhom, type: 'choice', choices: { personal: words.personal, business: words.business } },
    is_for_all: { label: words.forAll, type: 'flag', initial: true },
    title: { label: words.title, type: 'text', required: true, eachLanguage: true },
    content: { label: words.content, type: 'long', longest: 5000, eachLanguage: true },
    film: { label: words.video, type: 'file', kinds: ['video'], megabytes: 1024, orLink: true, eachLanguage: true },
    duration: { label: words.duration, type: 'text', longest: 20, eachLanguage: true },
  },
  texts: { table: 'presentation_step_texts', of: 'step_id' },
  columns: { title: true, path: true, films: words.video, leader: roleWords.leader },
  // A super_admin sees the steps of everybody, others just their own. The organisation's come
  // first, since false sorts before true, and then each leader's together. The leader column stays
  // empty for the organisation's steps and for one's own. `films` lists the languages that have a
  // film, such as "am · en". The inner select aggregates without grouping and so always gives a
  // row, which keeps a step without texts in the list.
  rows: (language, me) => sql`
    select s.*, words.*, (select full_name from members where id = s.owner_id and id <> ${me.id}) as leader from presentation_steps s, lateral (
      select ${firstOf(sql`t.title`, language)} as title,
        string_agg(t.language, ' · ' order by t.language) filter (where t.film <> '') as films
      from presentation_step_texts t where t.step_id = s.id) words
    where ${me.role === 'super_admin'} or s.owner_id = ${me.id}
    order by s.owner_id is not null, s.owner_id, s.place, s.id`,
  ordered: 'owner_id',
  // A leader's first step comes after those that the team has shown until now, and not in their place.
  check: async (call, id) => {
    const { db, me } = call;
    // An id means that an existing step is being changed, so there is nothing to take over.
    if (id || me.role !== 'leader') return;
    // With 6 steps given by the organisation, the first own step becomes the seventh. The next one
    // finds the copies and adds none.
    if (!(await db.row(sql`select from presentation_steps where owner_id = ${me.id} limit 1`))) await takeOver(call);
  },
});

// Offers that visitors have chosen stay, because those choices refer to them; `needed` holds the
// words for that case. Unticking on_sale is the way to withdraw such an offer.
adminTable('presentation_offers', {
  title: words.offers,
  fields: {
    kind: {
      label: words.kind,
      type: 'choice',
      choices: { training: words.training, package: words.package },
      required: true,
    },
    price: { label: words.price, type: 'sum', least: 1, required: true },
    on_sale: { label: words.onSale, type: 'flag', initial: true },
    title: { label: words.title, type: 'text', required: true, eachLanguage: true },
    description: { label: words.description, type: 'long', longest: 2000, eachLanguage: true },
  },
  texts: { table: 'presentation_offer_texts', of: 'offer_id' },
  columns: { title: true, kind: true, price: true, on_sale: true },
  // The title is picked from the offer's texts for the reader's language. As it is a subquery and
  // not a join, an offer without texts still appears, with an empty title.
  rows: (language) => sql`
    select o.*, (
      select ${firstOf(sql`t.title`, language)} from presentation_offer_texts t where t.offer_id = o.id) as title
    from presentation_offers o order by o.place, o.id`,
  ordered: true,
  needed: words.chosen,
});

adminTable('order_branches', {
  title: words.branches,
  fields: {
    telegram: { label: words.telegram, type: 'text', longest: 33, required: true },
    name: { label: words.name, type: 'text', longest: 100, required: true, eachLanguage: true },
  },
  texts: { table: 'order_branch_texts', of: 'branch_id' },
  columns: { name: true, telegram: true },
  // The name is found in the same way as the title of an offer, so each branch gives one row
  // however many languages it has.
  rows: (language) => sql`
    select b.*, (select ${firstOf(sql`t.name`, language)} from order_branch_texts t where t.branch_id = b.id) as name
    from order_branches b order by b.place, b.id`,
  ordered: true,
  check: async (_, __, values) => {
    values.telegram = values.telegram.replace(/^@/, '');
    if (!/^\w{5,32}$/.test(values.telegram)) throw wrongField('telegram', wrongTelegram);
  },
});

// No field here is written per language, so unlike the tables above this one needs neither a table
// of texts nor a query of its own for the rows.
adminTable('order_accounts', {
  title: words.accounts,
  fields: {
    name: { label: words.bank, type: 'text', longest: 100, required: true },
    number: { label: words.number, type: 'text', longest: 50, required: true },
    holder: { label: words.holder, type: 'text', longest: 100, required: true },
  },
  together: ['name', 'number', 'holder'],
  columns: { name: true, number: true, holder: true },
  ordered: true,
});
