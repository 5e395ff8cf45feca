/*
 * Turns answers of the hub endpoint into typed values, so that the screens need not check each
 * field again. The parsers convert field by field; parseHubHistoryEntry also runs
 * parseHubRecipientStatus over the people inside a campaign, and fetchCampaign requests one
 * campaign and passes its data through the same parser.
 */
import { toDate } from '../../../common/clock';
import { isObject, type JsonOf, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import {
  type HubChannel,
  type HubRecipient,
  hubChannels,
  type ListedCampaign,
  type ListedDelivery,
} from '../../../common/outreach/campaigns';
import { apiGet } from '../../core/api';

export const hubEndpoint = '/v1/communication/hub.php';

/**
 * Flags count only as a literal true, so 1 or 'true' gives false. The leg is put in capitals,
 * which makes 'a' and 'A' one leg in the filter.
 */
export const parseHubRecipient = (person: JsonOf<HubRecipient>): HubRecipient => ({
  key: toText(person.key),
  type: toText(person.type),
  name: toText(person.name),
  phone: toText(person.phone),
  email: toText(person.email),
  leg: toText(person.leg).toUpperCase(),
  photo: toText(person.photo),
  app: person.app === true,
  inactive: person.inactive === true,
});

/** Each message of a campaign, with all that may be missing in the answer. */
export type HubRecipientStatus = Required<ListedDelivery>;

/**
 * An empty status becomes pending, so such a person still counts as waiting.
 */
export const parseHubRecipientStatus = (delivery: JsonOf<ListedDelivery>): HubRecipientStatus => ({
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
  counts: ListedCampaign['counts'];
  scheduled_at: Date | undefined;
  created_at: Date | undefined;
  people: HubRecipientStatus[];
}

/**
 * A channel that is not among hubChannels is taken as email, which keeps the type honest for the
 * icon and colour lookups.
 */
export function parseHubHistoryEntry(answer: unknown): HubHistoryEntry {
  // Without this, an answer lacking a campaign could pass for an empty one.
  if (!isObject(answer)) throw new TypeError('The answer has no campaign');
  const campaign: JsonOf<ListedCampaign> = answer;
  const counts: JsonOf<ListedCampaign['counts']> = toObject(campaign.counts);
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

/**
 * A failed request and an unusable answer both reject, so callers handle them in one place.
 */
export const fetchCampaign = async (id: number): Promise<HubHistoryEntry> =>
  parseHubHistoryEntry((await apiGet(hubEndpoint, { action: 'get', id })).data);
