/*
 * Sends a value for each field of a record through the server's calls and checks that it can be
 * read back, so that none gets lost between a form, its route and its table. `valuesFor` makes the
 * values from the shared descriptions, and an entry in `cases` says who sends them and how the
 * record is stored and read. Server and database are started once and the cases run in order, so
 * what one stores is there for those after it. The last test looks through the shared descriptions
 * for records that no case covers.
 */
import { expect, test } from 'vitest';
import { bookingFields } from '../../common/academy/coachingBooking';
import {
  availabilityFields,
  coachingFields,
  daysOffFields,
  payoutsFields,
  serviceFields,
  servicesFields,
} from '../../common/academy/coachingOffer';
import { courseFields, lessonFields, lessonPicture } from '../../common/academy/course';
import { questionFields } from '../../common/academy/question';
import { portfolioFields } from '../../common/account/portfolio';
import { profileFields, signUpFields } from '../../common/account/profile';
import { pageFields } from '../../common/account/publicPage';
import { testimonialFields } from '../../common/account/testimonial';
import { liveFields } from '../../common/calls/liveSession';
import { entryFields } from '../../common/daily_work/calendarEntry';
import { sessionFields } from '../../common/daily_work/focusSession';
import { iboReportFields } from '../../common/daily_work/iboReport';
import { taskFields } from '../../common/daily_work/task';
import { traineeReportFields } from '../../common/daily_work/traineeReport';
import { eventFields, eventSessionFields, ticketTypeFields } from '../../common/events/event';
import { expenseFields } from '../../common/events/expense';
import { holderFields } from '../../common/events/order';
import { type Described, type Field, group, list } from '../../common/fields';
import { dreamFields } from '../../common/growth/dream';
import { goalFields } from '../../common/growth/goals';
import { habitPlanFields } from '../../common/growth/habit';
import { journeyFields } from '../../common/growth/journey';
import { lifeGoalFields } from '../../common/growth/lifeGoals';
import { covenantFields, workDayFields } from '../../common/growth/mentalBank';
import { routineFields } from '../../common/growth/routines';
import { bookFields, chapterFields } from '../../common/library/book';
import { folderFields } from '../../common/library/document';
import { infoFields } from '../../common/library/infoCenter';
import { groupFields } from '../../common/messenger/group';
import { pollFields } from '../../common/messenger/poll';
import { legFields } from '../../common/network/leg';
import { campaignFields } from '../../common/outreach/campaigns';
import { postFields } from '../../common/outreach/post';
import { scriptFields } from '../../common/outreach/script';
import { socialPostFields } from '../../common/outreach/social';
import { visitorFields } from '../../common/outreach/visitor';
import { prospectFields } from '../../common/prospects/prospect';
import type { Row } from './database';
import { sql } from './sql';
import { type Caller, startTestServer } from './testServer';

/**
 * Awaited before the tests are defined, so all of them use this one server. `database` is for the
 * few cases that read a table directly.
 */
const { database, signIn } = await startTestServer();

/** A value that no field has by itself. */
const valueFor = (name: string, field: Field): unknown =>
  ({
    // Each entry is a function, so only the one for the field's kind runs. A text is cut to what
    // the field allows: a `title` with a `longest` of 4 gets "titl", and one without that limit
    // gets an empty text.
    text: () => `${name} ✓`.slice(0, 'longest' in field ? field.longest : 0),
    link: () => `https://example.org/${name}`,
    file: () => `https://example.org/${name}.mp4`,
    id: () => 1,
    // 17 is moved into the field's range: 1 to 5 gives 5, and 18 to 100 gives 18. The check with
    // `in` also tells TypeScript which kind of field has these limits.
    whole: () => 'least' in field && Math.max(field.least, Math.min(field.most, 17)),
    decimal: () => 'least' in field && Math.max(field.least, Math.min(field.most, 17.5)),
    // Only the upper limit is looked at here: with a `most` of 10 the value is 10.
    count: () => 'most' in field && Math.min(field.most, 17),
    amount: () => 'most' in field && Math.min(field.most, 17.5),
    color: () => '#10B981',
    flag: () => true,
    day: () => '2031-03-05',
    time: () => '19:05',
    moment: () => '2031-03-05T19:00:00',
    // The fallback is left out, since a value that was dropped on the way would come back as the
    // fallback and look right. Of a, b and c with c as `otherwise`, b is sent.
    choice: () => 'choices' in field && field.choices.findLast((choice) => choice !== field.otherwise),
    // One item is made, under the name of the list: a list `tags` of texts becomes one text "tags
    // ✓". Cases whose route needs more items give their own list in `sent`.
    list: () => 'item' in field && [valueFor(name, field.item)],
    group: () => 'fields' in field && valuesFor(field.fields),
  })[field.kind]();

/**
 * Calls `valueFor` for each field and is called by it for groups, so nested descriptions are
 * filled to their full depth. The two constants may refer to each other because neither is called
 * before both are defined.
 */
const valuesFor = (fields: Described) =>
  Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, valueFor(name, field)]));

/**
 * What goes to `save` is the made values with `sent` laid over them. What is expected back is the
 * same with `read` laid over that, so `read` is needed only where the server answers in another
 * form.
 */
interface Case {
  who: string;
  fields: Described;
  /** What a real call sends otherwise, or beside the fields. */
  sent?: Row;
  /** Stores it, changing what is there or adding one, and returns the record as the app reads it afterwards. */
  save(phone: Caller, sent: Row): Promise<Row>;
  /** How the record reads where it isn't what was sent. */
  read?: Row;
}

/** Whom a session is for shows in who finds it. */
const { target_leg: _leg, target_user_id: _member, ...liveForAll } = liveFields;

/**
 * The keys become the names of the tests. Several cases pick their record by place, such as `[0]`
 * or `at(-1)`, and so depend on where the answer puts a new one.
 */
const cases: Record<string, Case> = {
  'ticketed event': {
    who: 'leader',
    fields: {
      ...eventFields,
      types: list(1, group(ticketTypeFields)),
      sessions: list(1, group(eventSessionFields)),
    },
    sent: {
      pay_phone: '0911556677',
      starts_at: '2031-03-05T09:00:00',
      sessions: [{ ...valuesFor(eventSessionFields), starts_at: '2031-03-05T09:00:00' }],
    },
    read: { starts_at: '2031-03-05 09:00:00', ends_at: '2031-03-05 19:00:00' },
    // The answer holds the event, its sessions and its ticket types side by side, and they are
    // joined into the one object that was sent. The event's own times read with a space instead of
    // the T, while those of its sessions are expected just as they were sent.
    async save({ post }, sent) {
      const { event, sessions, types } = await post('/tickets/events.php', { action: 'save', ...sent });
      return { ...event, sessions, types };
    },
  },
  'ticket’s buyer': {
    who: 'leader',
    fields: holderFields,
    // Needs an event with at least one ticket type, and sells a ticket of the first type by hand.
    // The call and its answer name the buyer's fields differently from the description, so they
    // are renamed both ways.
    async save({ get, post }, { name, phone }) {
      const { events } = await get('/tickets/events.php');
      const { types } = await get(`/tickets/events.php?id=${events[0].id}`);
      const sale = { action: 'manual', event_id: events[0].id, type_id: types[0].id };
      const { order } = await post('/tickets/orders.php', { ...sale, buyer_name: name, buyer_phone: phone });
      return { name: order.buyer_name, phone: order.buyer_phone };
    },
  },
  book: {
    who: 'ibo',
    fields: { ...bookFields, chapters: list(1, group(chapterFields)) },
    // Changes a book that the member already has; without one, `mine` is undefined and the case
    // fails. The list serves only to find its id, and the book with its chapters is read by a call
    // of its own.
    async save({ get, post }, sent) {
      const [mine] = (await get('/library/books.php')).books.filter((book: Row) => book.is_mine);
      await post('/library/books.php', { action: 'submit', id: mine.id, ...sent });
      return (await get(`/library/books.php?action=read&id=${mine.id}`)).book;
    },
  },
  'entry in the info center': {
    who: 'leader',
    fields: infoFields,
    // The answer groups the entries by kind, so the kind that was sent selects the group, and the
    // new entry has to be the last in it.
    async save({ post }, sent) {
      const { data } = await post('/info_center/items.php', { action: 'save', ...sent });
      return data[sent.kind].at(-1);
    },
  },
  group: {
    who: 'leader',
    fields: groupFields,
    // Here the answer to the creation is itself the record that is compared, without another
    // reading.
    save: async ({ post }, sent) => (await post('/messenger/groups.php', { action: 'create', ...sent })).group,
  },
  poll: {
    who: 'leader',
    fields: pollFields,
    sent: { options: ['Adama', 'Hawassa'] },
    // The question is stored as the text of the message, and each option comes back as an object
    // with its text in `t`. Both are put back into the shape that was sent, so the options read
    // Adama and Hawassa again.
    async save({ get, post }, sent) {
      const { rooms } = await get('/messenger/rooms.php?action=list');
      const { data } = await post('/messenger/msgs.php', { action: 'poll_create', room_id: rooms[0].id, ...sent });
      return { ...data.poll, question: data.text, options: data.poll.options.map(({ t }: Row) => t) };
    },
  },
  'leg’s look': {
    who: 'leader',
    fields: legFields,
    sent: { photo_url: '' },
    // Changes the second leg and finds it by its number, so the order of the legs in the answer
    // doesn't matter.
    async save({ get, post }, sent) {
      await post('/legs/save.php', { leg_number: 2, ...sent });
      return (await get('/legs/get.php')).data.find((leg: Row) => leg.leg_number === 2);
    },
  },
  'live session': {
    who: 'leader',
    fields: liveForAll,
    sent: { session_type: 'Broadcast', external_video_url: 'https://youtu.be/dQw4w9WgXcQ' },
    // The feed gives the id of the video and not the link that was sent, so the short link is
    // built again from `youtube_id`. The session is looked up by its id, since the feed may hold
    // others.
    async save({ get, post }, sent) {
      const { session } = await post('/live/sessions.php', { action: 'create', ...sent });
      const { sessions } = await get('/live/sessions.php?action=feed');
      const { youtube_id, ...found } = sessions.find(({ id }: Row) => id === session.id);
      return { ...found, external_video_url: `https://youtu.be/${youtube_id}` };
    },
    read: { scheduled_at: '2031-03-05 19:00:00' },
  },
  'document folder': {
    who: 'leader',
    fields: folderFields,
    save: async ({ post }, sent) => (await post('/documents/create.php', { type: 'folder', ...sent })).item,
  },
  'leader’s expense': {
    who: 'leader',
    fields: expenseFields,
    // The expense goes to the first event in the list, and has to come first among the expense
    // items of the report.
    async save({ get, post }, sent) {
      const { events } = await get('/tickets/events.php');
      const expense = { action: 'expense_save', event_id: events[0].id, ...sent };
      return (await post('/tickets/report.php', expense)).finance.expense_items[0];
    },
  },
  script: {
    who: 'leader',
    fields: scriptFields,
    async save(phone, sent) {
      const { id } = await phone.post('/library/scripts.php', { action: 'save', ...sent });
      const { scripts } = await phone.get('/library/scripts.php');
      return scripts.find((script: Row) => script.id === id);
    },
  },
  'post for elsewhere': {
    who: 'ibo',
    fields: socialPostFields,
    // The list calls the text `text` where the form calls it `post_text`. The other fields are
    // compared under their own names, and the new post has to be the first.
    async save({ get, post }, sent) {
      await post('/social/posts.php', { action: 'create', ...sent });
      const { text: post_text, ...each } = (await get('/social/posts.php?action=list')).posts[0];
      return { ...each, post_text };
    },
  },
  'viral post': {
    who: 'leader',
    fields: postFields,
    // This call takes a form because of the picture. Numbers and flags therefore go out as text,
    // but are expected back as what they were, so the route has to convert them. `media` is added
    // only here and is not compared.
    async save({ get, post }, sent) {
      await post('/viral/create.php', formOf({ ...sent, media: picture }));
      return (await get('/viral/list.php')).data[0];
    },
  },
  campaign: {
    who: 'leader',
    fields: campaignFields,
    sent: { scheduled_at: new Date(Date.now() + 86_400_000).toISOString(), keys: 1 },
    // The 1 in `sent` for `keys` is never sent: the key of one person takes its place, and the
    // total in the answer is compared with that 1.
    async save({ get, post }, sent) {
      const [person] = (await get('/communication/hub.php?action=people')).members;
      const { data } = await post('/communication/hub.php', { action: 'create', ...sent, keys: [person.key] });
      return { ...data, keys: data.total };
    },
  },
  'visitor’s follow-up': {
    who: 'leader',
    fields: visitorFields,
    read: { next_followup: '2031-03-05T16:00:00.000Z' },
    // Changes the first visitor, then reads the list afresh and finds the same one by id, as the
    // change may move it. The follow-up is sent as 19:00 without a zone and read as 16:00 in UTC,
    // so the server takes it for a time three hours ahead of UTC.
    async save({ get, post }, sent) {
      const visitors = async () => (await get('/presentation/gate.php?action=visitors')).data;
      const [{ id }] = await visitors();
      await post('/presentation/gate.php', { action: 'status', id, ...sent });
      return (await visitors()).find((visitor: Row) => visitor.id === id);
    },
  },
  question: {
    who: 'ibo',
    fields: questionFields,
    // The answer to the question sent isn't looked at: the list is read again, and the new one has
    // to be at its top.
    async save({ get, post }, sent) {
      await post('/qna/ask.php', sent);
      return (await get('/qna/list.php')).data[0];
    },
  },
  'coaching’s settings': {
    who: 'leader',
    fields: coachingFields,
    // `editable` holds more than these fields. That does no harm, as `toMatchObject` passes over
    // what isn't expected.
    async save({ get, post }, sent) {
      await post('/profile/hub.php', { action: 'save', ...sent });
      return (await get('/profile/hub.php?action=me')).data.editable;
    },
  },
  'coaching’s services': {
    who: 'leader',
    fields: servicesFields,
    read: { services: [expect.objectContaining(valuesFor(serviceFields))] },
    // One service is sent and exactly one is expected, because arrays are compared with their
    // length. Saving therefore has to replace the whole list and not add to it.
    async save({ get, post }, sent) {
      await post('/profile/hub.php', { action: 'services', ...sent });
      return { services: (await get('/profile/hub.php?action=me')).data.services_all };
    },
  },
  'coaching’s hours': {
    who: 'leader',
    fields: availabilityFields,
    sent: { slots: [{ weekday: 7, start: '09:00', end: '12:30' }] },
    // The slot is given by the case, since two times from `valueFor` would both be 19:05 and leave
    // nothing between start and end. The two numbers are kept with the profile under longer names,
    // which are turned back here.
    async save({ get, post }, sent) {
      await post('/profile/hub.php', { action: 'availability', ...sent });
      const { availability: slots, editable } = (await get('/profile/hub.php?action=me')).data;
      const { coaching_notice_hours: notice_hours, coaching_days_ahead: days_ahead } = editable;
      return { slots, notice_hours, days_ahead };
    },
  },
  'coaching’s days off': {
    who: 'leader',
    fields: daysOffFields,
    // The list sent is the whole list: any day off that was there before has to be gone, or the
    // lengths differ.
    async save({ get, post }, sent) {
      await post('/profile/hub.php', { action: 'blocked', ...sent });
      return { days: (await get('/profile/hub.php?action=me')).data.blocked };
    },
  },
  'coach’s accounts': {
    who: 'leader',
    fields: payoutsFields,
    async save({ get, post }, sent) {
      await post('/profile/hub.php', { action: 'pay_accounts', ...sent });
      return { accounts: (await get('/profile/hub.php?action=me')).data.pay_accounts };
    },
  },
  'coaching’s booking': {
    who: 'leader',
    fields: bookingFields,
    // A booking can't be made from these fields alone, so one that is there already is updated,
    // and found again by its id.
    async save({ get, post }, sent) {
      const bookings = async () => (await get('/profile/hub.php?action=bookings')).bookings;
      const [{ id }] = await bookings();
      await post('/profile/hub.php', { action: 'booking_update', id, ...sent });
      return (await bookings()).find((booking: Row) => booking.id === id);
    },
  },
  course: {
    who: 'admin',
    fields: courseFields,
    sent: { cover_url: 'https://example.org/cover.jpg' },
    // The id is read before the change is sent, and the list is then read anew. The first course
    // has to keep its place for the comparison to meet the same one.
    async save({ get, post }, sent) {
      const courses = async () => (await get('/academy/list.php')).modules;
      await post('/academy/manage.php', { action: 'module_media', id: (await courses())[0].id, ...sent });
      return (await courses())[0];
    },
  },
  lesson: {
    who: 'admin',
    fields: { ...lessonFields, ...lessonPicture },
    // The language is the same for saving and reading, because the texts are looked for in the one
    // they were saved in. The list is read once for the course's id and once more for the new
    // lesson, which has to be the last.
    async save({ get, post }, sent) {
      const course = async () => (await get('/academy/list.php?lang=om')).modules[0];
      const module_id = (await course()).id;
      await post('/academy/manage.php', { action: 'lesson_save', lang: 'om', module_id, ...sent });
      return (await course()).lessons.at(-1);
    },
  },
  profile: {
    who: 'ibo',
    fields: profileFields,
    sent: { phone: '+251911556688', handle: 'dawit_a' },
    // The phone number is sent in its international form already, so it comes back as it is and
    // needs no `read`.
    async save({ get, post }, sent) {
      await post('/profile/update.php', sent);
      return (await get('/profile/hub.php?action=me')).data.editable;
    },
  },
  newcomer: {
    who: 'ibo',
    fields: signUpFields,
    sent: { username: 'liya_t', phone: '+251911556699', email: 'liya@example.org' },
    // Reads the tables directly, as the newcomer isn't signed in here. The chosen rank is taken
    // from `rank_requests`, so without such a request the join finds no row and the case fails.
    // The sponsor's code and the passwords are sent beside the fields and not compared.
    async save({ post }, sent) {
      const sponsor = await database.row(sql`select referral_code from members where handle = 'leader'`);
      const password = 'my shop 7';
      await post('/auth/signup_submit.php', { ...sponsor, ...sent, password, confirm_password: password });
      return (await database.row(sql`
        select m.*, handle as username, new_rank as rank from members m join rank_requests on member_id = m.id
        where handle = 'liya_t'`)) as Row;
    },
  },
  'public page': {
    who: 'ibo',
    fields: pageFields,
    // Uses the same action as the settings for coaching, with other fields: each case sends only
    // its own part of the profile.
    async save({ get, post }, sent) {
      await post('/profile/hub.php', { action: 'save', ...sent });
      return (await get('/profile/hub.php?action=me')).data.editable;
    },
  },
  'work of the portfolio': {
    who: 'ibo',
    fields: portfolioFields,
    // Pictures are uploaded before.
    sent: { image_url: '', images: [], is_current: false },
    // The stored addresses are in the fields whose names end in `raw`, and they are laid over
    // those of the item before comparing. As `kind` stands before the spread, a `kind` among the
    // fields would win over it.
    async save({ get, post }, sent) {
      const { id } = await post('/profile/hub.php', { action: 'item_save', kind: 'book', ...sent });
      const item = (await get('/profile/hub.php?action=me')).data.all_items.find((each: Row) => each.id === id);
      return { ...item, image_url: item.image_raw, images: item.images_raw, media_url: item.media_raw };
    },
  },
  testimonial: {
    who: 'ibo',
    fields: testimonialFields,
    sent: { author_photo: '', media_url: '', kind: 'text' },
    // The answer has the address under `media`, which is given back its name from the form. The
    // new testimonial has to be the first.
    async save({ get, post }, sent) {
      await post('/profile/hub.php', { action: 'testimonial_add', ...sent });
      const [{ media, ...said }] = (await get('/profile/hub.php?action=me')).data.all_testimonials;
      return { ...said, media_url: media };
    },
  },
  prospect: {
    who: 'ibo',
    fields: prospectFields,
    sent: { phone: '0911 55 66 77', gender: 'F', appointment_date: '2031-03-05T19:00:00' },
    read: { phone: '+251911556677' },
    // The number is stored in one form however it is typed: 0911 55 66 77 loses its spaces, and
    // its leading 0 gives way to +251.
    async save(phone, sent) {
      const { data } = await phone.post('/prospect/create.php', sent);
      const list = await phone.get('/prospect/list.php');
      return list.data.find(({ id }: Row) => id === data.id);
    },
  },
  task: {
    who: 'trainee',
    fields: taskFields,
    read: { due_date: '2031-03-05 19:00:00' },
    // The task is made with another title first and then updated, so this covers the call that
    // changes a task: "Old" must be gone afterwards.
    async save(phone, sent) {
      const { data } = await phone.post('/trainee/todo_create.php', { title: 'Old' });
      await phone.post('/trainee/todo_update.php', { id: data.id, ...sent });
      const list = await phone.get('/trainee/todo_list.php');
      return list.data.find(({ id }: Row) => id === data.id);
    },
  },
  'leader’s entry in the calendar': {
    who: 'leader',
    fields: entryFields,
    // The list is asked for March 2031, since the days and moments from `valueFor` all lie in it.
    // Another month there would need another one here.
    async save({ get, post }, sent) {
      const { event } = await post('/calendar/create.php', sent);
      const { events } = await get('/calendar/list.php?month=2031-03');
      return events.find(({ id }: Row) => id === event.id);
    },
  },
  'session in focus': {
    who: 'ibo',
    fields: sessionFields,
    // The session is said to have ended 400 days ago, counted in seconds. It is found in the table
    // by its `key`, which is itself one of the fields sent.
    async save({ post }, sent) {
      await post('/deep_work/sessions.php', { ...sent, ended_ago: 400 * 86_400 });
      return (await database.row(sql`select * from focus_sessions where key = ${sent.key}`)) as Row;
    },
  },
  'trainee’s report': {
    who: 'trainee',
    fields: traineeReportFields,
    async save({ get, post }, sent) {
      await post('/trainee/daily_report.php', sent);
      return (await get('/trainee/daily_report.php')).data[0];
    },
  },
  'IBO’s report': {
    who: 'ibo',
    fields: iboReportFields,
    sent: { receipt_url: '' }, // only a file that has been uploaded can stand there
    async save({ get, post }, sent) {
      await post('/ibo/daily_report.php', sent);
      return (await get('/ibo/daily_report.php')).data[0];
    },
  },
  'goal for a month': {
    who: 'ibo',
    fields: goalFields,
    sent: { bonus_screenshot: '' }, // only a file that has been uploaded can stand there
    // Two fields have other names in the list. A missing screenshot is turned into an empty text,
    // to equal the empty one that was sent.
    async save({ get, post }, sent) {
      await post('/goals/save.php', { goal_type: 'monthly', ...sent });
      const { bonusEarned, bonus_screenshot_url, ...goal } = (await get('/goals/list.php')).data.monthly;
      return { ...goal, bonus_earned: bonusEarned, bonus_screenshot: bonus_screenshot_url ?? '' };
    },
  },
  'life goal': {
    who: 'trainee',
    fields: lifeGoalFields,
    // The answer to the creation carries the list of goals, with the new one expected at its end.
    save: async ({ post }, sent) => (await post('/trainee/life_goals.php', { action: 'create', ...sent })).data.at(-1),
  },
  dream: {
    who: 'trainee',
    fields: dreamFields,
    async save({ get, post }, sent) {
      const { data } = await post('/dream/create.php', sent);
      return (await get('/dream/list.php')).data.find(({ id }: Row) => id === data.id);
    },
  },
  'habit’s plan': {
    who: 'trainee',
    fields: habitPlanFields,
    // The answer holds a single plan and not a list, so there is nothing to search.
    async save({ get, post }, sent) {
      await post('/habits/create.php', sent);
      return (await get('/habits/get.php')).data;
    },
  },
  journey: {
    who: 'ibo',
    fields: journeyFields,
    async save({ get, post }, sent) {
      await post('/journey/save.php', sent);
      return (await get('/journey/get.php')).data;
    },
  },
  routine: {
    who: 'ibo',
    fields: routineFields,
    // The call takes a list of routines, so the one record is wrapped for sending and taken out of
    // the list again.
    async save({ get, post }, sent) {
      await post('/journey90/routines.php', { action: 'save', routines: [sent] });
      return (await get('/journey90/routines.php')).data.routines[0];
    },
  },
  covenant: {
    who: 'trainee',
    fields: covenantFields,
    sent: { activities: ['a', 'b', 'c', 'd', 'e', 'f', 'g'] },
    // Seven activities are given where `valueFor` would make one, and they have to come back in
    // the same order. The agreement goes along with them but isn't compared.
    async save({ get, post }, sent) {
      await post('/mental_bank/save.php', { ...sent, is_agreed: 1 });
      return (await get('/mental_bank/get.php')).data.master;
    },
  },
  'work day of the Mental Bank': {
    who: 'leader',
    fields: workDayFields,
    read: { hours: [17.5, 0, 0, 0, 0, 0, 0] },
    // `valueFor` makes a list of one, 17.5, and the server fills it up to seven numbers with
    // zeros, which is what `read` expects. The hours are answered as `hours_data`.
    async save({ get, post }, sent) {
      await post('/mental_bank/daily.php', sent);
      const { daily } = (await get('/mental_bank/get.php')).data;
      return { ...daily, hours: daily.hours_data };
    },
  },
};

/** As forms with files send them: all as text. */
function formOf(sent: Row): FormData {
  // `append` turns every value that isn't a file into a string: true becomes "true" and 17.5
  // becomes "17.5", while the picture stays a file.
  const form = new FormData();
  for (const [name, value] of Object.entries(sent)) form.append(name, value);
  return form;
}
/**
 * Just the start of a GIF: its signature and a size of 2 by 2 pixels, with no image data after it.
 */
const picture = new File([Buffer.from('GIF89a\x02\0\x02\0', 'latin1')], 'a.gif');

test.each(Object.entries(cases))('every field of a %s that is sent comes back', async (_, each) => {
  const { who, fields, sent, read, save } = each;
  // Made once and used for both sending and comparing, so the two can't differ.
  const values = valuesFor(fields);
  const record = await save(await signIn(who), { ...values, ...sent });
  // Later spreads win. For the phone of a prospect that means: the made text gives way to the
  // number in `sent`, and that to the one in `read`. Fields that the record has beyond these are
  // ignored.
  expect(record).toMatchObject({ ...values, ...sent, ...read });
});

/** Without a case: what is said once or in passing, and what the tests of its feature read back. */
const said = [
  ...['answerFields', 'askFields', 'callToActionFields', 'chatFields', 'coachFields', 'commentFields', 'messageFields'],
  ...['decisionFields', 'refusalFields', 'paymentFields', 'purchaseFields', 'registrationFields', 'requestFields'],
  ...['guestFields', 'guestLinkFields', 'livePollFields', 'pinFields', 'questionFields', 'voiceFields'],
  ...['documentFields', 'draftFields', 'socialLimitFields', 'adviceFields', 'shownFields'],
];

test('every record that is described has its case', () => {
  // Takes lists and groups apart down to their single fields. It and `all` call each other, so a
  // group within a list within a group is opened as well.
  const within = (field: Field): Field[] =>
    field.kind === 'list' ? within(field.item) : field.kind === 'group' ? all(field.fields) : [field];
  const all = (fields: Described) => Object.values(fields).flatMap(within);
  // The set holds the field objects themselves, not their names. Spreading a description into a
  // case keeps those objects, but a copied field would count as another one.
  const sent = new Set(Object.values(cases).flatMap(({ fields }) => all(fields)));
  // Loads each module below `common` at once, so a new description is found without being listed
  // here, provided that its exported name ends in `Fields`.
  const files = import.meta.glob<Record<string, Described>>('../../common/**/*.ts', { eager: true });
  const described = Object.values(files).flatMap((file) =>
    Object.entries(file).filter(([name]) => /Fields$/.test(name)),
  );
  // Two may share a field, and a case may leave out what is chosen elsewhere.
  const isSent = (fields: Field[]) => fields.filter((field) => sent.has(field)).length >= fields.length / 2;
  // At least half of the fields must be in some case: of five, three are enough and two are not. A
  // description without fields counts as covered.
  const missing = described.filter(([, fields]) => !isSent(all(fields)));
  // Only the name is compared with `said`, so an entry there excuses each description of that
  // name, whichever module it is in. When this fails, the names that lack a case are shown.
  expect(missing.map(([name]) => name).filter((name) => !said.includes(name))).toEqual([]);
});
