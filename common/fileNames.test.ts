/*
 * Checks the file name helpers with fixed inputs: which extension is read from an address, how a
 * cleaned name gets its ending, and how sizes are rounded.
 */
import { expect, test } from 'vitest';
import { fileExtensionOf, fileSizeText, safeFileName, urlExtensionOf } from './fileNames';

// Each row gives the text, then what urlExtensionOf and fileExtensionOf return: "backup" has six
// letters, one too many for the second.
test.each([
  ['https://a.org/y/report.PDF?t=a.b/c#p', 'pdf', 'pdf'],
  ['https://a.org/y/archive.backup', 'backup', ''],
  ['https://a.org/v1.2/photo', '', ''],
  ['ዕቅድ.docx', 'docx', 'docx'],
])('the extension of %s', (text, whatever, known) => {
  expect([urlExtensionOf(text), fileExtensionOf(text)]).toEqual([whatever, known]);
});

test('names fit every phone and keep their ending', () => {
  expect(safeFileName(' a\\b/c:d*e?f"g<h>i|j.txt ')).toBe('a_b_c_d_e_f_g_h_i_j.txt');
  expect(safeFileName('', 'https://a.org/a/%E1%8A%A0.mp4?t=1')).toBe('አ.mp4');
  expect(safeFileName('notes', 'https://a.org/1.txt')).toBe('notes.txt');
  // "2027" passes as an extension but is of no known kind, so the address's "webp" is appended.
  expect(safeFileName('Training 14.02.2027', 'https://a.org/1.webp')).toBe('Training 14.02.2027.webp');
  expect(safeFileName('plan.PSD', 'https://a.org/1.psd')).toBe('plan.psd');
  expect(safeFileName('', 'https://a.org/')).toBe('file');
  // 65 letters of three bytes plus ".pdf" make 199 bytes; a 66th would make 202.
  const long = safeFileName(`${'ዕ'.repeat(120)}.pdf`);
  expect(long).toMatch(/^ዕ{60,}\.pdf$/);
  expect(new TextEncoder().encode(long).length).toBeLessThanOrEqual(200);
});

test('sizes are short', () => {
  expect([512, 2048, 1_572_864, 15_728_640].map(fileSizeText)).toEqual(['512 B', '2 KB', '1.5 MB', '15 MB']);
});
