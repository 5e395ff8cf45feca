import { afterEach, expect, test } from 'vitest';
import { apiClient } from './api';
import { resolveMediaUrl, smallPictureUrl } from './media';

const root = 'https://app.example.org';
afterEach(() => {
  apiClient.base = '';
});

test.each([
  [undefined, ''],
  [null, ''],
  ['  ', ''],
  [' null ', ''],
  ['NULL', `${root}/NULL`],
  ['file:///photos/a.jpg', 'file:///photos/a.jpg'],
  ['uploads/a.jpg', `${root}/uploads/a.jpg`],
  [' /uploads/a.jpg ', `${root}/uploads/a.jpg`],
  ['/AI-Tessaryn/uploads/a.jpg', `${root}/uploads/a.jpg`],
  ['AI-Tessaryn/uploads/a.jpg', `${root}/uploads/a.jpg`],
  ['/AI-Tessaryn', `${root}/AI-Tessaryn`],
  ['http://localhost:8000/AI-Tessaryn/a.jpg?v=2#top', `${root}/a.jpg?v=2`],
  ['http://10.0.2.2/a.jpg', `${root}/a.jpg`],
  [`${root}/AI-Tessaryn/a.jpg`, `${root}/a.jpg`],
  [`${root}/other/a.jpg?v=2#top`, `${root}/other/a.jpg?v=2#top`],
  ['https://cdn.example.net/AI-Tessaryn/a.jpg', 'https://cdn.example.net/AI-Tessaryn/a.jpg'],
  ['http://[broken/a.jpg', 'http://[broken/a.jpg'],
])('finds %j at %j', (stored, address) => {
  apiClient.base = `${root}/api/`;
  expect(resolveMediaUrl(stored)).toBe(address);
});

test('a file for some only has an address of this phone, without the token; a link that has its own key stays', () => {
  apiClient.base = `${root}/api`;
  apiClient.token = 'secret';
  const marked = resolveMediaUrl('/api/v1/files/a.jpg');
  expect(marked).toMatch(/files\/a\.jpg\?for=[0-9a-f]{12}$/);
  expect(smallPictureUrl('/api/v1/files/a.jpg', 56)).toBe(`${marked}&thumb=1`);
  expect(resolveMediaUrl('/api/v1/files/a.jpg?key=1')).toBe(`${root}/api/v1/files/a.jpg?key=1`);
  expect(resolveMediaUrl('/uploads/a.jpg')).toBe(`${root}/uploads/a.jpg`);
  apiClient.token = '';
});

test.each([
  ['/uploads/aa/a.jpg', 44, `${root}/uploads/small/160/aa/a.jpg`],
  [`${root}/uploads/aa/a.jpg`, 124, `${root}/uploads/small/320/aa/a.jpg`],
  ['/uploads/small/960/aa/a.jpg', 320, `${root}/uploads/small/640/aa/a.jpg`],
  ['/uploads/aa/a.jpg', 1000, `${root}/uploads/small/960/aa/a.jpg`],
  ['https://cdn.example.net/uploads/a.jpg', 44, 'https://cdn.example.net/uploads/a.jpg'],
  ['blob:here', 44, 'blob:here'],
  [null, 44, ''],
])('%j, shown %i pixels wide, is at %j', (stored, shown, address) => {
  apiClient.base = `${root}/api`;
  expect(smallPictureUrl(stored, shown)).toBe(address);
});

test('keeps addresses on a development server, and the old folder where the server still lives in it', () => {
  apiClient.base = 'http://127.0.0.1:8080/api';
  expect(resolveMediaUrl('http://127.0.0.1:8080/uploads/a.jpg')).toBe('http://127.0.0.1:8080/uploads/a.jpg');
  apiClient.base = `${root}/AI-Tessaryn/api`;
  expect(resolveMediaUrl(`${root}/AI-Tessaryn/a.jpg`)).toBe(`${root}/AI-Tessaryn/a.jpg`);
  expect(resolveMediaUrl('/AI-Tessaryn/a.jpg')).toBe(`${root}/AI-Tessaryn/AI-Tessaryn/a.jpg`);
});
