import { toDate } from '../../../common/clock';
import { isObject, type Json, type JsonOf, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import type { CompanyRank } from '../../../common/network/companyRanks';
import type { ListedRankRequest } from '../../../common/network/rankRequest';
import { parseCompanyRank, parseRankLevel, type RankLevel } from './rankService';

/** One of the legs A to D. */
export interface LegRankProgress {
  leg: string;
  /** How many IBOs stand in it. */
  count: number;
  /** The highest level that one of them has reached; below 1 while nobody has begun. */
  best: number;
  best_rank: RankLevel | undefined;
}

/** Somebody whom the member has recruited. */
export interface RankRecruit {
  id: number;
  name: string;
  photo: string;
  /** Empty until the member has chosen one. */
  leg: string;
  rank: RankLevel;
  team_size: number;
  /** The leg has come from a link, and stays. */
  locked: boolean;
}

/** A change of the company rank that waits, or was refused. */
interface CompanyRankChange {
  rank: CompanyRank;
  /** The reviewer's reason. */
  note: string;
}

const noCompanyRank: CompanyRank = { id: 0, code: '', name: '' };
const companyRankOf = (value: unknown) => parseCompanyRank(value) ?? noCompanyRank;
const levelOrNone = (value: unknown) => (isObject(value) ? parseRankLevel(value) : undefined);

const parseCompanyRankChange = (value: unknown): CompanyRankChange | undefined =>
  isObject(value) ? { rank: companyRankOf(value.rank), note: toText(value.note) } : undefined;

export type MyRank = ReturnType<typeof parseMyRank>;

export function parseMyRank(answer: Json) {
  /** None at the top. */
  const next = isObject(answer.next) ? answer.next : undefined;
  return {
    rank: parseRankLevel(answer.rank),
    legs: toObjects(answer.legs).map(
      (json): LegRankProgress => ({
        leg: toText(json.leg),
        count: toIntOrZero(json.count),
        best: toIntOrZero(json.best),
        best_rank: levelOrNone(json.best_rank),
      }),
    ),
    next: levelOrNone(next),
    need_level: toIntOrZero(next?.need_level),
    need_rank: levelOrNone(next?.need_rank),
    legs_done: next ? toIntOrZero(next.legs_done) : 4,
    ladder: toObjects(answer.ladder).map((json) => ({ rank: parseRankLevel(json), achieved: json.achieved === true })),
    company: parseCompanyRank(answer.company),
    company_proof: isObject(answer.company_proof) ? toText(answer.company_proof.image) : '',
    company_options: toObjects(answer.company_options).map(companyRankOf),
    company_pending: parseCompanyRankChange(answer.company_pending),
    company_rejected: parseCompanyRankChange(answer.company_rejected),
    review_count: toIntOrZero(answer.review_count),
    recruits: toObjects(answer.recruits).map(
      (json): RankRecruit => ({
        id: toIntOrZero(json.id),
        name: toText(json.name),
        photo: toText(json.photo),
        leg: toText(json.leg),
        rank: parseRankLevel(json.rank),
        team_size: toIntOrZero(json.team_size),
        locked: json.locked === true,
      }),
    ),
    recruits_locked: answer.recruits_locked === true,
  };
}

/** "🧱 Builder" */
export const levelLabel = (rank: RankLevel | undefined): string => (rank ? `${rank.emoji} ${rank.name}` : '');
/** "CA · Associate" */
export const companyLabel = ({ code, name }: CompanyRank): string => `${code} · ${name}`;

/** A change of somebody's company rank, as its reviewer sees it. */
export type RankRequest = ReturnType<typeof parseRankRequest>;

export function parseRankRequest(json: JsonOf<ListedRankRequest>) {
  const user = toObject(json.user);
  return {
    id: toIntOrZero(json.id),
    name: toText(user.name),
    photo: toText(user.photo),
    role: toText(user.role),
    old: companyRankOf(json.old),
    new: companyRankOf(json.new),
    image: toText(json.image),
    at: toDate(json.at),
    /** "approved" or "rejected"; anything else waits. */
    status: toText(json.status),
    note: toText(json.note),
    reviewer: toText(json.reviewer),
    reviewed_at: toDate(json.reviewed_at),
  };
}
