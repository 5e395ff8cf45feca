import { observer } from 'mobx-react-lite';
import type { ComponentChildren } from 'preact';
import Send from '~icons/ic/round-send';
import * as shared from '../../../common/sharedWords';
import { textOf, textTable } from '../../core/language';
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
});

interface Props {
  form: ReportForm<any>;
  label: string;
  send: () => unknown;
}

/** What is filled in. It takes no taps before the day's report has been read: they would be made on wrong figures. */
export const ReportFields = observer(({ form, children }: Pick<Props, 'form'> & { children: ComponentChildren }) => (
  <Loaded of={{ busy: true, error: '', done: form.isOpen }} retry={form.load}>
    <div class={css.fields} inert={!form.isReady}>
      {children}
    </div>
  </Loaded>
));

/** The way out of a report, always in reach: what has failed stands over it. */
export const ReportFoot = observer(({ form: { loading, saving, load, leftBehind, open }, label, send }: Props) => (
  <div class={css.foot}>
    {leftBehind && (
      <div class={look.note} role="status">
        <span class={look.grow}>{text('left')}</span>
        <Button kind="link" disabled={saving.busy} onClick={() => void open(leftBehind)}>
          {text('open')}
        </Button>
      </div>
    )}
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
    <Button kind="primary" icon={<Send />} busy={saving.busy} disabled={!loading.done} onClick={() => void send()}>
      {label}
    </Button>
  </div>
));
