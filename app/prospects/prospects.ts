import { makeAutoObservable, observableRef } from 'mobx';
import { toDate, wallClock } from '../../common/clock';
import { namesOf } from '../../common/fields';
import { isObject, type Json, toObject, toObjects, toText } from '../../common/json';
import { plainSpelling } from '../../common/letters';
import { type Appointment, readAppointmentTag } from '../../common/prospects/appointmentMarker';
import { type ListedProspect, type ProspectField, prospectFields } from '../../common/prospects/prospect';
import { statusAfter } from '../../common/prospects/steps';
import { listPage, type Status } from '../../common/prospects/words';
import { ApiException, apiClient, apiGet, apiPost, onSaved, type Sending } from '../core/api';
import { isToday } from '../core/dates';
import { unlessGone } from '../core/unlessGone';
import { unsentTo } from '../core/unsent';

/** The statuses that the list works with; the server has more words for some of them. */
export type ListStatus =
  'new' | 'called' | 'no_answer' | 'registered' | 'progress' | 'nbo' | 'hp' | 'hold' | 'converted' | 'rejected';

const listStatuses: Record<string, ListStatus> = {
  new: 'new',
  contacted: 'called',
  called: 'called',
  no_answer: 'no_answer',
  registered: 'registered',
  progress: 'progress',
  nbo: 'nbo',
  hp: 'hp',
  hold: 'hold',
  joined: 'converted',
  activated: 'converted',
  customer: 'converted',
  ibo: 'converted',
  not_joined: 'rejected',
};
export const normalizeProspectStatus = (status: string): ListStatus => listStatuses[status.toLowerCase()] ?? 'new';

/** The name of the draft of somebody new. */
export const newProspect = 'new_prospect';

/** A field by the name that our server has for it, and what others have called it. */
type Names = readonly [keyof ListedProspect, ...string[]];

/** The first of these fields that holds a text. */
function firstTextOf(json: Json, keys: Names, otherwise = ''): string {
  for (const key of keys) {
    const value = json[key];
    if (value === undefined || value === null) continue;
    const text = String(value).trim();
    if (text && text !== 'null') return text;
  }
  return otherwise;
}

const otherNames: { readonly [Name in ProspectField]?: readonly string[] } = {
  full_name: ['fullName', 'name', 'first_name', 'firstName'],
  phone: ['phone_number', 'phoneNumber', 'mobile', 'tel'],
  email: ['email_address', 'emailAddress'],
  gender: ['sex'],
  country: ['nation'],
  city: ['town', 'location'],
  profession: ['occupation', 'job', 'work'],
  education: ['edu', 'study'],
  dream: ['goal', 'aspiration'],
  challenge: ['problem', 'pain'],
  source: ['channel'],
};
const names = namesOf(prospectFields);
const fieldNames = names.map((name): [ProspectField, Names] => [name, [name, ...(otherNames[name] ?? [])]]);

export function firstIntOf(json: Json, keys: readonly string[]): number | undefined {
  for (const key of keys) {
    const value = json[key];
    if (typeof value === 'number') return Math.trunc(value);
    if (typeof value === 'string' && /^[-+]?\d+$/.test(value)) return Number(value);
  }
  return undefined;
}

function firstDateOf(json: Json, keys: readonly string[]): Date | undefined {
  for (const key of keys) {
    const date = json[key] && toDate(json[key]);
    if (date) return date;
  }
  return undefined;
}

const olderAppointmentKeys = [
  'appointmentDate',
  'appt_date',
  'scheduled_at',
  'followup_date',
  'followupDate',
  'followup',
  'appointment_at',
  'appointment_datetime',
  'appointment_time',
  'meeting_date',
  'meeting_at',
  'scheduled_date',
  'scheduled_for',
  'date_of_appointment',
  'appt',
  'next_followup',
  'next_followup_date',
];
const alternativeKeys = [
  'alt_date',
  'altDate',
  'alternate_date',
  'alternate_at',
  'alt_appointment_date',
  'alt_scheduled_at',
  'alt_followup_date',
];

function intakeOf(value: unknown): Json {
  if (isObject(value)) return value;
  if (typeof value !== 'string' || !value.trim().startsWith('{')) return {};
  try {
    const decoded = JSON.parse(value);
    return toObject(decoded);
  } catch {
    return {};
  }
}

const appointmentTagIn = (json: Json) => readAppointmentTag(firstTextOf(json, ['notes', 'note', 'call_note']));

// For who needs no more of hundreds of rows: a whole record of each takes slow phones a while.
export const idIn = (json: Json): number | undefined => firstIntOf(json, ['id', 'prospect_id', 'prospectId']);
export const nameIn = (json: Json): string => firstTextOf(json, ['full_name', ...(otherNames.full_name ?? [])]);
export const appointmentIn = (json: Json, tag?: Appointment): Date | undefined =>
  firstDateOf(json, ['appointment_date', 'next_followup_at']) ??
  (tag ?? appointmentTagIn(json)).appointmentDate ??
  firstDateOf(json, olderAppointmentKeys);

const searchedFields = names.filter((name) => prospectFields[name].searched);

/** A person whom a member is inviting, as the lists hold it. Its appointment is one moment, or none. */
export class ProspectRecord {
  id: number | undefined;
  idText: string;
  /** What the member has written down, by the server's names. */
  readonly fields: Readonly<Record<ProspectField, string>>;
  fullName: string;
  phone: string;
  email: string;
  country: string;
  city: string;
  profession: string;
  education: string;
  source: string;
  dream: string;
  challenge: string;
  gender: string;
  socialMedia: string;
  need: string;
  want: string;
  meetingType: string;
  appointmentDate: Date | undefined;
  altDate: Date | undefined;
  createdAt: Date;
  /** Free notes, without the appointment that travels in front of them. */
  notes: string;
  status: ListStatus;
  /** The same as the server has it, which tells more of them apart. */
  storedStatus: string;
  /** The appointment is over: ticked off in the agenda, or the prospect has decided since. */
  appointmentDone: boolean;
  ownerName: string;
  heat: string;
  lastContactAt: Date | undefined;
  contactCount: number;
  /** Wants no calls and messages, and is nobody's work for today. */
  noContact: boolean;
  /** Nobody has called or written yet, however far the prospect came alone. */
  isUncalled: boolean;
  intakeAnswers: { q: string; a: string }[];
  /** False for one from a list that has long texts: it holds their beginnings. */
  isWhole: boolean;
  private searched: string | undefined;

  constructor(readonly json: Json) {
    const marker = appointmentTagIn(json);
    const intake = json.intake_answers ? intakeOf(json.intake_answers) : {};
    const status = firstTextOf(json, ['status'], 'new');
    this.id = idIn(json);
    this.idText = firstTextOf(json, ['id']);
    const known: Partial<Record<ProspectField, string>> = {
      profession: toText(intake.occupation).trim(),
      education: toText(intake.education).trim(),
    };
    const fields: Partial<Record<ProspectField, string>> = {};
    for (const [name, keys] of fieldNames) fields[name] = firstTextOf(json, keys, known[name]);
    this.fields = fields as Record<ProspectField, string>;
    ({
      full_name: this.fullName,
      phone: this.phone,
      email: this.email,
      country: this.country,
      city: this.city,
      profession: this.profession,
      education: this.education,
      source: this.source,
      dream: this.dream,
      challenge: this.challenge,
      gender: this.gender,
      social_media: this.socialMedia,
      need: this.need,
      want: this.want,
    } = this.fields);
    this.meetingType = marker.meetingType;
    this.appointmentDate = appointmentIn(json, marker);
    this.altDate = marker.altDate ?? firstDateOf(json, alternativeKeys);
    this.createdAt = firstDateOf(json, ['created_at', 'createdAt', 'date']) ?? new Date();
    this.notes = marker.notes;
    this.status = normalizeProspectStatus(status);
    this.storedStatus = status;
    this.appointmentDone = json.appointment_done === true;
    this.ownerName = firstTextOf(json, ['owner_name', 'sponsor_name']);
    this.heat = firstTextOf(json, ['heat']).toLowerCase();
    this.lastContactAt = firstDateOf(json, ['last_contact_at']);
    this.contactCount = firstIntOf(json, ['contact_count']) ?? 0;
    this.noContact = json.no_contact === true;
    this.isUncalled = json.called !== true && !this.noContact;
    this.isWhole = json.more !== true;
    this.intakeAnswers = toObjects(intake.answers).map((answer) => ({
      q: toText(answer.q).trim(),
      a: toText(answer.a).trim(),
    }));
  }

  /** All that a search looks through, beside the phone, spelled plainly. Keyboards put a blank behind a chosen word. */
  get searchText(): string {
    this.searched ??= plainSpelling(searchedFields.map((name) => `${this.fields[name]} `).join('\n')).replace(
      / +/g,
      ' ',
    );
    return this.searched;
  }

  get hasAppointment(): boolean {
    return this.appointmentDate !== undefined;
  }
  get isAppointmentToday(): boolean {
    return this.appointmentDate !== undefined && isToday(this.appointmentDate);
  }
  /** Somebody still has to keep the appointment. */
  get isAppointmentOpen(): boolean {
    return this.hasAppointment && !this.appointmentDone && this.status !== 'hold' && !this.noContact;
  }
  get isAppointmentOverdue(): boolean {
    return this.isAppointmentOpen && (this.appointmentDate as Date).getTime() < Date.now();
  }
  get isAppointmentUpcoming(): boolean {
    return this.isAppointmentOpen && !this.isAppointmentOverdue && !this.isAppointmentToday;
  }
  /** Whole days since an overdue appointment. */
  get daysOverdue(): number {
    if (!this.appointmentDate || !this.isAppointmentOverdue) return 0;
    return Math.trunc((Date.now() - this.appointmentDate.getTime()) / 86_400_000);
  }
}

const read = new WeakMap<Json, ProspectRecord>();
/** The same record for the same row, however often it is asked for. */
export function prospectFromJson(json: Json): ProspectRecord {
  const record = read.get(json) ?? new ProspectRecord(json);
  read.set(json, record);
  return record;
}

const listKeys = ['data', 'prospects', 'items', 'list', 'records', 'rows', 'results', 'prospects_list'];

function listIn(answer: Json): Json[] | undefined {
  for (const key of listKeys) {
    const value = answer[key];
    if (Array.isArray(value)) return toObjects(value);
    const inner = isObject(value) && listKeys.find((name) => Array.isArray(value[name]));
    if (inner) return toObjects(value[inner]);
  }
  return undefined;
}

interface Whose {
  scope?: 'own' | 'team';
  /** One member of the own team. */
  ownerId?: string | number;
  /** One leg of it. */
  legId?: number;
}

/** The own list as the phone knows it. Rows are replaced, never changed, so who holds one sees when it is old. */
interface OwnList {
  userId: number;
  readAt: number;
  asOf: string;
  /** False while only the top of a long list has arrived. */
  whole: boolean;
  rows: Map<number, Json>;
}
const known = makeAutoObservable({ list: undefined as OwnList | undefined }, { list: observableRef });
const userId = () => apiClient.currentUser?.id ?? 0;
const ownList = (): OwnList | undefined => (known.list?.userId === userId() ? known.list : undefined);

/** Most members have no more. */
const topSize = 150;
async function askOwn(query: Json): Promise<{ answer: Json; rows: [number, Json][] }> {
  const answer = await apiGet('/v1/prospect/list.php', { status: 'all', limit: listPage, scope: 'own', ...query });
  return { answer, rows: (listIn(answer) ?? []).map((row) => [row.id, row]) };
}

/** Asks only for what has changed, which spares slow phones most of a long list. Nothing when that does not suffice. */
async function readChanges(before: OwnList): Promise<OwnList | undefined> {
  const { answer, rows } = await askOwn({ since: before.asOf });
  if (rows.length === listPage) return undefined;
  const list = { ...before, asOf: answer.as_of, rows: new Map([...(ownList() ?? before).rows, ...rows]) };
  return list.rows.size === answer.total ? list : undefined; // else some were deleted elsewhere
}

/** Long lists arrive in pages, the top as the app shows it first. */
async function readWhole(): Promise<OwnList> {
  const base = { userId: userId(), readAt: Date.now() };
  const { answer, rows } = await askOwn({ limit: topSize, order: 'list' });
  const list = { ...base, asOf: answer.as_of, whole: true, rows: new Map(rows) };
  if (rows.length < answer.total) {
    if (!ownList()) {
      keepList({ ...list, whole: false });
      // The top is drawn first: reading the rest takes slow phones a while.
      await new Promise((drawn) => setTimeout(drawn, 100));
    }
    const pages = Array.from({ length: Math.ceil(answer.total / listPage) }, (_, page) =>
      askOwn({ offset: page * listPage }),
    );
    list.rows = new Map([...rows, ...(await Promise.all(pages)).flatMap((page) => page.rows)]);
  }
  return list;
}

/** Unless another member has signed in meanwhile. */
function keepList(list: OwnList): void {
  if (list.userId === userId()) known.list = list;
}

async function readOwnProspects(): Promise<Json[]> {
  const before = ownList();
  const isFresh = before?.whole && Date.now() - before.readAt < 6 * 3_600_000;
  const list = (isFresh && (await readChanges(before))) || (await readWhole());
  keepList(list);
  return [...list.rows.values()];
}

/** One reading at a time; whoever asks meanwhile gets the next, which knows all that happened before. */
let reading: { userId: number; now: Promise<Json[]>; next?: Promise<Json[]> } | undefined;
function fetchOwnProspects(): Promise<Json[]> {
  if (reading?.userId !== userId()) {
    const begun = { userId: userId(), now: readOwnProspects() };
    reading = begun;
    const over = () => {
      if (reading === begun) reading = undefined;
    };
    begun.now.then(over, over);
    return begun.now;
  }
  reading.next ??= reading.now.catch(() => {}).then(fetchOwnProspects);
  return reading.next;
}

/** For a screen that opens: a reading that has just begun will do. */
export const openOwnProspects = (): Promise<Json[]> =>
  reading?.userId === userId() ? reading.now : fetchOwnProspects();

/**
 * The own prospects as last read, in the order in which they came. Views that read them follow every change that this
 * phone makes. `whole` is false while the rest of a long list is on its way.
 */
export const lastOwnProspects = (): { rows: Json[]; whole: boolean } => {
  const list = ownList();
  return { rows: [...(list?.rows.values() ?? [])], whole: list?.whole ?? false };
};

/**
 * What is known of a prospect, in a list or with the history, as the member has saved it while that is on its way. For
 * showing only: what they change next begins with the record itself.
 */
export function asSaved(prospect: Json): Json {
  const saves = unsentTo('/v1/prospect/', { id: prospect.id });
  if (!saves.length) return prospect;
  const saved: Json = Object.assign({}, ...saves);
  const { next_at: next = saved.appointment_date } = saved;
  const contacts = saves.filter(({ action }) => action === 'contact');
  const last = saves.findLast(({ action }) => action === 'contact' || action === 'outcome');
  return {
    ...prospect,
    ...Object.fromEntries([...names, 'notes'].flatMap((name) => (name in saved ? [[name, saved[name]]] : []))),
    status: saves.reduce<Status>(
      (before, { result, status = before }) => (result ? statusAfter(result, before) : status),
      prospect.status,
    ),
    ...(next !== undefined && {
      appointment_date: next,
      next_followup_at: next,
      appointment: next,
      appointment_done: false,
    }),
    ...(last && {
      last_contact_at: wallClock(new Date(last.at)),
      contact_count: Math.max(1, (prospect.contact_count ?? 0) + contacts.length),
    }),
  };
}
export const savedProspect = ({ json }: ProspectRecord): ProspectRecord => prospectFromJson(asSaved(json));

/**
 * The phone's reminders go with the appointment, whichever screen has changed it. Without a row there is none to keep any
 * more, as when the prospect is gone.
 */
export function followAppointment(id: number, row?: Json): void {
  const told = ['appointment_date', 'appointment_done', 'no_contact', 'status', 'full_name', 'phone'];
  const before = ownList()?.rows.get(id);
  if (before && row && told.every((key) => before[key] === row[key])) return;
  import('../daily_work/reminders').then(
    ({ remindOfAppointment }) => remindOfAppointment(id, row && prospectFromJson(row)),
    () => {}, // the agenda makes up for it on the day
  );
}

/** Takes over what the server says of one of them after a change. */
function keepOwn(row: unknown): void {
  if (!isObject(row)) return;
  followAppointment(row.id, row);
  const list = ownList();
  if (list) keepList({ ...list, rows: new Map([...list.rows, [row.id, row]]) });
}
function forgetOwn(ids: readonly number[]): void {
  for (const id of ids) followAppointment(id);
  const list = ownList();
  if (list) keepList({ ...list, rows: new Map([...list.rows].filter(([id]) => !ids.includes(id))) });
}

/** The own prospects, or those of a member or a leg below, as the server sends them. */
export async function fetchProspects({ scope = 'own', ownerId, legId = 0 }: Whose = {}): Promise<Json[]> {
  if (scope === 'own' && (!ownerId || Number(ownerId) === apiClient.currentUser?.id)) return fetchOwnProspects();
  const found: Json[] = [];
  while (found.length < 5000) {
    const answer = await apiGet('/v1/prospect/list.php', {
      status: 'all',
      limit: listPage,
      offset: found.length || undefined,
      scope,
      owner_id: ownerId || undefined,
      leg_id: legId > 0 ? legId : undefined,
    });
    const rows = listIn(answer) ?? [];
    found.push(...rows);
    if (rows.length < listPage) break;
  }
  return found;
}

interface Changes {
  notes?: string;
  /** Goes below the notes, whatever they are by now. */
  addNote?: string;
  status?: string;
  /** The new appointment; the server moves everything that tells of it, and keeps the alternative and the type. */
  date?: Date;
  /** How these were when the member decided. */
  was?: Json;
}

/** What another phone has deleted or changed shows in this one's list as soon as the server says so. */
async function about(id: number, asked: Promise<Json>): Promise<Json> {
  try {
    return await asked;
  } catch (error) {
    const { statusCode } = error instanceof ApiException ? error : {};
    if (statusCode === 404) forgetOwn([id]);
    if (statusCode === 409) fetchOwnProspects().catch(() => {});
    throw error;
  }
}

const nameOf = (id: number): string | undefined => ownList()?.rows.get(id)?.full_name;

/** Adds a prospect, or changes what is given of the one with this id. */
export async function saveProspect(fields: Json, id?: number): Promise<Json> {
  const answer = id
    ? await about(id, apiPost('/v1/prospect/update.php', { ...fields, id }, { about: nameOf(id) }))
    : await apiPost('/v1/prospect/create.php', fields);
  keepOwn(answer.data);
  return toObject(answer.data);
}

/** Changes what is given and nothing else. */
export function updateProspect(id: number, { notes, addNote, status, date, was }: Changes): Promise<Json> {
  const at = date && wallClock(date);
  return saveProspect(
    {
      ...(notes !== undefined && { notes }),
      ...(addNote && { add_note: addNote }),
      ...(status !== undefined && { status }),
      ...(at && { followup_date: at, appointment_date: at }),
      ...(was && { was }),
    },
    id,
  );
}

/** A status that the member has chosen over the one that they saw. */
export const changeStatus = ({ id = 0, storedStatus }: ProspectRecord, status: string, addNote = ''): Promise<Json> =>
  updateProspect(id, { status, addNote, was: { status: storedStatus } });

export async function deleteProspectRequest(id: number): Promise<void> {
  await unlessGone(about(id, apiPost('/v1/prospect/delete.php', { id })));
  forgetOwn([id]);
}

/** Joins records of one number into the one that is kept, with the notes and the history of all. */
export async function mergeProspects(keepId: number, mergeIds: number[]): Promise<void> {
  const answer = await apiPost('/v1/prospect/duplicates.php', {
    action: 'merge',
    keep_id: keepId,
    merge_ids: mergeIds,
  });
  forgetOwn(mergeIds);
  keepOwn(answer.data);
}

/** A prospect's detail: `prospect`, `presentation`, `counts`, `timeline` and `presentation_link`. */
export async function fetchProspectActivity(id: number): Promise<Json> {
  const before = ownList()?.rows.get(id);
  const answer = await about(id, apiGet('/v1/prospect/activity.php', { id }));
  // The list shows what came with it, too, unless it has learnt of something newer meanwhile.
  if (before && before === ownList()?.rows.get(id)) keepOwn(answer.listed);
  return answer;
}

/** An own prospect with all its texts. */
export async function fetchWholeProspect(id: number): Promise<ProspectRecord> {
  const { listed } = await fetchProspectActivity(id);
  return prospectFromJson(toObject(listed));
}

const activityPath = '/v1/prospect/activity.php';
/** One action on a prospect (`action` and what it needs); answers with the detail as it is afterwards. */
export const postProspectActivity = (body: Json, sending?: Sending): Promise<Json> =>
  about(body.id, apiPost(activityPath, body, { about: nameOf(body.id), ...sending }));

/**
 * Gives `follow` the detail of each prospect after such an action, whatever page or sheet that was tapped in, and however late
 * it arrives.
 */
export const onProspectAction = (follow: (detail: Json) => unknown): (() => void) =>
  onSaved((path, _, answer) => void (path === activityPath && isObject(answer.prospect) && follow(answer)));
onProspectAction(({ listed }) => keepOwn(listed));
