/*
 * Turns an icon name into its picture, for the banner and the inbox rows alike; a name that is not
 * listed gives the bell.
 */
import Assignment from '~icons/ic/round-assignment';
import Campaign from '~icons/ic/round-campaign';
import Cancel from '~icons/ic/round-cancel';
import Chat from '~icons/ic/round-chat-bubble';
import CheckCircle from '~icons/ic/round-check-circle';
import Checklist from '~icons/ic/round-checklist';
import Event from '~icons/ic/round-event';
import Folder from '~icons/ic/round-folder';
import Bell from '~icons/ic/round-notifications-active';
import PersonAdd from '~icons/ic/round-person-add';

/**
 * Keys must be lower case, because `iconOf` lowers the name before looking. `bell` needs no entry:
 * it arrives at the fallback.
 */
const icons: Record<string, typeof Bell> = {
  person_add: PersonAdd,
  assignment: Assignment,
  checklist: Checklist,
  event: Event,
  campaign: Campaign,
  chat: Chat,
  check_circle: CheckCircle,
  check: CheckCircle,
  cancel: Cancel,
  close: Cancel,
  folder: Folder,
};

/** By the name that the server or the notification's type gives; a bell for any other. */
export const iconOf = (name: string) => icons[name.toLowerCase()] ?? Bell;
