import { open } from 'node:fs/promises';

/** Bytes in which a photo has said how it was held and what its colours mean; a small copy of it may stand before that. */
const KOPF = 512 * 1024;

/** The beginning of a photo. */
export async function fotokopf(datei: string): Promise<Buffer> {
  const griff = await open(datei);
  try {
    const { buffer, bytesRead } = await griff.read(Buffer.alloc(KOPF), 0, KOPF, 0);
    return buffer.subarray(0, bytesRead);
  } finally {
    await griff.close();
  }
}
