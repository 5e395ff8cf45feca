import { toIntOrZero } from '../json';
import * as shared from '../sharedWords';
import type { Words } from '../words';

/** How leaders' reports group the prospects of a team, in the order in which the groups are shown. */
export const prospectBuckets = ['new', 'called', 'no_answer', 'progress', 'hold', 'joined', 'rejected'] as const;
export type Bucket = (typeof prospectBuckets)[number];

export const prospectBucketColors: Record<Bucket, string> = {
  new: '#0EA5E9',
  called: '#10B981',
  no_answer: '#F97316',
  progress: '#D4AF37',
  hold: '#94A3B8',
  joined: '#8B5CF6',
  rejected: '#EF4444',
};

export const prospectBucketLabels: Record<Bucket, Words> = {
  new: { am: 'ያልተደወለ', en: 'Not called yet', om: 'Hin bilbilamne', ti: 'ዘይተደወለ' },
  called: { am: 'ተደውሏል', en: 'Called', om: 'Bilbilameera', ti: 'ተደዊሉ' },
  no_answer: { am: 'አላነሳም', en: 'No answer', om: 'Hin kaasne', ti: 'ኣየልዓለን' },
  progress: { ...shared.inProgress, am: 'በሂደት' },
  hold: { am: 'ቆይ', en: 'On hold', om: 'Eegaa', ti: 'ደው ኢሉ' },
  joined: shared.joined,
  rejected: { am: 'አልፈለገም', en: 'Not interested', om: 'Hin barbaanne', ti: 'ኣይደለየን' },
};

export const isBucket = (key: string): key is Bucket => Object.hasOwn(prospectBucketColors, key);

export type BucketCounts = Record<string, unknown>;
export const bucketCountTotal = (counts: BucketCounts): number =>
  prospectBuckets.reduce((total, bucket) => total + toIntOrZero(counts[bucket]), 0);

/** What a tap on a group's chip selects: that group, or none when it was selected. */
export const toggleBucketSelection = (selected: string | undefined, tapped: string): string | undefined =>
  selected === tapped ? undefined : tapped;
