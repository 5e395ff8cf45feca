/*
 * Gives the list its words for a prospect's status and heat, and a colour for each status.
 */
import { heatWords, statusWords } from '../../../common/prospects/words';
import { textOf } from '../../core/language';
import type { ListStatus } from '../prospects';

/**
 * The words for converted and rejected are kept under joined and not_joined; the other statuses
 * are looked up by their own name.
 */
export const listStatusText = (status: ListStatus): string =>
  textOf(statusWords[status === 'converted' ? 'joined' : status === 'rejected' ? 'not_joined' : status]);

/**
 * The Record type makes a status without a colour fail to compile.
 */
export const listStatusColors: Record<ListStatus, string> = {
  new: '#60a5fa',
  called: '#4ade80',
  no_answer: '#fca5a5',
  registered: '#4ade80',
  progress: '#c4b5fd',
  nbo: '#c4b5fd',
  hp: '#c4b5fd',
  hold: '#a9b0c3',
  converted: '#4ade80',
  rejected: '#fca5a5',
};

/** Empty when no heat is set. */
export const heatText = (heat: string): string =>
  Object.hasOwn(heatWords, heat) ? textOf(heatWords[heat as keyof typeof heatWords]) : '';
