/*
 * Serves the page that an invitation link opens: the face and name of the member who invites, the
 * place they offer and a button to sign up. The handle in the address finds the member and the
 * letter finds the leg, which together decide the badge and where the button leads. Leg 0 stands
 * for joining as a trainee throughout.
 */
import { legColors, legOfLetter } from '../../common/network/legWords';
import { smallPicture } from '../../common/smallPicture';
import type { Language } from '../../common/words';
import { site } from '../core/http';
import { ownerOfPage } from '../core/memberPages';
import { html, languageOf, sendBrokenLink, sendPage } from '../core/sitePage';
import { sql } from '../core/sql';
import { legName } from '../network/legs';
import { face, sayIn, signUpButton } from './publicProfile.views';

/**
 * `satisfies` makes a language without texts a type error, while the exact type of each text is
 * kept.
 */
const texts = {
  am: {
    invites: 'ቡድናቸውን እንዲቀላቀሉ ጋብዘውዎታል',
    asTrainee: 'እንደ ሰልጣኝ',
    member: 'አባል ነዎት? ይግቡ',
  },
  en: {
    invites: 'invites you to join their team',
    asTrainee: 'As a trainee',
    member: 'Already a member? Log in',
  },
  om: {
    invites: 'garee isaaniitti akka makamtu si affeeraniiru',
    asTrainee: 'Akka leenjifamaatti',
    member: 'Miseensaa? Seeni',
  },
  ti: {
    invites: 'ናብ ጉጅለኦም ክትጽንበሩ ዓዲሞምኹም ኣለዉ',
    asTrainee: 'ከም ተመሃራይ',
    member: 'ኣባል ዲኹም? እተዉ',
  },
} satisfies Record<Language, object>;

site((server, database) => {
  /** An invitation into a leg (A to D), or as a trainee, who joins no leg. */
  server.get<{ Params: { handle: string; leg: string } }>('/j/:handle/:leg', async (request, reply) => {
    const language = languageOf(request);
    const text = texts[language];
    const member = await ownerOfPage(database, request, request.params.handle);
    // An unknown handle and a member who isn't active get the same answer, so the link doesn't
    // tell which it is.
    if (member?.status !== 'active') return sendBrokenLink(request, reply);
    const letter = request.params.leg.toUpperCase();
    // A trainee's link leads to leg 0 whatever letter it has.
    const leg = member.role === 'trainee' ? 0 : legOfLetter(letter);
    // There may be no such row. Then the badge has the leg's usual colour, the letter instead of a
    // photo, and no team name.
    const look = await database.row(sql`
      select team_name, color, photo from leg_settings where member_id = ${member.id} and leg = ${leg}::int`);
    // This is built for leg 0 too, where `legColors[-1]` is undefined and the empty text steps in;
    // the page then shows the trainee chip instead.
    const badge = html`<p class="leg" style="--c:${look?.color || (legColors[leg - 1] ?? '')}">
<b>${look?.photo ? html`<img src="${smallPicture(look.photo, 160)}" alt="">` : letter}</b>
${[legName(leg, '', language), look?.team_name].filter(Boolean).join(' · ')}</p>`;
    const asTrainee = html`<p class="chip">${text.asTrainee}</p>`;
    return sendPage(request, reply, {
      language,
      title: member.full_name,
      description: text.invites,
      picture: member.profile_photo,
      body: html`<main>
${face(member.full_name, member.profile_photo)}
<h1>${member.full_name}</h1>
<p>${text.invites}</p>
${leg ? badge : asTrainee}
${signUpButton(sayIn(language, member.full_name), language, member, leg)}
<a class="button" href="/login?language=${language}">${text.member}</a>
</main>`,
    });
  });
});
