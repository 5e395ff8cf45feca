import { type Json, toIntOrZero, toText } from '../../common/json';
import { type Average, readAverage } from '../network/averages';

const noFigures = {
  members: 0,
  ibo: 0,
  prospects: 0,
  trainees: 0,
  leaders: 0,
  sales: 0,
};
type LegFigures = typeof noFigures;

export interface LegRow extends LegFigures {
  /** Out of a hundred, as on every screen that compares legs. */
  score: Average;
  /** 1 to 4. */
  id: number;
  db_leg_id: number;
  description: string;
  rank: string;
  ref: string;
}

export const emptyLegs = (): LegRow[] =>
  [1, 2, 3, 4].map((id) => ({
    id,
    db_leg_id: id,
    description: '',
    rank: '—',
    ref: '—',
    score: undefined,
    ...noFigures,
  }));

/** The leg with the figures that the server sends; texts that it leaves out stay. */
export const readLeg = (leg: LegRow, json: Json): LegRow => ({
  id: leg.id,
  db_leg_id: toIntOrZero(json.id ?? json.leg_number),
  description: toText(json.description ?? leg.description),
  rank: toText(json.rank ?? '—'),
  ref: toText(json.ref_code ?? leg.ref),
  members: toIntOrZero(json.members),
  ibo: toIntOrZero(json.ibo),
  prospects: toIntOrZero(json.prospects),
  trainees: toIntOrZero(json.trainees),
  leaders: toIntOrZero(json.leaders),
  sales: toIntOrZero(json.sales),
  score: readAverage(json.progress),
});
