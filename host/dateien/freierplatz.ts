import { statfs } from 'node:fs/promises';
import { systemfehler } from '../ablage/fehlertext.ts';

/** What Linux calls a drive with FAT32, as most sticks have it, and the bytes of the largest file there. */
const FAT = 0x4d44;
const FAT_HOECHSTENS = 2 ** 32 - 1;

/** Bytes that are free for the user on the drive of a folder; endless where the system doesn't tell. */
export async function freierPlatz(ordner: string): Promise<number> {
  const platz = await statfs(ordner).catch(() => null);
  return platz?.blocks ? platz.bavail * platz.bsize : Number.POSITIVE_INFINITY;
}

/** Fails when the drive of a folder takes no file of so many bytes, however much room it has. */
export async function groessePruefen(ordner: string, bytes: number): Promise<void> {
  if (bytes > FAT_HOECHSTENS && (await statfs(ordner).catch(() => null))?.type === FAT)
    throw systemfehler('EFBIG');
}
