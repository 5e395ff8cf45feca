import type { Page } from 'playwright-core';

/** A short film with sound, made on the spot. */
export async function recordFilm(page: Page): Promise<Buffer> {
  const bytes = await page.evaluate(async () => {
    const canvas = document.createElement('canvas');
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
    const sound = new AudioContext();
    const tone = sound.createOscillator();
    const ear = sound.createMediaStreamDestination();
    tone.connect(ear);
    tone.start();
    const camera = new MediaRecorder(
      new MediaStream([...canvas.captureStream(10).getTracks(), ...ear.stream.getTracks()]),
      { mimeType: 'video/webm' },
    );
    const film = new Promise<Blob>((resolve) => {
      camera.ondataavailable = ({ data }) => resolve(data);
    });
    camera.start();
    for (let frame = 0; frame < 4; frame++) {
      pen.fillStyle = `hsl(${frame * 90} 70% 50%)`;
      pen.fillRect(0, 0, 300, 150);
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
    camera.stop();
    return [...new Uint8Array(await (await film).arrayBuffer())];
  });
  return Buffer.from(bytes);
}
