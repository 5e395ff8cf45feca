import { type HubEditable, hubFields, type ListedHub, pageFields } from '../../common/account/publicPage';
import { namesOf } from '../../common/fields';
import { isLeader } from '../../common/leaders';
import { changesOn } from '../core/changes';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { fieldsIn, flagIn, oneOfIn } from '../core/fields';
import { uploadAs } from '../core/files';
import { type Call, get, post } from '../core/http';
import { isLastWord } from '../core/late';
import { assigned, sql } from '../core/sql';
import type { Takes } from '../core/uploads';
import { portfolioOf } from './portfolio';
import { changeMember, changePhoto } from './profile';
import { keepProfileFile, nameProfileMedia } from './profileFiles';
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

/** All but two have a column of their name. */
const pageNames = namesOf(pageFields).filter((name) => name !== 'profile_hidden' && name !== 'profile_stats');

/** Nobody has a page of their own before they save one. */
async function memberWithPage({ db, me }: Pick<Call, 'db' | 'me'>): Promise<{ member: Row; page: Row }> {
  const { page, ...member } = (await db.row(sql`
    select m.full_name, m.phone, m.city, m.country, m.handle, m.profile_photo, to_jsonb(p) as page
    from members m left join public_profiles p on p.member_id = m.id where m.id = ${me.id}`)) as Row;
  return { member, page: page ?? { profile_public: true, lead_form_enabled: true } };
}

/** All that the hub saves, as it stands. */
function editableOf({ member, page }: Awaited<ReturnType<typeof memberWithPage>>): HubEditable {
  const { full_name, phone, city, country, handle } = member;
  const nothing = (name: keyof typeof pageFields) => (pageFields[name].kind === 'flag' ? false : '');
  return {
    ...(Object.fromEntries(pageNames.map((name) => [name, page[name] ?? nothing(name)])) as HubEditable),
    full_name,
    phone,
    city: city ?? '',
    country: country ?? '',
    handle,
    profile_hidden: page.hidden_sections ?? [],
    profile_stats: { years: page.years ?? '', trainees: page.trainees ?? '' },
  };
}

get('/v1/profile/hub.php?action=me', async (call) => {
  const { db, me, site } = call;
  const [own, insights, all_items, all_testimonials, ...others] = await Promise.all([
    memberWithPage(call),
    db.row<ListedHub['insights']>(sql`
      select coalesce(sum(views) filter (where day > ${today} - 7), 0)::int as views_7d,
        coalesce(sum(leads), 0)::int as leads_30d,
        (select count(*)::int from testimonials where member_id = ${me.id} and status = 'pending') as testimonials_pending
      from profile_views where member_id = ${me.id} and day > ${today} - 30`),
    portfolioOf(db, me.id),
    testimonialsOf(db, me.id),
    ...parts.map((part) => part.read(call)),
  ]);
  const { full_name, handle, profile_photo } = own.member;
  const hub: ListedHub = {
    full_name,
    title: own.page.profile_title ?? '',
    cover: own.page.cover ?? '',
    photo: profile_photo ?? '',
    public_url: `${site}/u/${handle}`,
    is_leader: isLeader(me),
    insights: Object.assign({}, insights, ...others.map((other) => other.insights)),
    all_items,
    all_testimonials,
    editable: { ...Object.assign({}, ...others.map((other) => other.editable)), ...editableOf(own) },
  };
  return { success: true, data: { ...Object.assign({}, ...others), ...hub } };
});

/** Changes these columns of the member's page. */
async function changePage({ db, me }: Pick<Call, 'db' | 'me'>, changes: Row): Promise<void> {
  await db.rows(sql`insert into public_profiles (member_id) values (${me.id}) on conflict do nothing`);
  await db.rows(sql`update public_profiles set ${assigned(changes, Object.keys(changes))} where member_id = ${me.id}`);
}

/** Changes what was sent and leaves the rest: the coaching saves its fields by themselves. */
post('/v1/profile/hub.php?action=save', async (call) => {
  const { db, me } = call;
  // Others who save something of it wait for this call.
  await db.rows(sql`select from members where id = ${me.id} for update`);
  const body = changesOn(editableOf(await memberWithPage(call)), call.body, hubFields);
  const { profile_hidden, profile_stats, ...sent } = fieldsIn(body, pageFields);
  const changes = { ...sent, ...profile_stats, ...(profile_hidden && { hidden_sections: profile_hidden }) };
  for (const field of ['intro_video_url', 'voice_intro_url'] as const)
    await nameProfileMedia(db, me.id, field, changes[field] ?? '');
  if (Object.keys(changes).length) await changePage(call, changes);
  await changeMember({ ...call, body });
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
    const field = kind === 'cover' ? 'cover' : kind === 'audio' && flagIn(body, 'as_voice_intro') && 'voice_intro_url';
    if (field && (await isLastWord(call, field))) await changePage(call, { [field]: path });
    return { success: true, path };
  },
  { files: { file: { kinds: ['image', 'video', 'audio'], megabytes: 300 } }, limit: { times: 200, minutes: 60 } },
);
