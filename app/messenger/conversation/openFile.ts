import { openLink } from '../../platform/links';
import { mediaUrl } from '../messengerApi';
import type { ChatMessage } from '../records';

const mega = 1_048_576;
/** "2.4 MB", "12 KB" */
export const sizeText = (bytes: number): string =>
  bytes >= mega ? `${(bytes / mega).toFixed(1)} MB` : `${Math.round(bytes / 1024)} KB`;

export const openFile = async ({ id }: ChatMessage): Promise<unknown> => openLink(mediaUrl(id));
