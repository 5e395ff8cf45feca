/*
 * Shows the written agreements in a sheet and, where the member has yet to agree, takes the
 * consent. The state fetches the texts for one kind or for what the member has agreed to, and the
 * block draws them with either an agree row or a plain close button. The two exported functions
 * differ in whether they ask.
 */
import { Fragment } from 'preact';
import { type Agreement, agreementNames, type WrittenAgreement } from '../../common/account/agreements';
import { toObjects, toText } from '../../common/json';
import * as shared from '../../common/sharedWords';
import { apiGet, apiPost } from '../core/api';
import { textOf, textTable } from '../core/language';
import { Loading } from '../core/loading';
import { navigator } from '../core/navigator';
import { block, type Page } from '../core/page';
import { fetchMe } from '../core/session';
import { Button } from '../ui/Button';
import { ignoreFirstTaps } from '../ui/ignoreFirstTaps';
import { Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { SaveRow } from '../ui/SaveRow';

const text = textTable({
  none: {
    am: 'ድርጅቱ እስካሁን ምንም አልጻፈም።',
    en: 'The organisation has not written any yet.',
    om: 'Dhaabbatichi hanga ammaatti homaa hin barreessine.',
    ti: 'እቲ ትካል ክሳብ ሕጂ ዋላ ሓንቲ ኣይጸሓፈን።',
  },
  close: shared.close,
  agree: { am: 'እስማማለሁ', en: 'I agree', om: 'Nan walii gala', ti: 'እሰማማዕ' },
});

interface Props {
  /** Without it, all that the member has agreed to. */
  kind?: Agreement | undefined;
  /** The member has yet to agree to it. */
  isOpen?: boolean;
  /**
   * Called without a value, so whoever awaits the sheet learns that it has closed, but not whether
   * the member agreed. That has to be read from the session's user.
   */
  close: () => void;
}

/**
 * Holds the texts for as long as the sheet is open. The list starts empty and is replaced as a
 * whole by each successful load, so a retry does not add the same texts twice.
 */
class AgreementSheetState {
  agreements: WrittenAgreement[] = [];
  readonly loading: Loading;

  constructor(readonly page: Page<Props>) {
    this.loading = new Loading(page);
  }

  /**
   * Without a kind the request carries no filter. It serves as the retry of the loading as well,
   * and reads the props anew each time.
   */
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

  /**
   * A failure of the post reaches the save row, so the sheet does not pass for agreed. A failure
   * of fetchMe is swallowed, because the consent has been taken by then and must not look refused.
   */
  async agree() {
    await apiPost('/v1/auth/agreements.php', {});
    await fetchMe().catch(() => {}); // the next start reads it, too
  }
}

/**
 * The agree row needs both isOpen and at least one text: while loading, after a failure or with an
 * empty list there is just the close button, so nobody agrees to something that is not on the
 * screen. start and agree are handed on without their object and so rely on being bound to the
 * state.
 */
const AgreementTexts = block(AgreementSheetState, ({ state }) => {
  const { agreements, loading, start, page, agree } = state;
  const { isOpen, close } = page.props;
  const asksByItself = isOpen ? ignoreFirstTaps : null;
  return (
    <div ref={asksByItself} class={look.dialog}>
      <Loaded of={loading} retry={start} isEmpty={!agreements.length} empty={<p>{text('none')}</p>}>
        {agreements.map(({ kind, content }) => (
          <Fragment key={kind}>
            <h2>{textOf(agreementNames[kind])}</h2>
            <p ref={asksByItself}>{content}</p>
          </Fragment>
        ))}
      </Loaded>
      {isOpen && agreements.length ? (
        <SaveRow label={text('agree')} cancel={shared.close} save={agree} close={close} />
      ) : (
        <Button onClick={close}>{text('close')}</Button>
      )}
    </div>
  );
});

/** The terms and the conduct that members agree to, over the page that names them. */
export const showAgreements = (title: string, kind?: Agreement): Promise<void> =>
  navigator.sheet(title, (close) => <AgreementTexts kind={kind} close={() => close()} />);

/** Whoever has become an IBO reads the conduct of IBOs, and agrees. */
export const askToAgree = (): Promise<void> =>
  navigator.sheet(textOf(agreementNames.ibo), (close) => <AgreementTexts kind="ibo" isOpen close={() => close()} />);
