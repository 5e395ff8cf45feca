import { type LivePin, pinFields } from '../../../../common/calls/liveRoom';

export type PinKind = LivePin['kind'];
const signs: Record<PinKind, string> = { link: '🔗', book: '📖', product: '🛍️', join: '🚀', profile: '👤' };
/** What the host can pin for all, with its sign. */
export const pinKinds = pinFields.kind.choices.map((kind) => [kind, signs[kind]] as const);
