import type { ComponentChildren } from 'preact';
import Send from '~icons/ic/round-send';
import * as shared from '../../../common/sharedWords';
import { textOf, textTable } from '../../core/language';
import { observer } from '../../core/observer';
import { today } from '../../core/today';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Loaded, retry } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import css from './ReportFoot.module.css';
import type { ReportForm } from './ReportForm';

const text = textTable({
  left: {
    am: 'የትናንቱ ሪፖርትዎ አልተላከም።',
    en: "Yesterday's report was not sent.",
    om: 'Gabaasni kee kan kaleessaa hin ergamne.',
    ti: 'ናይ ትማሊ ሪፖርትኩም ኣይተሰደደን።',
  },
  open: shared.open,
  earlier: {
    am: 'ይህ የዛሬው ሪፖርት አይደለም።',
    en: "This is not today's report.",
    om: "Kun gabaasa har'aa miti.",
    ti: 'እዚ ናይ ሎሚ ሪፖርት ኣይኮነን።',
  },
  today: shared.today,
  is_sent: { am: '✓ ተልኳል', en: '✓ Sent', om: '✓ Ergameera', ti: '✓ ተሰዲዱ' },
  not_sent: { am: 'ገና አልተላከም', en: 'Not sent yet', om: 'Ammallee hin ergamne', ti: 'ገና ኣይተሰደደን' },
  changed: { am: 'ለውጡ አልተላከም', en: 'Changes not sent yet', om: 'Jijjiiramni hin ergamne', ti: 'ለውጢ ኣይተሰደደን' },
  sending: shared.sending,
  reading: shared.loading,
});

interface Props {
  form: ReportForm<any>;
  label: string;
  send: () => unknown;
}

/**
 * What is filled in. It takes no taps before the day's report has been read: they would be made on wrong figures; nor while it
 * is being sent, which would not take them along.
 */
export const ReportFields = observer(({ form, children }: Pick<Props, 'form'> & { children: ComponentChildren }) => (
  <Loaded of={{ busy: true, error: '', done: form.isOpen }} retry={form.load}>
    <div class={css.fields} inert={!form.isReady || form.saving.busy}>
      {children}
    </div>
  </Loaded>
));

/** Whether the server has the report as it is shown. */
export const ReportState = observer(({ form }: Pick<Props, 'form'>) => {
  const { isSent, isChanged, isOnItsWay, loading } = form;
  if (!isSent && !isOnItsWay && !loading.done) return null;
  const isThere = isSent && !isChanged && !isOnItsWay;
  return (
    <span class={look.state} style={{ '--c': isThere ? '#34d399' : '#f59e0b' }}>
      {isOnItsWay ? `⏳ ${text('sending')}` : text(!isSent ? 'not_sent' : isChanged ? 'changed' : 'is_sent')}
    </span>
  );
});

/** A day's report may have been left open overnight, or forgotten: from there it is one tap to the other one. */
const OtherDay = observer(({ form: { day, saving, leftBehind, open } }: Pick<Props, 'form'>) => {
  const other = leftBehind ?? today();
  if (!day || day === other) return null;
  return (
    <div class={`${look.note} ${leftBehind ? '' : look.waits}`} role="status">
      <span class={look.grow}>{text(leftBehind ? 'left' : 'earlier')}</span>
      <Button kind="link" disabled={saving.busy} onClick={() => void open(other)}>
        {text(leftBehind ? 'open' : 'today')}
      </Button>
    </div>
  );
});

/** The way out of a report, always in reach: what has failed stands over it. */
export const ReportFoot = observer(({ form, label, send }: Props) => {
  const { loading, saving, load } = form;
  return (
    <div class={css.foot}>
      <OtherDay form={form} />
      <ErrorNote
        end={
          <Button kind="link" busy={loading.busy} onClick={() => void load()}>
            {textOf(retry)}
          </Button>
        }
      >
        {loading.error}
      </ErrorNote>
      <ErrorNote>{saving.error && `✗ ${saving.error}`}</ErrorNote>
      <Button
        kind="primary"
        icon={<Send />}
        busy={saving.busy || !form.isReady}
        disabled={!loading.done}
        onClick={() => void send()}
      >
        {form.isReady ? label : text('reading')}
      </Button>
    </div>
  );
});
