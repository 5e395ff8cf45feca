import { afterEach, vi } from 'vitest';

// As with spies: a test that fails while its clock stands must not stop the next one's.
afterEach(() => void vi.useRealTimers());

/** As long as `expect.poll` waits: on a busy machine, what comes at once elsewhere takes longer than the usual second. */
const patience = { timeout: 10_000 };

const { waitFor, waitUntil } = vi;
const asked = (options: Parameters<typeof waitFor>[1]) =>
  typeof options === 'number' ? options : { ...patience, ...options };
vi.waitFor = (callback, options) => waitFor(callback, asked(options));
vi.waitUntil = (callback, options) => waitUntil(callback, asked(options));
