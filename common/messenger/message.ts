import { text } from '../fields';
import type { ListedPoll } from './poll';

/** What is written; a picture or a file may have a line of it, too. */
export const messageFields = { text: text(5000) };

/** A message as its readers have it. On slow networks what is empty stays out. */
export interface ListedMessage {
  /** Rises with every message. */
  id: number;
  /** With which number it came, when it stands above others that were there before. */
  came_id?: number;
  room_id: number;
  /** 0 for somebody who is gone. */
  sender_id: number;
  sender_name: string;
  /** text, image, video, voice, file, poll, system or deleted. */
  type: string;
  text: string;
  created_at: string;
  /** Given by the phone that wrote it, which knows its own message again by it; told to its writer only. */
  client_id?: string;
  has_media?: true;
  /** A photo in some hundred letters, shown until it arrives: WebP in base64. Older ones have none. */
  first_look?: string;
  file_name?: string;
  file_size?: number;
  /** Seconds of a voice note. */
  duration?: number;
  /** What it answers, in short. */
  reply_to?: { id: number; sender_id: number | null; sender_name: string | null; type: string; text: string };
  edited?: true;
  forwarded?: true;
  /** Each emoji, how many gave it, and whether the reader did. */
  reactions?: { e: string; n: number; mine: boolean }[];
  poll?: ListedPoll;
  saved?: true;
}
