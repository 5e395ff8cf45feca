/*
 * Turns a questionnaire filled in behind a member's link into a prospect of that member. The link
 * route sends a visitor on to the questionnaire page with the member's handle; the form then comes
 * back to the post handler, which finds the member, checks the form, counts it against the daily
 * limits, stores the prospect and notifies the member, in that order. A correction goes through
 * correctIntake instead. Both ways read the form with toldIn, so a correction has to pass the same
 * checks as the first sending.
 */
import { isPhone } from '../../common/phones';
import * as shared from '../../common/sharedWords';
import { crowd } from '../core/crowds';
import type { Row } from '../core/database';
import { cut, cutTextIn, idIn, listIn, objectIn, textIn, wrongField } from '../core/fields';
import { type Call, post, Refusal, site, withinLimit } from '../core/http';
import { ownerOfPage } from '../core/memberPages';
import { memberOfLink } from '../core/members';
import { sendBrokenLink } from '../core/sitePage';
import { sql } from '../core/sql';
import { asItStands, unnumbered } from '../core/writtenOnce';
import { notifyOfStranger } from '../notifications/notify';
import { addProspect, fieldsFrom, isAsMade, refusals, storeProspect } from './prospects';

/**
 * Goes out with the 404 when the link leads to no member. The stranger can do nothing about that,
 * so the text sends them back to whoever invited them.
 */
const noSponsor = {
  am: 'ይህ ሊንክ ትክክል አይደለም። የጋበዘዎትን ሰው አዲስ ሊንክ ይጠይቁ።',
  en: 'This link is not right. Please ask the person who invited you for a new one.',
  om: 'Liinkiin kun sirrii miti. Nama si affeere liinkii haaraa gaafadhu.',
  ti: 'እዚ ሊንክ ቅኑዕ ኣይኮነን። ነቲ ዝዓደመኩም ሰብ ሓድሽ ሊንክ ሕተቱዎ።',
};
/**
 * Said with the 429, whichever of the two daily limits has been reached.
 */
const tooMany = shared.linkUsedUp;
const arrived = {
  am: '🎯 በሊንክዎ ተመዝግበዋል፦ {name}',
  en: '🎯 Registered through your link: {name}',
  om: "🎯 Liinkii keetiin galmaa'aniiru: {name}",
  ti: '🎯 ብሊንክኩም ተመዝጊቦም፦ {name}',
};
/**
 * Stands below the title `arrived` in the member's notification; the name is filled in there, not
 * here.
 */
const look = {
  am: 'ቀጠሮውን ይመልከቱና ይደውሉ።',
  en: 'Look at the appointment and call.',
  om: 'Beellama ilaaliitii bilbili.',
  ti: 'ነቲ ቆጸራ ርኣዩ እሞ ደውሉ።',
};

/** What a stranger tells in the questionnaire, as a prospect has it. */
function toldIn({ body }: Call): Row {
  // The results are dropped: these two calls matter only for what textIn refuses, with 1000 as the
  // bound.
  for (const field of ['dream', 'challenge']) textIn(body, field, 1000);
  // Notes are the member's own; the appointment stands in the other fields.
  const { notes: _notes, ...told } = body;
  // Works on `told`, not on `body`, so notes that a stranger sends are dropped without a refusal.
  const fields = fieldsFrom(told);
  // The first check that fails ends the reading, so a form with neither name nor phone hears of
  // the name only. A name needs three characters: "Al" is refused, "Ali" passes.
  if (!fields.full_name || fields.full_name.length < 3) throw wrongField('full_name', refusals.name);
  // A missing number is tested as empty text, so isPhone is given a string either way.
  if (!isPhone(fields.phone ?? '')) throw wrongField('phone', refusals.phone);
  // The appointment is held as next_at, but the refusal names appointment_date, as does the next
  // one.
  if (!fields.next_at) throw wrongField('appointment_date', refusals.appointment);
  // Ten minutes of grace, 600,000 ms, for a form that took a while to fill in: at 14:00 an
  // appointment for 13:52 still passes, and one for 13:48 is refused.
  if (Date.parse(fields.next_at) < Date.now() - 10 * 60_000) throw wrongField('appointment_date', refusals.past);
  // `source` and `intake` come after the spread, so they win over fields of the same name from the
  // form. Questions and answers go through cutTextIn with 300, while education and occupation go
  // through textIn with 60.
  return {
    ...fields,
    source: 'landing_page',
    intake: {
      education: textIn(body, 'education', 60),
      occupation: textIn(body, 'occupation', 60),
      answers: listIn(body, 'answers', 10, objectIn).map((answer) => ({
        q: cutTextIn(answer, 'q', 300),
        a: cutTextIn(answer, 'a', 300),
      })),
    },
  };
}

/**
 * The first sending and a correction both answer through here, so the page gets the same shape
 * from either.
 */
const taken = (id: number) => unnumbered(id, { success: true });

/** What was corrected before any answer came, as long as nobody has begun to work with it. */
async function correctIntake(call: Call) {
  // The form is read before the row is fetched, so a correction that toldIn refuses neither locks
  // nor changes anything.
  const { db, body } = call;
  const told = toldIn(call);
  // The lock holds the row from the isAsMade check until it is stored. Without it, a change the
  // member makes in between could be overwritten by the stranger's correction.
  const prospect = await db.row(sql`select * from prospects where id = ${idIn(body, 'id')} for update`);
  // `told` is spread last, so the corrected fields replace the old ones and columns it doesn't
  // have keep their values. For a repeated call, or a prospect that is no longer as it was made,
  // nothing is stored here.
  if (!call.isRepeated && isAsMade(prospect)) await storeProspect(db, { ...prospect, ...told });
  else await asItStands(call, sql`select from prospects where id = ${idIn(body, 'id')}`);
  // Built from the id that was sent, so the answer itself doesn't show whether the correction was
  // stored.
  return taken(idIn(body, 'id'));
}

/** A stranger fills in the questionnaire and becomes a prospect of the member who sent the link. */
post(
  '/v1/public/prospect_create.php',
  async (call) => {
    // The order decides what is told and counted: a bad link gets its 404 even if the form is
    // wrong too, and a form that toldIn refuses uses up nothing of the daily limits.
    const { db, body, from } = call;
    const sponsor = await memberOfLink(db, textIn(body, 'sponsor_user_id', 60));
    if (!sponsor) throw new Refusal(404, noSponsor);
    const told = toldIn(call);
    // One place alone cannot use up what a link takes in a day.
    const within = (key: string, times: number) => withinLimit(db, `intake ${sponsor.id}${key}`, times, 24 * 60);
    // Two counts over 24 * 60 minutes: 100 for one place with this member's link, 500 for the link
    // as a whole. The place is asked first, and when it is over its limit the second count isn't
    // touched, so further tries from there take nothing from the 500.
    if (!((await within(` ${from}`, 100)) && (await within('', 500)))) throw new Refusal(429, tooMany);

    // The owner is the member found by the link, and nothing else in the form can choose another.
    const id = await addProspect(db, sponsor.id, told);
    // Comes after the storing because link_id needs the new id. Only the notification has the name
    // cut to 80; the prospect was stored with `told` as it is.
    await notifyOfStranger(call, sponsor.id, {
      type: 'prospect',
      title: arrived,
      message: look,
      values: { name: cut(told.full_name, 80) },
      link_type: 'prospect',
      link_id: id,
    });
    return taken(id);
  },
  {
    open: true,
    limit: crowd(300),
    makes: { id: ({ id }) => id, change: correctIntake },
  },
);

/** The link that members hand out: it leads to the questionnaire. */
site((server, database) => {
  // An unknown and a blocked member get the same broken-link page, so a visitor can't tell one
  // from the other. The redirect carries the member's own handle, not the text that was asked for
  // in `who`.
  server.get<{ Params: { who: string } }>('/p/:who', async (request, reply) => {
    const sponsor = await ownerOfPage(database, request, request.params.who);
    if (!sponsor || sponsor.status === 'blocked') return sendBrokenLink(request, reply);
    return reply.redirect(`/prospect-landing?userId=${sponsor.handle}`);
  });
});
