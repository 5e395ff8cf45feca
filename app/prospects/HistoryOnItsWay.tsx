import type { ComponentChildren } from 'preact';
import { type Json, toText } from '../../common/json';
import { type Outcome, outcomeWords } from '../../common/prospects/contactWords';
import { textOf } from '../core/language';
import { NewOnItsWay } from '../ui/OnItsWay';
import { entryText } from './relativeTimes';

/** What an entry of the history says, or a note or an outcome will say once it has arrived. */
function textIn({ action = 'note', result, note, body, next_at }: Json): string {
  if (action === 'note') return entryText({ body, next_at });
  if (action !== 'outcome') return '';
  return entryText({
    body: [textOf(outcomeWords[result as Outcome]), toText(note)].filter(Boolean).join('\n'),
    next_at,
  });
}

interface Props {
  id: number | undefined;
  /** The entries that have arrived. */
  timeline: readonly Json[];
  /** Says that there are none yet. */
  nothing: ComponentChildren;
}

/** Above a prospect's history: notes and outcomes that are on their way there. */
export const HistoryOnItsWay = ({ id, timeline, nothing }: Props) => (
  <NewOnItsWay path="/v1/prospect/activity.php" about={{ id }} text={textIn} there={timeline} nothing={nothing} />
);
