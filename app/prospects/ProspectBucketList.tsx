import { toIntOrZero } from '../../common/json';
import { formatThousands } from '../../common/money';
import {
  type BucketCounts,
  bucketCountTotal,
  prospectBucketColors,
  prospectBucketLabels,
  prospectBuckets,
  toggleBucketSelection,
} from '../../common/prospects/buckets';
import { textOf } from '../core/language';
import css from './ProspectBucketList.module.css';

interface Props {
  counts: BucketCounts;
  selected?: string | undefined;
  /** Without it the chips only show their figures. */
  onSelect?: (bucket: string | undefined) => void;
  /** The chips stand in one row that scrolls sideways, over a list. */
  inRow?: boolean;
}

/** A team's prospects by state: one bar, and a chip for each group that filters the list below. */
export const ProspectBucketList = ({ counts, selected, onSelect, inRow }: Props) => (
  <div class={css.buckets}>
    <div class={css.bar} aria-hidden="true">
      {bucketCountTotal(counts) > 0 &&
        prospectBuckets.map((bucket) => (
          <i key={bucket} style={{ flexGrow: toIntOrZero(counts[bucket]), background: prospectBucketColors[bucket] }} />
        ))}
    </div>
    <div class={inRow ? css.row : css.chips}>
      {prospectBuckets.map((bucket) => (
        <button
          key={bucket}
          type="button"
          style={{ '--c': prospectBucketColors[bucket] }}
          aria-pressed={selected === bucket}
          disabled={!onSelect}
          onClick={() => onSelect?.(toggleBucketSelection(selected, bucket))}
        >
          {textOf(prospectBucketLabels[bucket])} {formatThousands(toIntOrZero(counts[bucket]))}
        </button>
      ))}
    </div>
  </div>
);
