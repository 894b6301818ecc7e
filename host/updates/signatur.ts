import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { versuche } from './werkzeug.ts';

/** What macOS demands of every version of a signed application; null for one that nobody vouches for. */
async function forderung(app: string, signal: AbortSignal): Promise<string | null> {
  const { stdout } = await promisify(execFile)('codesign', ['-d', '-r-', app], { signal }).catch(() => {
    signal.throwIfAborted();
    return { stdout: '' };
  });
  const text = /designated => (.+)/.exec(stdout)?.[1] ?? null;
  // Signed without a certificate, an application demands exactly its own bytes.
  return text?.includes('cdhash') ? null : text;
}

/** Refuses a new application that isn't signed by whoever has signed the present one. */
export async function signaturPruefen(app: string, neu: string, signal: AbortSignal): Promise<void> {
  const gefordert = await forderung(app, signal);
  if (!gefordert) return;
  try {
    await versuche('codesign', ['--verify', '--deep', '-R', `=${gefordert}`, neu], { signal });
  } catch (fehler) {
    signal.throwIfAborted();
    throw new Error(
      'Die neue Fassung trägt nicht dieselbe Signatur wie deine und wurde nicht eingespielt. Lade sie noch einmal von der Website.',
      { cause: fehler },
    );
  }
}
