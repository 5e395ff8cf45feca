import { makeAutoObservable, observableRef } from 'mobx';
import { isObject, type Json, toIntOrZero, toObject, toText } from '../../../common/json';
import type { CompanyRank } from '../../../common/network/companyRanks';
import { apiClient, apiGet } from '../../core/api';

/** One step of the app's own ladder, 1 to 6. */
export interface RankLevel {
  level: number;
  emoji: string;
  name: string;
}

export function parseRankLevel(value: unknown): RankLevel {
  const json = toObject(value);
  return {
    level: Math.min(6, Math.max(1, toIntOrZero(json.level))),
    emoji: toText(json.emoji) || '🌱',
    name: toText(json.name),
  };
}

export const parseCompanyRank = (value: unknown): CompanyRank | undefined =>
  isObject(value) ? { id: toIntOrZero(value.id), code: toText(value.code), name: toText(value.name) } : undefined;

/** Keeps what the server last said of the member's ranks: every view that shows them follows. */
class RankService {
  private last: { member: number | undefined; answer: Json } | undefined = undefined;
  private asked = 0;
  private kept = 0;

  constructor() {
    makeAutoObservable<this, 'last' | 'asked' | 'kept'>(this, { last: observableRef, asked: false, kept: false });
  }

  /** The signed-in member's, once it has been fetched. */
  get answer(): Json | undefined {
    return this.last?.member === apiClient.currentUser?.id ? this.last?.answer : undefined;
  }

  async fetchMyRank(): Promise<void> {
    const member = apiClient.currentUser?.id;
    const turn = ++this.asked;
    const answer = await apiGet('/v1/rank/me.php');
    // A late answer to an older question would bring the old ranks back.
    if (turn < this.kept) return;
    this.kept = turn;
    this.last = { member, answer };
  }
}
export const rankService = new RankService();

const levelColors = ['#22c55e', '#38bdf8', '#d4af37', '#06b6d4', '#a78bfa', '#f59e0b'];
export const rankLevelColor = (level: number): string => levelColors[Math.min(6, Math.max(1, level)) - 1] as string;
