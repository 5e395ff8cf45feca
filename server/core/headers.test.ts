import { expect, test } from 'vitest';
import { startTestServer } from './testServer';

const { address } = await startTestServer();

test.each([
  ['/u/nobody', "default-src 'self'; style-src 'unsafe-inline'; img-src *; frame-ancestors 'self'"],
  ['/uploads/made/car.webp', "default-src 'none'; media-src 'self'; sandbox allow-same-origin"],
  ['/api/v1/auth/me.php', null],
])('%s tells browsers what not to do with it', async (path, policy) => {
  const { headers } = await fetch(address + path);
  expect(headers.get('x-content-type-options')).toBe('nosniff');
  expect(headers.get('content-security-policy')).toBe(policy);
});
