/*
 * Opens a form for picking one appointment and hands the result to the caller's `save`; the choice
 * lives in one observable, and the hint, the button and the saving judge it by the same rule.
 */
import { observable } from 'mobx';
import { dateText, timeText } from '../../common/dates';
import * as shared from '../../common/sharedWords';
import { momentInWords } from '../core/dates';
import { textOf } from '../core/language';
import { chosenIn } from './fieldsIn';
import look from './look.module.css';
import { futureOf, MomentChoice, noMoment, stillAhead } from './MomentChoice';
import { openForm } from './openForm';

const saveLabel = shared.save;

interface Props {
  /** The appointment as it is. */
  now: Date | undefined;
  save: (date: Date) => Promise<unknown>;
}

/** Sets the next appointment; resolves to it once the server has accepted. */
export function showMomentSheet(title: string, name: string, { now, save }: Props): Promise<Date | undefined> {
  const isAhead = now && now.getTime() > Date.now();
  // An appointment that has passed is not filled in: the form then begins empty, as it does
  // without one.
  const fields = observable({ moment: isAhead ? { date: dateText(now), time: timeText(now) } : noMoment });
  const chosen = () => futureOf(fields.moment);
  return openForm({
    title,
    content: () => {
      const date = chosen();
      return (
        <>
          {name && <p class={look.soft}>{name}</p>}
          <MomentChoice {...chosenIn(fields, 'moment')} />
          {date && <p class={look.soft}>🕐 {momentInWords(date)}</p>}
        </>
      );
    },
    label: textOf(saveLabel),
    isReady: () => chosen() !== undefined,
    save: async () => {
      // Checked again at the tap: 10:00 sent at 10:01 throws here, so `save` is not called.
      const date = stillAhead(fields.moment);
      await save(date);
      return date;
    },
  });
}
