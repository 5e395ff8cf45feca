/** How voices are recorded. */
export const voice = { codec: 'mp4a.40.2', sampleRate: 44_100, numberOfChannels: 2, bitrate: 128_000 };

/** Most phones encode voices by themselves; for the others the app has an encoder, which is large. */
export async function canEncodeVoice(): Promise<boolean> {
  const answer = await globalThis.AudioEncoder?.isConfigSupported(voice).catch(() => undefined);
  return answer?.supported === true;
}
