import { buildProspectsPdf } from './prospectsPdf';

export type PdfOrder = Parameters<typeof buildProspectsPdf>;
export type PdfAnswer = { bytes: Uint8Array<ArrayBuffer> } | { error: string };

/** Thousands of cards take seconds on a small phone: here the app stays awake meanwhile. */
self.onmessage = async ({ data }: MessageEvent<PdfOrder>) => {
  const answer = await buildProspectsPdf(...data).then(
    (bytes) => ({ bytes }),
    (error) => ({ error: String(error) }),
  );
  self.postMessage(answer);
};
