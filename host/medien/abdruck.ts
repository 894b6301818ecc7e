import { createHash } from 'node:crypto';
import { open } from 'node:fs/promises';

const MIB = 1024 * 1024;

/**
 * Sample fingerprint of a file's content: its size, first and last MiB. It tells another file under the
 * same name without reading gigabytes; empty for an empty or unreadable file.
 */
export async function inhaltAbdruck(datei: string): Promise<string> {
  try {
    const griff = await open(datei);
    try {
      const { size } = await griff.stat();
      if (size === 0) return '';
      const summe = createHash('md5').update(`g${size}`);
      const lesen = async (stelle: number, laenge: number) => {
        const { buffer, bytesRead } = await griff.read(Buffer.alloc(laenge), 0, laenge, stelle);
        summe.update(buffer.subarray(0, bytesRead));
      };
      await lesen(0, Math.min(MIB, size));
      if (size > MIB) {
        const rest = Math.min(MIB, size - MIB);
        await lesen(size - rest, rest);
      }
      return summe.digest('hex').slice(0, 16);
    } finally {
      await griff.close();
    }
  } catch {
    return '';
  }
}
