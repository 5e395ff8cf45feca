import { isLeader } from '../../common/leaders';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { flagIn, linkIn, listIn, objectIn, oneOfIn, textIn } from '../core/fields';
import { uploadAs } from '../core/files';
import { type Call, get, post } from '../core/http';
import { sql } from '../core/sql';
import type { Takes } from '../core/uploads';
import { portfolioOf } from './portfolio';
import { changeMember, changePhoto } from './profile';
import { keepProfileFile, profileMediaIn } from './profileFiles';
import { testimonialsOf } from './testimonials';

/** What another feature has in the hub. Its own actions are calls like any other: `post('/v1/profile/hub.php?action=…')`. */
interface HubPart {
  /**
   * Joins the record that the hub shows; so do the keys under `insights` and `editable` there. `insights.pending` tells
   * how many wait for an answer.
   */
  read: (call: Call) => Promise<{ insights?: Row; editable?: Row; [key: string]: unknown }>;
  /** Keeps what a save has sent of it. Each section is saved by itself, so most of the fields may be missing. */
  save: (call: Call) => Promise<unknown>;
}
const parts: HubPart[] = [];
export const addToHub = (part: HubPart) => void parts.push(part);

/** What the member writes, and how long it may be. */
const texts = {
  profile_title: 200,
  tagline: 200,
  profession: 100,
  bio: 10_000,
  // Here a name or a number will do for an address.
  whatsapp: 200,
  telegram: 200,
  tiktok: 200,
  youtube: 200,
  facebook: 200,
  instagram: 200,
  linkedin: 200,
  lead_form_title: 200,
};
const flags = ['show_phone', 'profile_public', 'lead_form_enabled'] as const;

get('/v1/profile/hub.php?action=me', async (call) => {
  const { db, me, site } = call;
  const [member, insights, all_items, all_testimonials, ...others] = await Promise.all([
    db.row(sql`
      select m.full_name, m.phone, m.city, m.country, m.handle, m.profile_photo, to_jsonb(p) as page
      from members m left join public_profiles p on p.member_id = m.id where m.id = ${me.id}`),
    db.row(sql`
      select coalesce(sum(views) filter (where day > ${today} - 7), 0)::int as views_7d,
        coalesce(sum(leads), 0)::int as leads_30d,
        (select count(*)::int from testimonials where member_id = ${me.id} and status = 'pending') as testimonials_pending
      from profile_views where member_id = ${me.id} and day > ${today} - 30`),
    portfolioOf(db, me.id),
    testimonialsOf(db, me.id),
    ...parts.map((part) => part.read(call)),
  ]);
  const { full_name, phone, city, country, handle, profile_photo } = member ?? {};
  // Nobody has a page of their own before they save one.
  const page: Row = member?.page ?? { profile_public: true, lead_form_enabled: true };
  const textOf = (field: string) => [field, page[field] ?? ''];
  return {
    success: true,
    data: {
      ...Object.assign({}, ...others),
      full_name,
      title: page.profile_title ?? '',
      cover: page.cover ?? '',
      photo: profile_photo ?? '',
      public_url: `${site}/u/${handle ?? me.id}`,
      is_leader: isLeader(me),
      insights: Object.assign({}, insights, ...others.map((other) => other.insights)),
      all_items,
      all_testimonials,
      editable: {
        ...Object.assign({}, ...others.map((other) => other.editable)),
        ...Object.fromEntries([...Object.keys(texts), 'intro_video_url', 'voice_intro_url', 'website'].map(textOf)),
        ...Object.fromEntries(flags.map((flag) => [flag, page[flag] === true])),
        full_name,
        phone,
        city: city ?? '',
        country: country ?? '',
        handle: handle ?? '',
        profile_hidden: page.hidden_sections ?? [],
        profile_stats: { years: page.years ?? '', trainees: page.trainees ?? '' },
      },
    },
  };
});

/** Changes these columns of the member's page. */
async function changePage({ db, me }: Pick<Call, 'db' | 'me'>, changes: Row): Promise<void> {
  const columns = sql`
    cover, profile_title, tagline, profession, bio, voice_intro_url, intro_video_url, whatsapp, telegram, tiktok, youtube,
    facebook, instagram, linkedin, website, years, trainees, show_phone, profile_public, lead_form_enabled,
    lead_form_title, hidden_sections`;
  await db.rows(sql`insert into public_profiles (member_id) values (${me.id}) on conflict do nothing`);
  await db.rows(sql`
    update public_profiles p set (${columns}) =
      (select ${columns} from jsonb_populate_record(p, ${JSON.stringify(changes)}::jsonb))
    where member_id = ${me.id}`);
}

/** Changes what was sent and leaves the rest: the coaching saves its fields by themselves. */
post('/v1/profile/hub.php?action=save', async (call) => {
  const { db, me, body } = call;
  const changes: Row = {};
  for (const [field, longest] of Object.entries(texts))
    if (field in body) changes[field] = textIn(body, field, longest);
  for (const field of ['intro_video_url', 'voice_intro_url'])
    if (field in body) changes[field] = await profileMediaIn(db, me.id, body, field);
  if ('website' in body) changes.website = linkIn(body, 'website');
  for (const flag of flags) if (flag in body) changes[flag] = flagIn(body, flag);
  if ('profile_hidden' in body)
    changes.hidden_sections = listIn(body, 'profile_hidden', 20, (sent, field) => textIn(sent, field, 40));
  if ('profile_stats' in body) {
    const stats = objectIn(body, 'profile_stats');
    Object.assign(changes, { years: textIn(stats, 'years', 20), trainees: textIn(stats, 'trainees', 20) });
  }
  if (Object.keys(changes).length) await changePage(call, changes);
  // Who has no handle need not choose one.
  const unnamed = !body.handle && (await db.row(sql`select from members where id = ${me.id} and handle is null`));
  await changeMember({ db, me, body: unnamed ? { ...body, handle: null } : body });
  for (const part of parts) await part.save(call);
  return { success: true };
});

const picture: Takes[string] = { kinds: ['image'], megabytes: 20 };
const takes = {
  cover: picture,
  photo: picture,
  image: picture,
  video: { kinds: ['video'], megabytes: 300 },
  audio: { kinds: ['audio'], megabytes: 50 },
} satisfies Takes;

/** Cover, photo and voice introduction take effect at once; other files wait for the save that names them. */
post(
  '/v1/profile/hub.php?action=upload',
  async (call) => {
    const { db, me, body } = call;
    const kind = oneOfIn(body, 'kind', takes);
    const upload = uploadAs(call, 'file', takes[kind]);
    if (kind === 'photo') return { success: true, path: await changePhoto(call, upload) };
    const path = await keepProfileFile(db, me.id, upload);
    if (kind === 'cover') await changePage(call, { cover: path });
    if (kind === 'audio' && flagIn(body, 'as_voice_intro')) await changePage(call, { voice_intro_url: path });
    return { success: true, path };
  },
  { files: { file: { kinds: ['image', 'video', 'audio'], megabytes: 300 } }, limit: { times: 200, minutes: 60 } },
);
