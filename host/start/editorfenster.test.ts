import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished, vi } from 'vitest';
import type { Fenster, Schale } from '../schale/schale.ts';
import { editorOeffnen } from './editorfenster.ts';

it('a crash that nobody can be told of ends the program, or the next start would find it running', async () => {
  const daten = mkdtempSync(join(tmpdir(), 'velmo-editor-'));
  onTestFinished(() => rmSync(daten, { recursive: true }));
  const hoerer = new Map<string, (...daten: unknown[]) => void>();
  const fenster = { auf: (ereignis: string, tun: () => void) => hoerer.set(ereignis, tun) };
  const beenden = vi.fn(async () => {});
  const schale = {
    ordner: { daten },
    fassung: {},
    fensterOeffnen: async () => fenster as unknown as Fenster,
    melden: async () => {
      throw new Error('Der Browser startet nicht.');
    },
    beenden,
  } as unknown as Schale;

  await editorOeffnen(schale, null, async () => true);
  hoerer.get('absturz')?.('Browser beendet', null);
  hoerer.get('geschlossen')?.();
  await expect.poll(() => beenden).toHaveBeenCalledOnce();
});
