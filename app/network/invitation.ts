import { legLetter } from '../../common/network/legWords';
import * as shared from '../../common/sharedWords';
import { apiClient, serverRootUrl } from '../core/api';
import { textTable } from '../core/language';
import { showFloatingSnack } from '../core/snack';
import { ownName } from '../outreach/links';
import { copyText, shareText } from '../platform/sharing';
import { myLegs } from './myLegs';

const text = textTable({
  copied: shared.linkCopied,
  join: {
    am: 'ሰላም! ቡድናችንን ይቀላቀሉ 👇',
    en: 'Hello! Join our team 👇',
    om: 'Akkam! Garee keenyatti makami 👇',
    ti: 'ሰላም! ናብ ጉጅለና ተጸንበሩ 👇',
  },
  learn: {
    am: 'ሰላም! ከእኛ ጋር ስልጠናውን ይጀምሩ 👇',
    en: 'Hello! Start the training with us 👇',
    om: 'Akkam! Leenjii nu waliin jalqabi 👇',
    ti: 'ሰላም! ስልጠና ምሳና ጀምሩ 👇',
  },
});

/** The page on which strangers join one of the member's legs, or begin as trainees (leg 5). It needs no server. */
export const invitationLink = (leg: number): string =>
  apiClient.currentUser ? `${serverRootUrl()}/j/${ownName()}/${legLetter(leg) || 'trainee'}` : '';

const tellCopied = (leg: number) => showFloatingSnack(`${text('copied')} · ${myLegs.nameOf(leg)}`);

export async function copyInvitation(leg: number): Promise<void> {
  const link = invitationLink(leg);
  if (await copyText(link)) tellCopied(leg);
  else showFloatingSnack(link);
}

/** With the team's name, when it has one. */
export async function shareInvitation(leg: number): Promise<void> {
  const name = myLegs.of(leg).name.trim();
  const message = [name && `👥 ${name}`, text(leg === 5 ? 'learn' : 'join'), invitationLink(leg)];
  if ((await shareText(message.filter(Boolean).join('\n'))) === 'copied') tellCopied(leg);
}
