import { toDate } from '../../../common/clock';
import { type Json, toObjects, toText } from '../../../common/json';
import { apiGet, apiPost } from '../../core/api';

export interface CoachMessage {
  id: number | undefined;
  /** "user" for the member; whoever else it names is the coach. */
  role: string;
  content: string;
  created_at: Date | undefined;
  thumb: string;
}

const wholeOr = <Otherwise>(value: unknown, otherwise: Otherwise): number | Otherwise =>
  /^\s*[-+]?\d+\s*$/.test(toText(value)) ? Number(value) : otherwise;

export const parseCoachMessage = (json: Json): CoachMessage => ({
  id: wholeOr(json.id, undefined),
  role: toText(json.role ?? json.title ?? 'assistant'),
  content: toText(json.content ?? json.message),
  created_at: toDate(json.created_at),
  thumb: toText(json.thumb),
});

/** How many questions a day has, and how many were asked. */
export interface CoachQuota {
  daily_limit: number;
  sent_today: number;
}

export const parseCoachQuota = (json: Json): CoachQuota => ({
  daily_limit: wholeOr(json.daily_limit, 5),
  sent_today: wholeOr(json.sent_today, 0),
});

export interface CoachPlanItem {
  title: string;
  detail: string;
}

export const parseCoachPlanItem = (json: Json): CoachPlanItem => ({
  title: toText(json.title),
  detail: toText(json.detail ?? json.message),
});

export const sendChat = (message: string): Promise<Json> =>
  apiPost('/v1/ai/coach.php', { action: 'chat', message }, { thinks: true });

export async function fetchHistory(): Promise<CoachMessage[]> {
  const { messages } = await apiGet('/v1/ai/coach.php', { action: 'history', limit: 30 });
  return toObjects(messages).map(parseCoachMessage);
}

export const fetchCredits = async (): Promise<CoachQuota> =>
  parseCoachQuota(await apiGet('/v1/ai/coach.php', { action: 'credits' }));

/** The server puts the tasks into the to-do list itself. */
export async function generatePlan(): Promise<CoachPlanItem[]> {
  const { plan } = await apiPost('/v1/ai/coach.php', { action: 'generate_plan' }, { thinks: true });
  return toObjects(plan).map(parseCoachPlanItem);
}

/** An empty thumb takes back what was thought of an answer. */
export const sendThumb = (id: number, thumb: string): Promise<Json> =>
  apiPost('/v1/ai/coach.php', { action: 'thumb', id, thumb });
