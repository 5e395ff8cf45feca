import { wordsOfRole } from '../../app/core/roles';
import { smallPicture } from '../../app/core/smallPicture';
import type { Connection, Row } from '../core/database';
import { today } from '../core/days';
import { type Language, Refusal, site } from '../core/http';
import { memberOfLink } from '../core/members';
import { type Html, html, languageOf, sendBrokenLink, sendNote, sendPage } from '../core/sitePage';
import { bounded, sql } from '../core/sql';
import style from './publicProfile.css?raw';
import {
  contacts,
  face,
  film,
  gallery,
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
const added = new Map<string, Section>();

/** Puts a section of another feature on the page. Members who hide it by this name are not even asked for it. */
export const profileSection = (name: string, section: Section): unknown => added.set(name, section);

const closed = {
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
  const saved = await db.row(sql`select * from public_profiles where member_id = ${member.id}`);
  return saved ?? { profile_public: true, lead_form_enabled: true, hidden_sections: [] };
}

/** The member from whose page a stranger sends something; refuses unless that page is open and takes it. */
export async function hostOf(db: Connection, handle: string, takes: (profile: Row) => boolean): Promise<Row> {
  const member = await memberOfLink(db, handle);
  const profile = member?.status === 'active' ? await profileOf(db, member) : undefined;
  if (member && profile?.profile_public && takes(profile)) return member;
  throw new Refusal(404, closed.title);
}

/** Messengers that fetch a preview, and search engines, are no visitors. */
const isRobot = (agent = '') => /bot|crawl|spider|preview|externalhit|whatsapp/i.test(agent);

site((server, database) => {
  server.get<{ Params: { handle: string } }>('/u/:handle', async (request, reply) => {
    const language = languageOf(request);
    const member = await memberOfLink(database, request.params.handle);
    if (member?.status !== 'active') return sendBrokenLink(request, reply);
    const profile = await profileOf(database, member);
    if (!profile.profile_public) return sendNote(request, reply, 403, closed.title, closed.askThem);
    if (!isRobot(request.headers['user-agent']))
      await database.rows(sql`
        insert into profile_views (member_id, day, views) values (${member.id}, ${today}, 1)
        on conflict (member_id, day) do update set views = profile_views.views + 1`);

    const t = sayIn(language, member.full_name);
    const shows = (name: string) => !profile.hidden_sections.includes(name);
    const items = await database.rows(
      bounded(sql`select * from portfolio_items where member_id = ${member.id} and visible order by place, id`),
    );
    const itemsOf = (name: string, kinds: string[]) =>
      shows(name) ? items.filter(({ kind }) => kinds.includes(kind)) : [];
    const pieces = (name: 'experience' | 'works' | 'family', kinds: string[]) => {
      const found = itemsOf(name, kinds);
      return (
        found.length > 0 &&
        section(
          name,
          t(name),
          html`<div class="${name === 'experience' ? 'list' : 'row'}">${found.map((item) => piece(t, item))}</div>`,
        )
      );
    };
    const said = shows('testimonials')
      ? await database.rows(
          bounded(sql`
            select * from testimonials where member_id = ${member.id} and status = 'approved'
            order by created_at desc, id desc`),
        )
      : [];
    const others: (Html | undefined)[] = [];
    for (const [name, section] of added)
      if (shows(name)) others.push(await section({ db: database, member, language }));
    const photos = itemsOf('gallery', ['photo', 'video']);
    const figures = shows('stats') ? (['years', 'trainees'] as const).filter((name) => profile[name]) : [];

    const introduction = [
      profile.bio && section('about', t('about'), story(profile.bio)),
      profile.voice_intro_url && section('voice', t('voice'), recording(t, profile.voice_intro_url)),
      profile.intro_video_url && section('film', t('film'), film(t, profile.intro_video_url)),
    ];
    const sections = [
      pieces('experience', ['experience']),
      pieces('works', ['book', 'company', 'training', 'product', 'award', 'media', 'post']),
      ...others,
      pieces('family', ['family']),
      photos.length > 0 && section('gallery', t('gallery'), gallery(t, photos)),
      shows('testimonials') &&
        section(
          'testimonials',
          t('testimonials'),
          said.length > 0 && html`<div class="row">${said.map((each) => testimonial(t, each))}</div>`,
          testimonialForm(t, language, member),
        ),
    ].filter(Boolean);
    const lead = profile.lead_form_enabled && leadForm(t, language, member, profile.lead_form_title);

    const role = wordsOfRole(member.role)[language];
    const headline = profile.profile_title || profile.profession || role;
    const place = [member.city, member.country].filter(Boolean).join(', ');
    const links = contacts(member, profile);
    return sendPage(request, reply, {
      language,
      title: member.full_name,
      description: [headline, profile.tagline].filter(Boolean).join(' — '),
      picture: member.profile_photo || profile.cover,
      style,
      scripted: true,
      body: html`<main>
<div class="top">
${profile.cover && html`<img class="cover" src="${smallPicture(profile.cover, 960)}" alt="">`}
${face(member.full_name, member.profile_photo)}
<h1>${member.full_name}</h1>
<p class="gold"><b>${headline}</b></p>
${profile.tagline && html`<p class="tagline">${profile.tagline}</p>`}
<p class="soft">${[profile.profile_title && profile.profession, place && `📍 ${place}`].filter(Boolean).join(' · ')}</p>
${links.length > 0 && html`<p class="chips">${links}</p>`}
${figures.length > 0 && html`<dl>${figures.map((name) => html`<div><dd>${profile[name]}</dd><dt>${t(name)}</dt></div>`)}</dl>`}
</div>
${introduction}
${lead}
${sections}
${sections.length > 2 && lead}
</main>`,
    });
  });
});
