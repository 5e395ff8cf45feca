const most = 100 * 1024 * 1024;

/** Refuses an Office file that is small and would fill all of a phone's memory when it is unpacked. */
export async function checkUnpacked(file: Blob): Promise<void> {
  const end = new DataView(await file.slice(-66_000).arrayBuffer());
  let record = end.byteLength - 22;
  while (record >= 0 && end.getUint32(record, true) !== 0x06054b50) record--;
  if (record < 0) return; // the older formats are not packed
  const start = end.getUint32(record + 16, true);
  const list = new DataView(await file.slice(start, start + end.getUint32(record + 12, true)).arrayBuffer());
  let size = 0;
  for (let at = 0; at + 46 <= list.byteLength; ) {
    size += list.getUint32(at + 24, true);
    at += 46 + list.getUint16(at + 28, true) + list.getUint16(at + 30, true) + list.getUint16(at + 32, true);
  }
  if (!size || size > most) throw new Error(`${size} bytes unpacked`);
}
