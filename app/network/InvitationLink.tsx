import ContentCopy from '~icons/ic/round-content-copy';
import Link from '~icons/ic/round-link';
import Share from '~icons/ic/round-share';
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';
import { observer } from '../core/observer';
import css from './InvitationLink.module.css';
import { copyInvitation, invitationLink, shareInvitation } from './invitation';
import { LegBadge } from './LegBadge';
import { myLegs } from './myLegs';

const text = textTable({
  link: { am: 'ሪፈራል ሊንክ', en: 'REFERRAL LINK', om: 'LIINKII RIFERAALAA', ti: 'ሪፈራል ሊንክ' },
  traineeLink: { am: 'የሰልጣኝ ሪፈራል ሊንክ', en: 'TRAINEE REFERRAL LINK', om: 'LIINKII LEENJIFAMAA', ti: 'ሪፈራል ሊንክ ተመሃራይ' },
  personal: { am: 'የግል', en: 'PERSONAL', om: 'DHUUNFAA', ti: 'ውልቃዊ' },
  copy: { am: 'ሊንክ ቅዳ', en: 'COPY LINK', om: 'GARAGALCHI', ti: 'ሊንክ ቅዳሕ' },
  share: shared.SHARE,
  noLeg: {
    am: 'ሰልጣኞችን ለመጋበዝ ያጋሩ — ሌግ ውስጥ አይመደቡም',
    en: 'Share to invite trainees — they will NOT be assigned to a leg',
    om: 'Leenjifamtoota affeeruuf qoodi — leg keessatti HIN ramadaman',
    ti: 'ተመሃሮ ንምዕዳም ኣካፍሉ — ኣብ ሌግ ኣይምደቡን እዮም',
  },
});

interface Props {
  /** 1 to 4, or 5 to invite trainees. */
  leg: number;
  /** The leg's referral code. */
  code?: string;
  /** Says which leg it is, where nothing else does. */
  named?: boolean;
}

/** The member's own invitation to a leg, to copy and to share. */
export const InvitationLink = observer(({ leg, code, named }: Props) => (
  <div class={css.link} style={{ '--c': myLegs.accentOf(leg) }}>
    <div>
      {named ? (
        <LegBadge leg={leg} size={28} />
      ) : (
        <>
          <Link />
          <small>{text(leg === 5 ? 'traineeLink' : 'link')}</small>
        </>
      )}
      <b>{code ?? text('personal')}</b>
    </div>
    <p>{invitationLink(leg)}</p>
    <div>
      <button type="button" onClick={() => void copyInvitation(leg)}>
        <ContentCopy /> {text('copy')}
      </button>
      <button type="button" onClick={() => void shareInvitation(leg)}>
        <Share /> {text('share')}
      </button>
    </div>
    {leg === 5 && <p>{text('noLeg')}</p>}
  </div>
));
