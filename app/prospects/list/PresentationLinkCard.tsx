/*
 * Offers a member's two own links, to the questionnaire and to the presentation, each with buttons
 * to copy and share it. The questionnaire link can also be shown as a QR code, drawn on the phone
 * by a library that is loaded on demand. Below stand a way to the presentation centre and the
 * member's referral code.
 */
import { useState } from 'preact/hooks';
import ChevronRight from '~icons/ic/round-chevron-right';
import ContentCopy from '~icons/ic/round-content-copy';
import QrCode from '~icons/ic/round-qr-code';
import Share from '~icons/ic/round-share';
import * as shared from '../../../common/sharedWords';
import { apiClient } from '../../core/api';
import { textTable } from '../../core/language';
import { loadPart } from '../../core/loadPart';
import { navigator } from '../../core/navigator';
import { showFloatingSnack } from '../../core/snack';
import { gateLink, presentationLink } from '../../outreach/links';
import { copyText, shareText } from '../../platform/sharing';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import css from './PresentationLinkCard.module.css';
import { listText } from './ProspectsScreen.texts';

/**
 * Each link's name is also a key here, and its name with "_sub" the line below it: 'gate' needs
 * both `gate` and `gate_sub`. A link added to LinkProps needs such a pair too.
 */
const text = textTable({
  form: {
    am: '🔗 የቅድመ-ማጣሪያ ሊንክ',
    en: '🔗 Questionnaire link',
    om: '🔗 Liinkii gaaffilee',
    ti: '🔗 ሊንክ ሕቶታት',
  },
  form_sub: {
    am: 'የሞላው ሰው በቀጥታ ፕሮስፔክትዎ ይሆናል',
    en: 'Whoever fills it in becomes your prospect',
    om: "Namni guute prospect kee ta'a",
    ti: 'ዝመልአ ሰብ ፕሮስፔክትኩም ይኸውን',
  },
  gate: shared.presentationLink,
  gate_sub: {
    am: 'ገለፃውን የሚያዩበት ገጽ',
    en: 'The page where they watch the presentation',
    om: 'Fuula dhiyeessa itti ilaalan',
    ti: 'መግለጺ ዝርእዩሉ ገጽ',
  },
  copy: shared.copy,
  share: shared.share,
  copied: shared.linkCopied,
  qr: { am: 'QR አሳይ', en: 'Show the QR code', om: 'QR agarsiisi', ti: 'QR ኣርኢ' },
  qr_hide: { am: 'QR ደብቅ', en: 'Hide the QR code', om: 'QR dhoksi', ti: 'QR ሕባእ' },
  scan: {
    am: 'ቅጹን ለመክፈት ስካን ያድርጉ',
    en: 'Scan to open the form',
    om: 'Unka banuuf iskaan godhi',
    ti: 'ቅጥዒ ንምኽፋት ስካን ግበሩ',
  },
  center: shared.presentationCenter,
  center_sub: {
    am: 'ማን ከፈተ • የት አቋረጠ • ማን ከፈለ — ክትትል',
    en: 'Who opened it • where they stopped • who paid',
    om: 'Eenyu bane • eessatti dhaabe • eenyu kaffale',
    ti: 'መን ከፊቱ • ኣበይ ኣቋሪጹ • መን ከፊሉ',
  },
  code: {
    am: 'ቋሚ የሪፈራል ኮድዎ፦ ',
    en: 'Your permanent referral code: ',
    om: 'Koodii riferaalaa kee dhaabbataa: ',
    ti: 'ቀዋሚ ሪፈራል ኮድኩም፦ ',
  },
  invite: {
    am: '🛑 በህይወትዎ ላይ እውነተኛ ለውጥ ማምጣት ይፈልጋሉ?',
    en: '🛑 Do you want a real change in your life?',
    om: '🛑 Jireenya kee keessatti jijjiirama dhugaa barbaaddaa?',
    ti: '🛑 ኣብ ህይወትኩም ናይ ሓቂ ለውጢ ክተምጽኡ ትደልዩ ዶ?',
  },
  watch: {
    am: 'ሰላም! ስለ Quorvella Pro ገለፃውን እዚህ ይውሰዱ 👇',
    en: 'Hello! Watch the presentation about Quorvella Pro here 👇',
    om: "Akkam! Dhiyeessa waa'ee Quorvella Pro as ilaali 👇",
    ti: 'ሰላም! ብዛዕባ Quorvella Pro ዘሎ መግለጺ ኣብዚ ርኣዩ 👇',
  },
});

/**
 * If copying fails, the link itself is shown in the message, so that it can still be read.
 */
const copy = async (link: string) => showFloatingSnack((await copyText(link)) ? text('copied') : link, { seconds: 2 });

/**
 * Puts an empty line between message and link. Only the outcome 'copied' gets a message, because
 * then the text lies in the clipboard and nothing else would say so.
 */
async function share(message: string, link: string, subject: string): Promise<void> {
  if ((await shareText(`${message}\n\n${link}`, subject)) === 'copied')
    showFloatingSnack(text('copied'), { seconds: 2 });
}

interface LinkProps {
  name: 'form' | 'gate';
  link: string;
  onShare: () => Promise<void>;
}

const OwnLink = ({ name, link, onShare }: LinkProps) => (
  <section class={css.link}>
    <h3>{text(name)}</h3>
    <p class={look.soft}>{text(`${name}_sub`)}</p>
    <p class={css.address}>{link.replace(/^\w+:\/\//, '')}</p>
    <div class={css.buttons}>
      <Button icon={<ContentCopy />} onClick={() => void copy(link)}>
        {text('copy')}
      </Button>
      <Button kind="outline" icon={<Share />} onClick={() => void onShare()}>
        {text('share')}
      </Button>
    </div>
  </section>
);

function PresentationLinkCard() {
  // Holds the drawing as SVG text; empty means that the code is hidden, so no second flag is
  // needed.
  const [qr, setQr] = useState('');
  const form = presentationLink();
  const gate = gateLink();
  // The SVG goes into the image address as text. It has to be encoded, since a "#" in a colour
  // would otherwise end the address there. The link serves as the image's alternative text.
  return (
    <>
      <OwnLink name="form" link={form} onShare={() => share(text('invite'), form, 'Quorvella Pro')} />
      {qr && (
        <figure class={css.qr}>
          <img src={`data:image/svg+xml,${encodeURIComponent(qr)}`} alt={form} />
          <figcaption>{text('scan')}</figcaption>
        </figure>
      )}
      <Button
        kind="link"
        icon={<QrCode />}
        onClick={async () => {
          // When a code is showing, nothing is loaded and `drawing` stays undefined, so the next
          // line sets an empty text and hides it. The same button thus shows and hides.
          const drawing = qr ? undefined : await loadPart(() => import('uqr'));
          // Level L is the lowest error correction of QR codes: it keeps the pattern coarser for a
          // long link, but tolerates less damage. The border is two modules wide.
          setQr(drawing?.renderSVG(form, { ecc: 'L', border: 2 }) ?? '');
        }}
      >
        {text(qr ? 'qr_hide' : 'qr')}
      </Button>
      <OwnLink name="gate" link={gate} onShare={() => share(text('watch'), gate, 'Quorvella Pro — Presentation')} />
      <button type="button" class={css.center} onClick={() => void navigator.push('outreach/PresentationGateScreen')}>
        <span class={look.grow}>
          <b>{text('center')}</b>
          <small>{text('center_sub')}</small>
        </span>
        <ChevronRight />
      </button>
      <p class={css.code}>
        {text('code')}
        <b>{apiClient.currentUser?.referral_code}</b>
      </p>
    </>
  );
}

/**
 * The card is made anew with each sheet, so the QR code is hidden again whenever the links are
 * opened.
 */
export const showPresentationLinks = (): Promise<void> =>
  navigator.sheet(listText('links'), () => (
    <div class={look.dialog}>
      <h2>{listText('links')}</h2>
      <PresentationLinkCard />
    </div>
  ));
