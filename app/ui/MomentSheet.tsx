import { useState } from 'preact/hooks';
import { dateText, timeText } from '../../common/dates';
import * as shared from '../../common/sharedWords';
import { momentInWords } from '../core/dates';
import { textOf } from '../core/language';
import { navigator } from '../core/navigator';
import look from './look.module.css';
import { futureOf, MomentChoice, noMoment, stillAhead } from './MomentChoice';
import { SaveRow } from './SaveRow';

const saveLabel = shared.save;

interface Props {
  /** The appointment as it is. */
  now: Date | undefined;
  save: (date: Date) => Promise<unknown>;
}

function MomentForm({ now, save, close }: Props & { close: (date: Date) => void }) {
  const isAhead = now && now.getTime() > Date.now();
  const [moment, setMoment] = useState(isAhead ? { date: dateText(now), time: timeText(now) } : noMoment);
  const date = futureOf(moment);
  return (
    <>
      <MomentChoice value={moment} onValue={setMoment} />
      {date && <p class={look.soft}>🕐 {momentInWords(date)}</p>}
      <SaveRow
        label={textOf(saveLabel)}
        disabled={!date}
        save={async () => save(stillAhead(moment))}
        close={() => date && close(date)}
      />
    </>
  );
}

/** Sets the next appointment; resolves to it once the server has accepted. */
export const showMomentSheet = (title: string, name: string, props: Props): Promise<Date | undefined> =>
  navigator.sheet<Date>(title, (close) => (
    <div class={look.dialog}>
      <h2>{title}</h2>
      {name && <p class={look.soft}>{name}</p>}
      <MomentForm {...props} close={close} />
    </div>
  ));
