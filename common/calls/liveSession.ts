import { choice, type FieldsOf, id, moment, text } from '../fields';
import type { LivePin } from './liveRoom';

/** What a host says of a meeting with the whole team, a leg or one member. */
export const liveFields = {
  session_type: choice(['Broadcast', 'Leg Call', '1-on-1']),
  topic: text(200),
  description: text(5000),
  /** The picture comes from the app's own media rooms, or from YouTube. */
  video_mode: choice(['qvl', 'youtube'], 'qvl'),
  external_video_url: text(500),
  /** For a leg's meeting. */
  target_leg: choice(['', 'Leg 1', 'Leg 2', 'Leg 3', 'Leg 4'], ''),
  /** For one with a single member. */
  target_user_id: id(),
  scheduled_at: moment(),
};
export type LiveFields = FieldsOf<typeof liveFields>;

/** A session as everybody in it sees it. */
export interface LiveSession extends Pick<LiveFields, 'topic' | 'video_mode'> {
  id: number;
  status: 'scheduled' | 'live' | 'ended' | 'cancelled';
  type: LiveFields['session_type'];
  youtube_id: string;
  host_id: number;
  host_name: string;
  /** What the host shows to all. */
  pinned: LivePin | null;
  cta: string;
  /** By the clock in Addis Ababa. */
  scheduled_at: string;
}

export interface ListedLiveSession extends LiveSession, Pick<LiveFields, 'session_type' | 'description'> {
  is_mine: boolean;
  /** With which an own session's guests come to it. */
  guest_link: string;
}
