import { expect, test, vi } from 'vitest';
import { phoneCall } from '../platform/phoneCall';
import { VoiceRecorder } from './VoiceRecorder';

const file = new File([], 'voice.m4a');
const recording = { level: () => 0, stop: vi.fn(async () => file), cancel: vi.fn() };
let meanwhile = () => {};
vi.mock('../platform/recorder', () => ({
  async startRecording() {
    meanwhile();
    return recording;
  },
}));
const ringOnce = () => {
  phoneCall.isOpen = true;
  phoneCall.isOpen = false;
};

test('a call ends a recording, which waits to be sent; one that was still to begin never does', async () => {
  const send = vi.fn();
  const voice = new VoiceRecorder(send);
  await voice.record();
  await vi.waitFor(() => expect(voice.seconds).toBeGreaterThan(0));
  const { seconds } = voice;
  ringOnce();
  expect(recording.stop).toHaveBeenCalledOnce();
  voice.release(false); // the finger that held the button has let go to answer
  expect(send).not.toHaveBeenCalled();
  await voice.finish();
  expect(send).toHaveBeenCalledExactlyOnceWith(file, seconds);

  meanwhile = ringOnce;
  await voice.record();
  expect([voice.recording, recording.cancel.mock.calls.length]).toEqual([undefined, 1]);
  voice.close();
});
