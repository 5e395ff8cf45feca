/*
 * Gives each channel a colour and an icon, and draws both with its name as a label. The two tables
 * are complete records, so a channel added to the type does not compile until it has an entry in
 * each.
 */
import Forum from '~icons/ic/round-forum';
import Mail from '~icons/ic/round-mail';
import Send from '~icons/ic/round-send';
import Sms from '~icons/ic/round-sms';
import WhatsApp from '~icons/ic/round-whatsapp';
import type { HubChannel } from '../../../common/outreach/campaigns';
import css from './hub.module.css';
import { hubLabel } from './hub.texts';

export const channelColours: Record<HubChannel, string> = {
  inapp: '#d4af37',
  whatsapp: '#25d366',
  telegram: '#29b6f6',
  sms: '#f97316',
  email: '#a78bfa',
};
export const channelIcons: Record<HubChannel, typeof Forum> = {
  inapp: Forum,
  whatsapp: WhatsApp,
  telegram: Send,
  sms: Sms,
  email: Mail,
};

/** How a campaign goes out, in the colour that it has everywhere. */
export const ChannelLabel = ({ channel }: { channel: HubChannel }) => {
  // Capitalised because JSX takes a lower-case name for an HTML tag.
  const Icon = channelIcons[channel];
  return (
    <b class={css.channel} style={{ '--c': channelColours[channel] }}>
      <Icon />
      {hubLabel(channel)}
    </b>
  );
};
