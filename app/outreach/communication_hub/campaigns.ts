import { toDate } from '../../../common/clock';
import { isObject, type Json, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { type HubChannel, hubChannels } from '../../../common/outreach/campaigns';
import { apiGet } from '../../core/api';

export const hubEndpoint = '/v1/communication/hub.php';

/** Somebody to whom a campaign can go: a member of the own team or an own prospect. */
export interface HubRecipient {
  key: string;
  /** A member's role. */
  type: string;
  name: string;
  phone: string;
  email: string;
  /** "A" to "D", or empty. */
  leg: string;
  photo: string;
  app: boolean;
}

export const parseHubRecipient = (person: Json): HubRecipient => ({
  key: toText(person.key),
  type: toText(person.type),
  name: toText(person.name),
  phone: toText(person.phone),
  email: toText(person.email),
  leg: toText(person.leg).toUpperCase(),
  photo: toText(person.photo),
  app: person.app === true,
});

/** One message of a campaign, to one person. */
export interface HubRecipientStatus {
  id: number;
  /** `prospect`, or a member's role. */
  type: string;
  name: string;
  phone: string;
  email: string;
  status: string;
  /** Why it did not go out. */
  note: string;
  read: boolean;
  replied: boolean;
}

export const parseHubRecipientStatus = (delivery: Json): HubRecipientStatus => ({
  id: toIntOrZero(delivery.id),
  type: toText(delivery.type),
  name: toText(delivery.name),
  phone: toText(delivery.phone),
  email: toText(delivery.email),
  status: toText(delivery.status) || 'pending',
  note: toText(delivery.note),
  read: delivery.read === true,
  replied: delivery.replied === true,
});

/** A campaign: one message to many people. */
export interface HubHistoryEntry {
  id: number;
  channel: HubChannel;
  text: string;
  status: string;
  total: number;
  counts: Record<'sent' | 'read' | 'replied' | 'pending' | 'skipped' | 'failed', number>;
  scheduled_at: Date | undefined;
  created_at: Date | undefined;
  people: HubRecipientStatus[];
}

export function parseHubHistoryEntry(campaign: unknown): HubHistoryEntry {
  if (!isObject(campaign)) throw new TypeError('The answer has no campaign');
  const counts = toObject(campaign.counts);
  return {
    id: toIntOrZero(campaign.id),
    channel: hubChannels.find((channel) => channel === campaign.channel) ?? 'email',
    text: toText(campaign.text),
    status: toText(campaign.status),
    total: toIntOrZero(campaign.total),
    counts: {
      sent: toIntOrZero(counts.sent),
      read: toIntOrZero(counts.read),
      replied: toIntOrZero(counts.replied),
      pending: toIntOrZero(counts.pending),
      skipped: toIntOrZero(counts.skipped),
      failed: toIntOrZero(counts.failed),
    },
    scheduled_at: toDate(campaign.scheduled_at),
    created_at: toDate(campaign.created_at),
    people: toObjects(campaign.people).map(parseHubRecipientStatus),
  };
}

export const fetchCampaign = async (id: number): Promise<HubHistoryEntry> =>
  parseHubHistoryEntry((await apiGet(hubEndpoint, { action: 'get', id })).data);
