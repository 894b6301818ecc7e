import { statfs } from 'node:fs/promises';

/** Bytes that are free for the user on the drive of a folder; endless where the system doesn't tell. */
export async function freierPlatz(ordner: string): Promise<number> {
  const platz = await statfs(ordner).catch(() => null);
  return platz?.blocks ? platz.bavail * platz.bsize : Number.POSITIVE_INFINITY;
}
