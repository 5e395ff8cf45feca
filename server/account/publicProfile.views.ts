/*
 * Turns rows of the database into the HTML of a member's public page, without reading or changing
 * anything itself. Words come from a `Say` that is bound once to a language and a name, and is
 * then handed to the other functions. What is missing becomes a falsy value in place of markup,
 * and lists are filtered before their length decides whether a wrapper is written. Films and
 * recordings play in the page when they were uploaded; other addresses go through `linkTo`, which
 * gives false for what is no web address. Both forms carry the hidden fields of `whose`, which
 * tell the server whose page they were sent from.
 */
import { leadFields } from '../../common/account/profile';
import { visitorsTestimonialFields } from '../../common/account/testimonial';
import { longestOf } from '../../common/fields';
import { legLetter } from '../../common/network/legWords';
import { smallPicture } from '../../common/smallPicture';
import { type SocialSite, socialLink, socialSites } from '../../common/socialLinks';
import { type Language, say, type Values } from '../../common/words';
import { youtubeId } from '../../common/youtube';
import type { Row } from '../core/database';
import { type Html, html, pageForm } from '../core/sitePage';
import { texts } from './publicProfile.texts';

/** The page's words in the visitor's language. */
export type Say = (key: keyof typeof texts, values?: Values) => string;
/**
 * Every text can use `name` without being given it. Values are spread after it, so a caller who
 * passes a `name` of their own replaces the member's.
 */
export const sayIn =
  (language: Language, name: string): Say =>
  (key, values) =>
    say(texts[key], language, { name, ...values });

/**
 * Falsy content is allowed, so callers can write `condition && html`. The heading is written in
 * any case: whoever calls this decides first whether there should be a section at all.
 */
export const section = (
  id: string,
  title: string,
  ...content: (Html | Html[] | '' | false | undefined)[]
): Html => html`
<section id="${id}"><h2>${title}</h2>
${content}
</section>`;

/**
 * Without a photo the first letter of the name stands in. Spreading splits by code points, so a
 * character outside the basic plane is not cut in half as `name[0]` would do. A blank name gives
 * `?`.
 */
export const face = (name: string, photo: string | null, className = ''): Html =>
  photo
    ? html`<img class="face ${className}" src="${smallPicture(photo, 320)}" alt="">`
    : html`<div class="face ${className}" aria-hidden="true">${[...name.trim()][0] ?? '?'}</div>`;

/** A long text shows its beginning, and the rest when it is tapped. */
export const story = (text: string) =>
  text.length > 300 || text.split('\n').length > 6
    ? html`<details class="story"><summary>${text}</summary></details>`
    : text && html`<p class="story">${text}</p>`;

/** What is on other sites opens beside this page. */
const linkTo = (address: string, content: Html | string, className = 'chip') =>
  /^https?:\/\//i.test(address) &&
  URL.canParse(address) &&
  html`<a class="${className}" href="${address}" target="_blank" rel="noopener nofollow">${content}</a>`;

const siteOf = (address: string) => /^https?:\/\/(?:www\.|m\.)?([^/?#]+)/i.exec(address)?.[1] ?? address;

/**
 * Decides between playing here and linking away. Uploads are stored as paths without a host, which
 * `linkTo` would turn down.
 */
const isUpload = (address: string) => address.startsWith('/uploads/');

/** With `metadata` it tells at once how long it is, and a film shows its first picture. */
type Preload = 'none' | 'metadata';

/** A film that was uploaded plays here; what is on the web opens there. */
export function film(t: Say, address: string, still = '', preload: Preload = 'none') {
  // The default `none` asks the browser to load nothing of the film before it is played, which
  // counts where a gallery has many.
  if (isUpload(address))
    return html`<video controls playsinline preload="${preload}" src="${address}" poster="${smallPicture(still, 640)}"></video>`;
  const id = youtubeId(address);
  // The member's own still goes first, then the picture that YouTube keeps for the film. With
  // neither, the link has only its words. If the address is no web address, `linkTo` returns false
  // and the film is left out altogether.
  const shown = smallPicture(still, 640) || (id && `https://i.ytimg.com/vi/${id}/hqdefault.jpg`);
  return linkTo(
    address,
    html`${shown && html`<img src="${shown}" alt="" loading="lazy" referrerpolicy="no-referrer">`}
<span>▶ ${t('watch', { site: id ? 'YouTube' : siteOf(address) })}</span>`,
    'film',
  );
}

/**
 * As with films, an address that is neither an upload nor on the web gives false, and nothing is
 * shown.
 */
export const recording = (t: Say, address: string, preload: Preload = 'none') =>
  isUpload(address)
    ? html`<audio controls preload="${preload}" src="${address}"></audio>`
    : linkTo(address, `▶ ${t('listen')}`);

/** It opens large, under its name. */
const picture = (path: string, width: Parameters<typeof smallPicture>[1], name: string) =>
  html`<a class="picture" href="${path}"><img src="${smallPicture(path, width)}" alt="${name}" loading="lazy"></a>`;

/**
 * Stands where a piece has neither film nor picture. Photos and videos need no sign, since
 * `figure` draws them.
 */
const signs: Record<string, string> = {
  experience: '💼',
  book: '📖',
  company: '🏢',
  training: '🎓',
  product: '🛍️',
  award: '🏆',
  media: '🎤',
  family: '❤️',
  post: '📝',
};

/** One piece of the portfolio. */
export function piece(t: Say, item: Row): Html {
  // A current piece shows the word for now even if an end year is saved. Start 2019 and end 2021
  // give `2019 – 2021`; an end year alone gives `2021` without a dash.
  const years = [item.start_year, item.is_current ? t('now') : item.end_year].filter(Boolean).join(' – ');
  const facts = [item.subtitle, years].filter(Boolean).join(' · ');
  // Links that `linkTo` turned down are dropped here; otherwise the check of the length below
  // would write an empty paragraph.
  const links = item.links.map(({ label, url }: Row) => linkTo(url, label || siteOf(url))).filter(Boolean);
  // If `image` is missing, the first of `images` moves up and becomes the large picture, or the
  // still of the film. The rest go into the strip, and since the top one counts as the first,
  // their names are numbered from 2.
  const [top, ...others] = [item.image, ...item.images].filter(Boolean);
  return html`
<article class="${item.kind}">
${item.video ? film(t, item.video, top) : top ? picture(top, 640, item.title) : html`<div class="sign" aria-hidden="true">${signs[item.kind]}</div>`}
<div>
<h3>${item.title}</h3>
${facts && html`<p class="gold">${facts}</p>`}
${story(item.description)}
${others.length > 0 && html`<p class="strip">${others.map((other, place) => picture(other, 160, `${item.title} ${place + 2}`))}</p>`}
${links.length > 0 && html`<p class="chips">${links}</p>`}
</div>
</article>`;
}

/** Photos and films; those of one album stand together. */
export const gallery = (t: Say, items: Row[]): Html[] =>
  [...new Set(items.map((item) => item.album))].map(
    (album) => html`
${album && html`<h3>${album}</h3>`}
<div class="gallery">${items.filter((item) => item.album === album).map((item) => figure(t, item))}</div>`,
  );

/**
 * A photo needs a name even without title and description, because the picture is the only content
 * of its link; the word for the gallery serves then. The caption is left out in that case.
 */
const figure = (t: Say, { kind, title, description, image, video }: Row) => html`
<figure class="${kind}">${kind === 'video' ? film(t, video, image) : picture(image, 320, title || description || t('gallery'))}
${(title || description) && html`<figcaption>${title || description}</figcaption>`}</figure>`;

/**
 * `kind` decides how the media is played, so media saved with another kind is not shown. The
 * rating has to be a whole number from 0 up, since `repeat` throws on a negative one. Screen
 * readers get the label in place of the row of stars.
 */
export const testimonial = (t: Say, said: Row): Html => html`
<blockquote>
<div class="by">${face(said.author_name, said.author_photo, 'small')}
<p><b>${said.author_name}</b><br>${said.author_title}</p>
<span class="gold" role="img" aria-label="${t('stars', { n: said.rating })}">${'★'.repeat(said.rating)}</span></div>
${story(said.body)}
${said.kind === 'video' && said.media && film(t, said.media)}
${said.kind === 'audio' && said.media && recording(t, said.media)}
</blockquote>`;

/** Ways to reach the member: what they show of them. */
function contacts(member: Row, profile: Row) {
  // The number is shown only if the member has chosen so; having one saved is not enough.
  const phone = profile.show_phone && member.phone;
  const website = profile.website ?? '';
  // Columns of the profile are named like the keys of `socialSites`, so a site added there needs a
  // column of that name. Sites left empty are meant to fall out in the filter, as do the phone and
  // website.
  return [
    phone && html`<a class="chip main" href="tel:${phone}">📞 ${phone}</a>`,
    ...Object.entries(socialSites).map(([site, { name }]) =>
      linkTo(socialLink(site as SocialSite, profile[site] ?? ''), name),
    ),
    linkTo(website, `🌐 ${siteOf(website)}`),
  ].filter(Boolean);
}

/** Who it is. */
export function head(t: Say, member: Row, profile: Row, headline: string): Html {
  const place = [member.city, member.country].filter(Boolean).join(', ');
  // The profession stands here only beside a title, because without one it is already the
  // headline. Title 'Coach' and profession 'Nurse' give the headline 'Coach' and 'Nurse' among the
  // facts; without the title, 'Nurse' is the headline and the facts hold just the place.
  const facts = [profile.profile_title && profile.profession, place && `📍 ${place}`].filter(Boolean).join(' · ');
  const links = contacts(member, profile);
  // The one hidden name `stats` takes away both figures. A figure of 0 is left out like a missing
  // one.
  const figures = (['years', 'trainees'] as const).filter(
    (name) => profile[name] && !profile.hidden_sections.includes('stats'),
  );
  return html`<div class="top">
${profile.cover && html`<img class="cover" src="${smallPicture(profile.cover, 960)}" alt="">`}
${face(member.full_name, member.profile_photo)}
<h1>${member.full_name}</h1>
<p class="gold"><b>${headline}</b></p>
${profile.tagline && html`<p class="tagline">${profile.tagline}</p>`}
${facts && html`<p class="soft">${facts}</p>`}
${links.length > 0 && html`<p class="chips">${links}</p>`}
${figures.length > 0 && html`<dl>${figures.map((name) => html`<div><dt>${t(name)}</dt><dd>${profile[name]}</dd></div>`)}</dl>`}
</div>`;
}

/** The page is the same for everybody: its script gives what is sent from it an id. */
const whose = ({ handle }: Row) =>
  html`<input type="hidden" name="handle" value="${handle}"><input type="hidden" name="client_id" data-fresh>`;

/** Leads to signing up with this member as the sponsor: into one of the legs, or as a trainee. */
export function signUpButton(t: Say, language: Language, { referral_code }: Row, leg = 0): Html {
  // Leg 0 means that no leg was chosen, and the code goes into the link as it is. `joining` uses
  // it so. Any other leg is added after a dash, as its letter.
  const code = leg ? `${referral_code}-${legLetter(leg)}` : referral_code;
  return html`<a class="button main" href="/signup-ref?referralCode=${code}&language=${language}">${t('signUp')}</a>`;
}

export const joining = (t: Say, language: Language, member: Row): Html => html`
<section class="join"><h2>${t('joinTeam')}</h2>
<p class="soft">${t('sponsor')}</p>
${signUpButton(t, language, member)}
</section>`;

/** Name and number of somebody who wants to know more. */
export const leadForm = (t: Say, language: Language, member: Row, title: string): Html => html`
<section class="lead"><h2>${title || t('more')}</h2>
<p class="soft">${t('leaveNumber')}</p>
${pageForm(
  '/v1/public/profile_lead.php',
  language,
  html`${whose(member)}
<input name="full_name" required maxlength="${longestOf(leadFields.full_name)}" autocomplete="name" aria-label="${t('fullName')}" placeholder="${t('fullName')}">
<input name="phone" type="tel" required maxlength="${longestOf(leadFields.phone)}" autocomplete="tel" aria-label="${t('phone')}" placeholder="${t('phone')}">
<button>${t('send')}</button>`,
)}
</section>`;

/**
 * Belongs on a page once only: its inputs have fixed ids, and a label finds its input by them.
 */
export function testimonialForm(t: Say, language: Language, member: Row): Html {
  const asked = visitorsTestimonialFields;
  // `toReversed` copies. `reverse` would turn round the shared list itself, and do so again with
  // every page. The highest rating comes first in the markup, and 5 is checked, so a form sent
  // without touching the stars says 5.
  const stars = asked.rating.choices.toReversed().map(
    (
      n,
    ) => html`<input type="radio" name="rating" value="${n}" id="star${n}" aria-label="${t('stars', { n })}" ${n === 5 && html`checked`}>
<label for="star${n}" title="${t('stars', { n })}">★</label>`,
  );
  // The bare kind is also the id of its input, so no section on the page may have an id that
  // equals a kind.
  const kinds = asked.kind.choices.map(
    (kind) => html`<input type="radio" name="kind" value="${kind}" id="${kind}" ${kind === 'text' && html`checked`}>
<label for="${kind}">${t(kind)}</label>`,
  );
  // Only the name is required by the browser; the text, the files and the phone may all be left
  // empty. Both file fields are in the form whichever kind is chosen.
  const fields = html`${whose(member)}
<input name="author_name" required maxlength="${longestOf(asked.author_name)}" autocomplete="name" aria-label="${t('fullName')}" placeholder="${t('fullName')}">
<input name="author_title" maxlength="${longestOf(asked.author_title)}" aria-label="${t('role')}" placeholder="${t('role')}">
<fieldset class="stars"><legend>${t('howMany')}</legend>${stars}</fieldset>
<div class="kinds">${kinds}
<label class="file audio">${t('chooseAudio')}<input type="file" name="audio" accept="audio/*"></label>
<label class="file video">${t('chooseVideo')}<input type="file" name="video" accept="video/*"></label>
</div>
<textarea name="body" rows="4" maxlength="${longestOf(asked.body)}" aria-label="${t('body')}" placeholder="${t('body')}"></textarea>
<label class="file">${t('choosePhoto')}<input type="file" name="photo" accept="image/*" data-width="600"></label>
<input name="author_phone" type="tel" maxlength="${longestOf(asked.author_phone)}" autocomplete="tel" aria-label="${t('ownPhone')}" placeholder="${t('ownPhone')}">
<button>${t('send')}</button>`;
  // What is sent here does not show up at once: the page reads only testimonials whose status is
  // `approved`.
  return html`
<details class="testify"><summary>${t('testify')}</summary>
<p class="soft">${t('waits')}</p>
${pageForm('/v1/public/testimonial.php', language, fields)}
</details>`;
}
