import { BufferTarget, MediaStreamAudioTrackSource, Mp4OutputFormat, Output, Quality } from 'mediabunny';
import { canEncodeVoice, voice as wanted } from './voiceEncoder';

/** A voice that is being recorded. */
export interface Recording {
  /** How loud it is right now, from 0 to 1. */
  level(): number;
  /** Ends it; the file holds AAC. */
  stop(): Promise<File>;
  cancel(): void;
}

/** Nothing when the member does not let the app use the microphone. */
async function openMicrophone(): Promise<MediaStream | undefined> {
  const sound = { channelCount: 2, autoGainControl: false, echoCancellation: false, noiseSuppression: false };
  try {
    return await navigator.mediaDevices.getUserMedia({ audio: sound });
  } catch (error) {
    if ((error as Error).name === 'NotAllowedError') return undefined;
    throw error;
  }
}

export async function startRecording(): Promise<Recording | undefined> {
  const microphone = await openMicrophone();
  if (!microphone) return undefined;
  const context = new AudioContext({ sampleRate: wanted.sampleRate });
  const release = () => {
    for (const track of microphone.getTracks()) track.stop();
    void context.close();
  };
  try {
    if (!(await canEncodeVoice())) (await import('@mediabunny/aac-encoder')).registerAacEncoder();
    await context.resume();
    // Through the context it has the wanted rate and two channels, whatever the microphone gives.
    const voice = context.createMediaStreamSource(microphone);
    const target = context.createMediaStreamDestination();
    const meter = context.createAnalyser();
    meter.fftSize = 1024;
    voice.connect(target);
    voice.connect(meter);
    const [track] = target.stream.getAudioTracks();
    const output = new Output({ format: new Mp4OutputFormat(), target: new BufferTarget() });
    const source = new MediaStreamAudioTrackSource(track as MediaStreamAudioTrack, {
      codec: 'aac',
      quality: new Quality({ bitrate: wanted.bitrate }),
    });
    source.errorPromise.catch(() => {}); // told when it is stopped
    output.addAudioTrack(source);
    await output.start();
    const wave = new Float32Array(meter.fftSize);
    return {
      level() {
        meter.getFloatTimeDomainData(wave);
        const power = wave.reduce((sum, value) => sum + value * value, 0) / wave.length;
        // Ears hear in steps of tenfold power: speech lies between -50 and -10 decibels.
        return Math.min(1, Math.max(0, 1.25 + Math.log10(power || 1e-9) / 4));
      },
      async stop() {
        try {
          await Promise.race([source.errorPromise, output.finalize()]);
        } finally {
          release();
        }
        const { buffer } = output.target;
        return new File([buffer as ArrayBuffer], `voice_${Date.now()}.m4a`, { type: 'audio/mp4' });
      },
      cancel() {
        void output.cancel().finally(release);
      },
    };
  } catch (error) {
    release();
    throw error;
  }
}
