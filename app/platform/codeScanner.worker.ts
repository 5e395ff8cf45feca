import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill';
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url';

// Codes are read in a worker of its own, so that the page answers at once on slow phones too.

// Says where the decoder lies: the first detector would otherwise fetch it from another site.
const ready = prepareZXingModule({ overrides: { locateFile: () => reader }, fireImmediately: true });
const detector = new BarcodeDetector({ formats: ['qr_code'] });

addEventListener('message', async ({ data: picture }: MessageEvent<ImageBitmap>) => {
  const codes = await detector.detect(picture).catch(() => []);
  picture.close();
  postMessage(codes.map(({ rawValue }) => rawValue));
});

/** First it tells whether it can read at all. */
ready.then(
  () => postMessage(true),
  () => postMessage(false),
);
