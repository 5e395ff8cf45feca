import { type ListedJourney, type ListedLesson, type ListedModule, lessonMedia } from '../../common/academy/course';
import { namesOf } from '../../common/fields';
import { leads, seesEverybody } from '../../common/leaders';
import { type Language, languages } from '../../common/words';
import type { Connection } from '../core/database';
import { dayOf, startOf, today } from '../core/days';
import { flagIn, idIn, oneOfIn, type Sent, wholeIn } from '../core/fields';
import { get, type Me, post, Refusal } from '../core/http';
import { tappedAt } from '../core/late';
import { columns, joined, type Sql, sql } from '../core/sql';
import { byLanguage, firstOf } from '../core/texts';
import { mainContentIsOpen } from '../home/contentAccess';
import { companyRank } from '../network/ranks';

/** SQL that is true for the modules that this member may change: leaders have their own, administrators the main ones. */
export const mayChange = (me: Me): Sql =>
  seesEverybody(me) ? sql`true` : sql`(m.owner_id is not distinct from ${me.id} and ${me.role === 'leader'})`;

/** SQL that is true when whoever has made a module `m` may still show it. */
const ownerStays = sql`exists (select from members o where o.id = m.owner_id and o.status <> 'blocked')`;

/** Of the leaders' own modules, administrators see those of one leader at a time: there may be hundreds. */
const modulesOf = (me: Me, language: Language, leader: number) => sql`
  select m.id, m.place as order_index, m.code, m.icon, m.color, m.cover_url, m.unlock_mode, m.min_rank, m.prereq_id,
    words.*, coalesce((select full_name from members where id = m.owner_id), '') as leader, ${mayChange(me)} as can_edit
  from academy_modules m, lateral (
    select ${firstOf(sql`t.title`, language)} as title, ${firstOf(sql`t.subtitle`, language)} as subtitle,
      ${firstOf(sql`t.description`, language)} as description
    from academy_module_texts t where t.module_id = m.id) words
  where case when m.owner_id is null then m.is_for_all or ${mainContentIsOpen(me, 'academy')}
    when ${seesEverybody(me)} then m.owner_id in (${me.id}, ${leader}::int)
    else m.owner_id = ${me.id} or m.owner_id = any((select upline from members where id = ${me.id})::int[]) and ${ownerStays} end
  order by m.owner_id is not null, m.place, m.id`;

const mediaNames = namesOf(lessonMedia);
/** Of a lesson that is not open: `undefined` stays out of the answer. */
const noMedia = Object.fromEntries(mediaNames.map((name) => [name, undefined])) as Partial<ListedLesson>;

/** SQL that is true for a lesson `l` that is meant for this member; whoever may change a training sees all of it. */
const isFor = (me: Me): Sql => sql`
  (l.readers in ('all', ${me.role === 'trainee' ? 'trainee' : 'ibo'})
    or exists (select from academy_modules m where m.id = l.module_id and ${mayChange(me)}))`;

/**
 * One that has nothing but its title is still being made: only who leads sees it. For whoever `wasTrainee` those for trainees
 * come too, to tell what was reached with them.
 */
const lessonsOf = (me: Me, language: Language, modules: number[], wasTrainee: boolean) => sql`
  select ${isFor(me)} as is_own, l.readers <> 'ibo' as is_for_trainees, l.id, l.module_id, l.place as order_index, l.no_skip, l.thumbnail_url, words.title, words.description, words.langs,
    words.descriptions,
    coalesce(media.language, words.language, 'am') as lang, coalesce(media.duration, '') as duration,
    ${joined(mediaNames.map((name) => sql`coalesce(${columns([name], 'media')}, '') as ${columns([name])}`))},
    coalesce(p.position, 0) as watch_seconds, p.completed_at is not null as is_completed,
    p.lesson_id is not null as is_begun, coalesce(${dayOf(sql`p.completed_at`)} = ${today}, false) as is_of_today
  from academy_lessons l
  cross join lateral (
    select ${firstOf(sql`t.title`, language)} as title, ${firstOf(sql`t.description`, language)} as description,
      (array_agg(t.language order by ${byLanguage(language)}) filter (where t.title <> ''))[1] as language,
      coalesce(array_agg(t.language) filter (where t.title <> ''), '{}') as langs,
      coalesce(jsonb_object_agg(t.language, t.description) filter (where t.description <> ''), '{}') as descriptions
    from academy_lesson_texts t where t.lesson_id = l.id) words
  left join lateral (
    select * from academy_lesson_texts t
    where t.lesson_id = l.id and t.video_url || t.audio_url || t.content || t.attachment_url <> ''
    order by ${byLanguage(language)} limit 1) media on true
  left join lesson_progress p on p.lesson_id = l.id and p.member_id = ${me.id}
  where l.module_id = any(${modules}::int[]) and (${isFor(me)} or ${wasTrainee} and l.readers = 'trainee')
    and (${leads(me)} or media.language is not null or words.description <> '')
  order by l.place, l.id`;

interface StoredLesson extends Required<ListedLesson> {
  is_own: boolean;
  is_for_trainees: boolean;
  is_begun: boolean;
  is_of_today: boolean;
}

/**
 * A lesson opens when the one before it is done; of a daily module, no more than one a day. Once begun it stays open,
 * whatever is put before it meanwhile. `lessons` has those, too, that were done as a trainee.
 */
function withLocks(
  lessons: StoredLesson[],
  module: Pick<ListedModule, 'unlock_mode' | 'can_edit'>,
  isOpen: boolean,
  isOpenToAll: boolean,
): ListedLesson[] {
  const isDaily = module.unlock_mode === 'daily';
  const hadToday = isDaily && lessons.some((lesson) => lesson.is_of_today);
  const own = lessons.filter(({ is_own }) => is_own);
  return own.map((stored, i) => {
    const { is_own, is_for_trainees, is_of_today, is_begun, descriptions, ...lesson } = stored;
    const before = lessons[lessons.indexOf(stored) - 1];
    const isNext = !lesson.is_completed && (!before || before.is_completed);
    const is_unlocked = isOpenToAll || (isOpen && (is_begun || (isNext && !hadToday)));
    return {
      ...lesson,
      day: isDaily ? i + 1 : null,
      is_unlocked,
      unlock_at: isOpen && isNext && !is_unlocked ? 'tomorrow' : null,
      has_video: lesson.video_url !== '',
      has_audio: lesson.audio_url !== '',
      has_text: lesson.content !== '',
      has_attachment: lesson.attachment_url !== '',
      ...(module.can_edit && { descriptions }),
      ...(!is_unlocked && noMedia),
    };
  });
}

const percent = (part: number, whole: number) => (whole ? Math.floor((100 * part) / whole) : 0);

const ownTexts = [
  { language: 'am', title: 'የቡድናችን ስልጠና', subtitle: 'ከሊደርዎ' },
  { language: 'en', title: 'Our team’s training', subtitle: 'From your leader' },
  { language: 'om', title: 'Leenjii garee keenyaa', subtitle: 'Hogganaa kee irraa' },
  { language: 'ti', title: 'ስልጠና ጉጅለና', subtitle: 'ካብ መራሒኹም' },
];

/** Leaders add lessons to trainings: so each has one to begin with. Their team sees it once it has a lesson. */
export const beginOwn = (db: Connection, { id, role }: Me) =>
  db.rows(sql`
    with own as (
      insert into academy_modules (owner_id, code) select ${id}::int, 'team'
      where ${role === 'leader'} and not exists (select from academy_modules where owner_id = ${id})
      on conflict do nothing returning id)
    insert into academy_module_texts (module_id, language, title, subtitle)
    select id, t.* from own, jsonb_to_recordset(${JSON.stringify(ownTexts)}::jsonb) t (language text, title text, subtitle text)`);

/** The trainings that a member sees, with what is open, and what comes next. */
export async function journeyOf(db: Connection, me: Me, language: Language, leader = 0): Promise<ListedJourney> {
  if (me.role === 'leader') await beginOwn(db, me);
  const member = await db.row(sql`
    select company_rank as rank, coalesce(ibo_since > created_at, false) as was_trainee
    from members where id = ${me.id}`);
  const rank = companyRank(member?.rank ?? 'CT');
  type Stored = Omit<ListedModule, 'min_rank'> & { min_rank: string | null; prereq_id: number | null };
  const rows = await db.rows<Stored>(modulesOf(me, language, leader));
  const ids = rows.map(({ id }) => id);
  const all = await db.rows<StoredLesson>(lessonsOf(me, language, ids, member?.was_trainee ?? false));
  const lessonsIn = (id: number) => all.filter((lesson) => lesson.module_id === id && lesson.is_own);
  const areDone = (lessons: StoredLesson[]) => lessons.every((lesson) => lesson.is_completed);
  const isDone = (id: number) => {
    const asTrainee = all.filter((lesson) => lesson.module_id === id && lesson.is_for_trainees);
    return areDone(lessonsIn(id)) || (member?.was_trainee && asTrainee.length > 0 && areDone(asTrainee));
  };

  const modules = rows
    .map(({ prereq_id, min_rank, ...module }): ListedModule => {
      const lessons = lessonsIn(module.id);
      const completed_count = lessons.filter((lesson) => lesson.is_completed).length;
      const least = companyRank(min_rank);
      const first = rows.find(({ id }) => id === prereq_id);
      // Whoever has begun goes on, also when a lesson was added to what comes first.
      const isBegun = lessons.some(({ is_begun }) => is_begun);
      const waitsFor = first && !isDone(first.id) && !isBegun ? first.title : '';
      const lock =
        least && least.id > (rank?.id ?? 0)
          ? (['rank', least.name] as const)
          : waitsFor
            ? (['prereq', waitsFor] as const)
            : undefined;
      const is_unlocked = leads(me) || !lock;
      return {
        ...module,
        min_rank: least?.id ?? null,
        min_rank_code: min_rank,
        prereq_code: first?.code ?? null,
        lessons_count: lessons.length,
        completed_count,
        progress_percent: percent(completed_count, lessons.length),
        is_complete: lessons.length > 0 && completed_count === lessons.length,
        is_unlocked,
        lock_reason: (!is_unlocked && lock?.[0]) || null,
        lock_text: (!is_unlocked && lock?.[1]) || '',
        lessons: withLocks(
          all.filter((lesson) => lesson.module_id === module.id && (lesson.is_own || lesson.is_completed)),
          module,
          is_unlocked,
          leads(me),
        ),
      };
    })
    .filter((module) => module.lessons_count || module.can_edit);

  const shown = modules.flatMap((module) => module.lessons);
  const next = shown.find((lesson) => lesson.is_unlocked && !lesson.is_completed);
  const module = modules.find(({ id }) => id === next?.module_id);
  const completed = shown.filter((lesson) => lesson.is_completed).length;
  return {
    modules,
    ...(next && {
      next: {
        lesson_id: next.id,
        module_id: next.module_id,
        module_title: module?.title ?? '',
        module_icon: module?.icon ?? '',
        title: next.title,
        day: next.day,
      },
    }),
    rank_code: member?.rank ?? '',
    is_manager: leads(me),
    summary: { lessons: shown.length, completed, percent: percent(completed, shown.length) },
  };
}

/** A language that was chosen: of the reader, or of what is being saved. */
export const languageIn = (sent: Sent, otherwise: Language): Language => oneOfIn(sent, 'lang', languages, otherwise);

/** Leaders who have lessons of their own, for administrators to choose from. */
const leadersWithLessons = (db: Connection): Promise<{ id: number; name: string }[]> =>
  db.rows(sql`
    select id, full_name as name from members o where exists (
      select from academy_modules m join academy_lessons l on l.module_id = m.id where m.owner_id = o.id)
    order by full_name, id`);

get('/v1/academy/list.php', async ({ db, me, query, language }) => ({
  success: true,
  ...(await journeyOf(db, me, languageIn(query, language), idIn(query, 'leader'))),
  ...(seesEverybody(me) && { leaders: await leadersWithLessons(db) }),
}));

export const lessonNotFound = {
  am: 'ይህ ትምህርት አልተገኘም።',
  en: 'This lesson was not found.',
  om: 'Barnoonni kun hin argamne.',
  ti: 'እዚ ትምህርቲ ኣይተረኽበን።',
};
const isLocked = {
  am: 'ይህ ትምህርት ገና አልተከፈተም።',
  en: 'This lesson is not open yet.',
  om: 'Barnoonni kun ammallee hin banamne.',
  ti: 'እዚ ትምህርቲ ገና ኣይተኸፍተን።',
};

/** Where a member is in a lesson, or that it is done: which stays, whatever comes late. */
post('/v1/academy/progress.php', async ({ db, me, body, language }) => {
  const id = idIn(body, 'lesson_id');
  const isCompleted = flagIn(body, 'completed');
  const position = wholeIn(body, 'position') ?? 0;
  const duration = wholeIn(body, 'duration') ?? 0;
  // What was begun was open: so what players send all the time need not look at the whole journey.
  const begun =
    !isCompleted &&
    (await db.row(sql`
      update lesson_progress set duration = ${duration},
        position = case when completed_at is null then ${position} else position end
      where member_id = ${me.id} and lesson_id = ${id} returning lesson_id`));
  if (begun) return { success: true };

  const owner = await db.row(sql`
    select owner_id as id from academy_modules where id = (select module_id from academy_lessons where id = ${id})`);
  const { modules } = await journeyOf(db, me, language, owner?.id ?? 0);
  const module = modules.find(({ lessons }) => lessons.some((lesson) => lesson.id === id));
  const lesson = module?.lessons.find((each) => each.id === id);
  if (!module || !lesson) throw new Refusal(404, lessonNotFound);
  if (!lesson.is_unlocked) throw new Refusal(403, isLocked);
  // It may have waited for the network over night. Two of a daily training are never of one day, and of the days before
  // today only one is left to be filled.
  const dayAfterLast = sql`(
    select ${startOf(sql`${dayOf(sql`max(p.completed_at)`)} + 1`)}
    from lesson_progress p join academy_lessons l on l.id = p.lesson_id
    where p.member_id = ${me.id} and l.module_id = ${module.id})`;
  const doneAt =
    module.unlock_mode === 'daily'
      ? sql`least(now(), greatest(${tappedAt(body)}, ${dayAfterLast}, ${startOf(sql`${today} - 1`)}))`
      : tappedAt(body);
  await db.rows(sql`
    insert into lesson_progress as kept (member_id, lesson_id, position, duration, completed_at)
    values (${me.id}, ${id}, ${position}, ${duration}, case when ${isCompleted} then ${doneAt} end)
    on conflict (member_id, lesson_id) do update set position = excluded.position, duration = excluded.duration,
      completed_at = coalesce(kept.completed_at, excluded.completed_at)`);
  const completed_count = module.completed_count + (isCompleted && !lesson.is_completed ? 1 : 0);
  const { lessons_count } = module;
  return {
    success: true,
    module: { id: module.id, completed_count, lessons_count, is_complete: completed_count === lessons_count },
  };
});
