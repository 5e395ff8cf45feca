/*
 * Answers `/u/:handle` with the public page of a member. The route finds the member, takes the
 * saved profile or its defaults, turns away from a closed page, counts the visit, and then puts
 * the head, the way to join and the sections together. Other features hand in sections through
 * `profileSection`; these wait in a map that is read again for every page. What a stranger sends
 * from the page passes `hostOf`, which asks for the same two things as the route: an active member
 * and a public profile.
 */
import type { IncomingHttpHeaders } from 'node:http';
import { wordsOfRole } from '../../common/roles';
import type { Language } from '../../common/words';
import type { Connection, Row } from '../core/database';
import { today } from '../core/days';
import forms from '../core/forms.css?raw';
import { Refusal, site } from '../core/http';
import { ownerOfPage } from '../core/memberPages';
import { memberOfLink } from '../core/members';
import { type Html, html, languageOf, sendBrokenLink, sendNote, sendPage } from '../core/sitePage';
import { bounded, sql } from '../core/sql';
import style from './publicProfile.css?raw';
import {
  film,
  gallery,
  head,
  joining,
  leadForm,
  piece,
  recording,
  sayIn,
  section,
  story,
  testimonial,
  testimonialForm,
} from './publicProfile.views';

/** Whose page is shown, and in which language. */
export interface ProfilePage {
  db: Connection;
  member: Row;
  language: Language;
}
/** `<section id="coaching"><h2>…</h2>…</section>`, or nothing where the member has nothing to show. */
type Section = (page: ProfilePage) => Promise<Html | undefined>;
/**
 * Keeps the order in which names were first added, and the page follows it. Adding a name again
 * replaces its section but leaves it in its old place.
 */
const added = new Map<string, Section>();

/** Puts a section of another feature on the page. Members who hide it by this name are not even asked for it. */
export const profileSection = (name: string, section: Section): unknown => added.set(name, section);

/** For a page that is not shown at the moment. */
export const closed = {
  title: {
    am: '🔒 ይህ ገጽ ለጊዜው ዝግ ነው',
    en: '🔒 This page is closed for now',
    om: '🔒 Fuulli kun yeroof cufaadha',
    ti: '🔒 እዚ ገጽ ንግዚኡ ዕጹው እዩ',
  },
  askThem: {
    am: 'ሊንኩን የላከልዎትን ሰው በቀጥታ ያነጋግሩ።',
    en: 'Please talk to the person who sent you the link.',
    om: 'Maaloo nama liinkii kana siif erge haasofsiisi.',
    ti: 'በጃኹም ነቲ ሊንክ ዝሰደደልኩም ሰብ ኣዘራርቡ።',
  },
};

/** Members begin with an open page that has nothing on it yet. */
async function profileOf(db: Connection, member: Row): Promise<Row> {
  // Without a saved row the defaults hold only what has to be there: `hidden_sections` must be a
  // list, since `includes` is called on it. Other fields are then undefined, and the page leaves
  // them out.
  const saved = await db.row(sql`select * from public_profiles where member_id = ${member.id}`);
  return saved ?? { profile_public: true, lead_form_enabled: true, hidden_sections: [] };
}

/** The member from whose page a stranger sends something; refuses unless that page is open and takes it. */
export async function hostOf(db: Connection, handle: string, takes: (profile: Row) => boolean): Promise<Row> {
  const member = await memberOfLink(db, handle);
  // An unknown handle, a member who is not active, a closed page and one that does not take this
  // all end in the same 404, so the sender can't tell which it was.
  const profile = member?.status === 'active' ? await profileOf(db, member) : undefined;
  if (member && profile?.profile_public && takes(profile)) return member;
  throw new Refusal(404, closed.title);
}

/** Members who look at their own page in the app, messengers that fetch a preview, and search engines are no visitors. */
const isVisitor = (headers: IncomingHttpHeaders) =>
  headers['sec-fetch-dest'] !== 'iframe' &&
  !/bot|crawl|spider|preview|externalhit|whatsapp/i.test(headers['user-agent'] ?? '');

/**
 * Kinds that share the section `works`. A portfolio item whose kind is neither here nor in one of
 * the lists given to `pieces` below is shown nowhere.
 */
const worksKinds = ['book', 'company', 'training', 'product', 'award', 'media', 'post'];

/** All that the member tells, the others say, and visitors can leave. */
async function sectionsOf({ db, member, language }: ProfilePage, profile: Row): Promise<Html> {
  const t = sayIn(language, member.full_name);
  const shows = (name: string) => !profile.hidden_sections.includes(name);
  // Read once for four sections. Each of them filters this list, so the order by `place` holds
  // within every section.
  const items = await db.rows(
    bounded(sql`select * from portfolio_items where member_id = ${member.id} and visible order by place, id`),
  );
  const pieces = (name: 'experience' | 'works' | 'family' | 'gallery', kinds: string[]) => {
    const found = shows(name) ? items.filter(({ kind }) => kinds.includes(kind)) : [];
    if (!found.length) return undefined;
    const shown = name === 'gallery' ? gallery(t, found) : found.map((item) => piece(t, item));
    return section(
      name,
      t(name),
      html`<div class="${name === 'works' || name === 'family' ? 'row' : 'list'}">${shown}</div>`,
    );
  };
  const testimonials = async () => {
    const said = await db.rows(
      bounded(sql`
        select * from testimonials where member_id = ${member.id} and status = 'approved'
        order by created_at desc, id desc`),
    );
    // With nothing approved yet this is false, but the section still comes, because its form is
    // how the first testimonial arrives.
    const row =
      said.length > 0 && html`<div class="row" tabindex="0">${said.map((each) => testimonial(t, each))}</div>`;
    return section('testimonials', t('testimonials'), row, testimonialForm(t, language, member));
  };
  const others: (Html | undefined)[] = [];
  // One after the other, which keeps the order of the map. If one of them fails, the whole page
  // fails.
  for (const [name, section] of added) if (shows(name)) others.push(await section({ db, member, language }));

  // Empty and hidden sections are undefined or false here. They have to be filtered out before the
  // length is used below.
  const sections = [
    pieces('experience', ['experience']),
    pieces('works', worksKinds),
    ...others,
    pieces('family', ['family']),
    pieces('gallery', ['photo', 'video']),
    shows('testimonials') && (await testimonials()),
  ].filter(Boolean);
  const lead = profile.lead_form_enabled && leadForm(t, language, member, profile.lead_form_title);
  // The form for leads comes a second time under a long page: with experience, works and
  // testimonials there are three sections, so it is repeated; with two it stands only above them.
  // Bio, voice and film do not count.
  return html`
${profile.bio && section('about', t('about'), story(profile.bio))}
${profile.voice_intro_url && section('voice', t('voice'), recording(t, profile.voice_intro_url, 'metadata'))}
${profile.intro_video_url && section('film', t('film'), film(t, profile.intro_video_url))}
${lead}
${sections}
${sections.length > 2 && lead}`;
}

site((server, database) => {
  server.get<{ Params: { handle: string } }>('/u/:handle', async (request, reply) => {
    const language = languageOf(request);
    const member = await ownerOfPage(database, request, request.params.handle);
    if (member?.status !== 'active') return sendBrokenLink(request, reply);
    const profile = await profileOf(database, member);
    if (!profile.profile_public) return sendNote(request, reply, 403, closed.title, closed.askThem);
    // Comes after the check for a closed page, so that only pages really shown are counted. The
    // first view of a day inserts 1, and a later one turns 4 into 5. The same visitor counts again
    // with each load.
    if (isVisitor(request.headers))
      await database.rows(sql`
        insert into profile_views (member_id, day, views) values (${member.id}, ${today}, 1)
        on conflict (member_id, day) do update set views = profile_views.views + 1`);

    // `||` and not `??`, so that an empty title falls through as a missing one does: title '' and
    // profession 'Nurse' give 'Nurse'.
    const headline = profile.profile_title || profile.profession || wordsOfRole(member.role)[language];
    return sendPage(request, reply, {
      language,
      title: member.full_name,
      description: [headline, profile.tagline].filter(Boolean).join(' — '),
      picture: member.profile_photo || profile.cover,
      style: forms + style,
      scripted: true,
      body: html`<main>
${head(sayIn(language, member.full_name), member, profile, headline)}
${joining(sayIn(language, member.full_name), language, member)}
${await sectionsOf({ db: database, member, language }, profile)}
</main>`,
    });
  });
});
