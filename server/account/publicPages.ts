import { legColors, legOfLetter } from '../../common/network/legWords';
import type { Language } from '../../common/words';
import { site } from '../core/http';
import { memberOfLink } from '../core/members';
import { html, languageOf, sendBrokenLink, sendPage } from '../core/sitePage';
import { sql } from '../core/sql';
import { legName } from '../network/legs';
import { face } from './publicProfile.views';

const texts = {
  am: {
    invites: 'ቡድናቸውን እንዲቀላቀሉ ጋብዘውዎታል',
    asTrainee: 'እንደ ሰልጣኝ',
    join: 'ይመዝገቡ',
    member: 'አባል ነዎት? ይግቡ',
  },
  en: {
    invites: 'invites you to join their team',
    asTrainee: 'As a trainee',
    join: 'Sign up',
    member: 'Already a member? Log in',
  },
  om: {
    invites: 'garee isaaniitti akka makamtu si affeeraniiru',
    asTrainee: 'Akka leenjifamaatti',
    join: "Galmaa'i",
    member: 'Miseensaa? Seeni',
  },
  ti: {
    invites: 'ናብ ጉጅለኦም ክትጽንበሩ ዓዲሞምኹም ኣለዉ',
    asTrainee: 'ከም ተመሃራይ',
    join: 'ተመዝገቡ',
    member: 'ኣባል ዲኹም? እተዉ',
  },
} satisfies Record<Language, object>;

site((server, database) => {
  const memberOf = async (handle: string) => {
    const member = await memberOfLink(database, handle);
    return member?.status === 'active' ? member : undefined;
  };

  /** An invitation into a leg (A to D), or as a trainee, who joins no leg. */
  server.get<{ Params: { handle: string; leg: string } }>('/j/:handle/:leg', async (request, reply) => {
    const language = languageOf(request);
    const text = texts[language];
    const member = await memberOf(request.params.handle);
    if (!member) return sendBrokenLink(request, reply);
    const letter = request.params.leg.toUpperCase();
    const leg = member.role === 'trainee' ? 0 : legOfLetter(letter);
    const look = await database.row(sql`
      select team_name, color, photo from leg_settings where member_id = ${member.id} and leg = ${leg}::int`);
    const badge = html`<p class="leg" style="--c:${look?.color || (legColors[leg - 1] ?? '')}">
<b>${look?.photo ? html`<img src="${look.photo}" alt="">` : letter}</b>
${[legName(leg, '', language), look?.team_name].filter(Boolean).join(' · ')}</p>`;
    const code = leg ? `${member.referral_code}-${letter}` : member.referral_code;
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
<a class="button main" href="/signup-ref?referralCode=${code}&language=${language}">${text.join}</a>
<a class="button" href="/login">${text.member}</a>
</main>`,
    });
  });
});
