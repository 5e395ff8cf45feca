import { Fragment } from 'preact';
import { type Agreement, agreementNames, type WrittenAgreement } from '../../common/account/agreements';
import { toObjects, toText } from '../../common/json';
import * as shared from '../../common/sharedWords';
import { apiGet } from '../core/api';
import { textOf, textTable } from '../core/language';
import { Loading } from '../core/loading';
import { navigator } from '../core/navigator';
import { block, type Page } from '../core/page';
import { Button } from '../ui/Button';
import { Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';

const text = textTable({
  none: {
    am: 'ድርጅቱ እስካሁን ምንም አልጻፈም።',
    en: 'The organisation has not written any yet.',
    om: 'Dhaabbatichi hanga ammaatti homaa hin barreessine.',
    ti: 'እቲ ትካል ክሳብ ሕጂ ዋላ ሓንቲ ኣይጸሓፈን።',
  },
  close: shared.close,
});

interface Props {
  /** Without it, all that the member has agreed to. */
  kind?: Agreement | undefined;
  close: () => void;
}

class AgreementSheetState {
  agreements: WrittenAgreement[] = [];
  readonly loading: Loading;

  constructor(readonly page: Page<Props>) {
    this.loading = new Loading(page);
  }

  start() {
    const { kind } = this.page.props;
    return this.loading.run(
      () => apiGet('/v1/auth/agreements.php', kind && { kind }),
      ({ agreements }) => {
        this.agreements = toObjects(agreements).map((each) => ({
          kind: each.kind as Agreement,
          content: toText(each.content),
        }));
      },
    );
  }
}

const AgreementTexts = block(AgreementSheetState, ({ state }) => {
  const { agreements, loading, start, page } = state;
  return (
    <div class={look.dialog}>
      <Loaded of={loading} retry={start} isEmpty={!agreements.length} empty={<p>{text('none')}</p>}>
        {agreements.map(({ kind, content }) => (
          <Fragment key={kind}>
            <h2>{textOf(agreementNames[kind])}</h2>
            <p>{content}</p>
          </Fragment>
        ))}
      </Loaded>
      <Button onClick={page.props.close}>{text('close')}</Button>
    </div>
  );
});

/** The terms and the conduct that members agree to, over the page that names them. */
export const showAgreements = (title: string, kind?: Agreement): Promise<void> =>
  navigator.sheet(title, (close) => <AgreementTexts kind={kind} close={() => close()} />);
