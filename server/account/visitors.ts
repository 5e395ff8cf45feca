/*
 * Takes in what strangers send from a member's public page: a phone number or a testimonial. Both
 * calls find the page's owner by handle, check the input, count it against daily limits, store it,
 * notify the owner and thank the visitor. A form that is sent again is matched to the row it made
 * before, so a correction changes that row and the owner is not notified a second time. Numbers
 * become prospects of the owner, while testimonials wait as pending until the owner decides.
 */
import { leadFields } from '../../common/account/profile';
import { visitorsTestimonialFields } from '../../common/account/testimonial';
import { phoneMatchKey } from '../../common/phones';
import { type Language, say, type Words } from '../../common/words';
import { isSomebodyElse } from '../core/corrected';
import { crowd } from '../core/crowds';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { idIn, recordIn, textIn, wrongField } from '../core/fields';
import { uploadOf } from '../core/files';
import { type Call, post, Refusal, tooOften, withinLimit } from '../core/http';
import { sql } from '../core/sql';
import { unnumbered } from '../core/writtenOnce';
import { notifyOfStranger } from '../notifications/notify';
import { addProspect, isAsMade, prospectWithNumber, refusals, storeProspect } from '../prospects/prospects';
import { changesIn } from './profile';
import { keepProfileFile } from './profileFiles';
import { hostOf } from './publicProfile';
import { notFound, saveTestimonial } from './testimonials';

/**
 * The visitor reads these, and `{name}` is the page's owner. In `notices` below it is the other
 * way round: the owner reads them and `{name}` is the visitor.
 */
const words = {
  leadArrived: {
    am: '✓ እናመሰግናለን! ስልክ ቁጥርዎ ለ{name} ደርሷል።',
    en: '✓ Thank you! {name} has received your number.',
    om: "✓ Galatoomi! Lakkoofsi bilbilaa kee {name} bira ga'eera.",
    ti: '✓ የቐንየልና! ቁጽሪ ስልክኹም ናብ {name} በጺሑ ኣሎ።',
  },
  testimonialArrived: {
    am: '✓ እናመሰግናለን! ምስክርነትዎ ለ{name} ደርሷል። ሲያፀድቁት በገጹ ላይ ይታያል።',
    en: '✓ Thank you! {name} has received your testimonial. It shows on the page once they have approved it.',
    om: "✓ Galatoomi! Ragaan kee {name} bira ga'eera. Yeroo mirkaneessan fuula irratti mul'ata.",
    ti: '✓ የቐንየልና! ምስክርነትኩም ናብ {name} በጺሑ ኣሎ። ምስ ኣጽደቕዎ ኣብቲ ገጽ ክርአ እዩ።',
  },
  nothingSaid: {
    am: 'ምስክርነትዎን ይጻፉ ወይም ይቅዱ።',
    en: 'Write your testimonial, or record it.',
    om: 'Ragaa kee barreessi yookaan waraabi.',
    ti: 'ምስክርነትኩም ጽሓፉ ወይ ቅድሑ።',
  },
};
const notices = {
  lead: {
    am: '🎯 በገጽዎ ላይ አዲስ ቁጥር፦ {name}',
    en: '🎯 New number on your page: {name}',
    om: '🎯 Lakkoofsa haaraa fuula kee irratti: {name}',
    ti: '🎯 ኣብ ገጽኩም ሓድሽ ቁጽሪ፦ {name}',
  },
  call: {
    am: 'ፍላጎታቸው ገና ትኩስ እያለ ይደውሉ።',
    en: 'Call while they are still interested.',
    om: "Osoo fedhiin isaanii hin qabbanaa'in bilbili.",
    ti: 'ድሌቶም ከይዘሓለ ደውሉ።',
  },
  testimonial: {
    am: '⭐ አዲስ ምስክርነት፦ {name}',
    en: '⭐ New testimonial: {name}',
    om: '⭐ Ragaa haaraa: {name}',
    ti: '⭐ ሓድሽ ምስክርነት፦ {name}',
  },
  approve: {
    am: 'ሲያፀድቁት በገጽዎ ላይ ይታያል።',
    en: 'It shows on your page once you approve it.',
    om: "Yeroo mirkaneessitu fuula kee irratti mul'ata.",
    ti: 'ምስ ኣጽደቕኩምዎ ኣብ ገጽኩም ክርአ እዩ።',
  },
};

const thanks = (id: number, words: Words, host: Row, language: Language) =>
  unnumbered(id, { success: true, message: say(words, language, { name: host.full_name }) });

/**
 * Shared by the first sending and by its correction, so both meet the same checks before anything
 * is written. The page must have its lead form switched on, and a number without a match key is
 * refused like a missing one.
 */
async function leadIn({ db, body }: Call) {
  const host = await hostOf(db, textIn(body, 'handle', 60), (page) => page.lead_form_enabled);
  const { full_name, phone } = changesIn(recordIn(body, leadFields));
  const number = phoneMatchKey(phone ?? '');
  if (!full_name || !phone || !number) throw wrongField('phone', refusals.phone);
  return { host, full_name, phone, number };
}

/** What was corrected before any answer came, as long as nobody has begun to work with it; else it is another number. */
async function correctLead(call: Call) {
  const { db, body, language, isRepeated } = call;
  const { host, full_name, phone } = await leadIn(call);
  const id = idIn(body, 'id');
  const known = await prospectWithNumber(db, host.id, phone);
  // `owner_id` ties the sent id to this page's owner, so an id from another member's list finds
  // nothing. The lock keeps the row as it was read until the correction is stored.
  const prospect = await db.row(sql`select * from prospects where id = ${id} and owner_id = ${host.id} for update`);
  // An unchanged repeat skips the checks and the write and is simply thanked again, even if the
  // owner has begun to work with the prospect.
  if (!isRepeated) {
    const isNext = !isAsMade(prospect) || isSomebodyElse(prospect, { full_name, phone });
    // A corrected number that already belongs to another of the owner's prospects is refused too,
    // as storing it would leave two rows with one number.
    if (isNext || (known && known.id !== id)) throw new Refusal(404, notFound);
    await storeProspect(db, { ...prospect, full_name, phone });
  }
  return thanks(id, words.leadArrived, host, language);
}

/** A visitor's name and number: a prospect of the page's owner, who is told once, however often it is sent. */
post(
  '/v1/public/profile_lead.php',
  async (call) => {
    const { db, language, from } = call;
    const { host, full_name, phone, number } = await leadIn(call);
    // Three counts for a day share this helper. For host 7 the keys are `lead 7` with the sender's
    // place (100), `lead 7` alone (500) and `lead 7 of` the number (1). The place is asked first,
    // so a place beyond its limit does not reach the count of the page.
    const within = (key: string, times: number) => withinLimit(db, `lead ${host.id}${key}`, times, 24 * 60);
    // One place alone cannot use up what a page takes in a day.
    if (!((await within(` ${from}`, 100)) && (await within('', 500)))) throw new Refusal(429, tooOften);

    // Stays 0 when the number was sent earlier that day or is already a prospect. The visitor
    // reads the same thanks in either case.
    let added = 0;
    if (await within(` of ${number}`, 1)) {
      // A known number makes no second prospect, but it still counts as a lead of the day, and the
      // notice links to the prospect that is already there.
      const known = await prospectWithNumber(db, host.id, phone);
      if (!known) added = await addProspect(db, host.id, { full_name, phone, source: 'profile_page' });
      // The first lead of a day makes the row with 0 views and 1 lead if there is none yet; a
      // later one finds it and adds 1, leaving the views alone.
      await db.rows(sql`
        insert into profile_views (member_id, day, views, leads) values (${host.id}, ${today}, 0, 1)
        on conflict (member_id, day) do update set leads = profile_views.leads + 1`);
      await notifyOfStranger(call, host.id, {
        type: 'prospect',
        title: notices.lead,
        message: notices.call,
        values: { name: full_name },
        link_type: 'prospect',
        link_id: known?.id ?? added,
      });
    }
    return thanks(added, words.leadArrived, host, language);
  },
  { open: true, limit: crowd(300), makes: { id: ({ id }) => id, change: correctLead } },
);

/** What a visitor says of the page's owner, who decides whether it shows there. */
post(
  '/v1/public/testimonial.php',
  async (call) => {
    const { db, body, language, from, isRepeated } = call;
    const host = await hostOf(db, textIn(body, 'handle', 60), (page) => !page.hidden_sections.includes('testimonials'));
    const answer = (id: number) => thanks(id, words.testimonialArrived, host, language);
    // Only what this form has sent itself comes with that mark.
    const before = isRepeated === undefined ? 0 : idIn(body, 'id');
    // With `before` at 0 nothing is looked up. Otherwise the lock keeps the owner from deciding
    // between this check and the save below.
    const sent = before && (await db.row(sql`select status from testimonials where id = ${before} for update`));
    if (sent && sent.status !== 'pending') {
      if (isRepeated) return answer(before);
      throw new Refusal(404, notFound); // the member has decided: other words are another one
    }
    const said = recordIn(body, visitorsTestimonialFields);
    const { full_name: author_name = '', phone: author_phone = '' } = changesIn({
      full_name: said.author_name,
      phone: said.author_phone,
    });
    // The kind is also the name of the upload field, `audio` or `video` as in `files` below. For
    // kind `text` a recording sent along is ignored.
    const recorded = said.kind !== 'text' ? uploadOf(call, said.kind) : undefined;
    // Either is enough: a recording may come without words, and words without a recording.
    if (!said.body && !recorded) throw wrongField('body', words.nothingSaid);
    const within = (key: string, times: number) => withinLimit(db, `testimonial ${host.id}${key}`, times, 24 * 60);
    // A correction is not counted, so somebody who used up the 20 of their place can still mend
    // what they sent.
    if (!before && !((await within(` ${from}`, 20)) && (await within('', 100)))) throw new Refusal(429, tooOften);

    const photo = uploadOf(call, 'photo');
    const testimonial = {
      ...said,
      status: 'pending',
      author_name,
      author_phone,
      author_photo: photo ? await keepProfileFile(db, host.id, photo) : '',
      media: recorded ? await keepProfileFile(db, host.id, recorded) : '',
    } as const;
    const id = await saveTestimonial(db, host.id, testimonial, before);
    // The owner was notified when the testimonial first came, so a correction ends here without a
    // second notice.
    if (before) return answer(id);
    await notifyOfStranger(call, host.id, {
      type: 'testimonial',
      title: notices.testimonial,
      message: notices.approve,
      values: { name: author_name },
      icon: 'star',
    });
    return answer(id);
  },
  {
    open: true,
    limit: crowd(20),
    files: {
      photo: { kinds: ['image'], megabytes: 20 },
      audio: { kinds: ['audio'], megabytes: 20 },
      video: { kinds: ['video'], megabytes: 100 },
    },
    makes: { id: ({ id }) => id },
  },
);
