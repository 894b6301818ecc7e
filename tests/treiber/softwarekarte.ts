import { chmodSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll } from 'vitest';
import { browserFinden } from '../../host/schale/browser/finden.ts';
import type { Rechnerseite } from './rechner.ts';

/** Environment of a program whose pages find a graphics card for models, computed in software. */
export function mitSoftwarekarte(): Record<string, string> {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-karte-'));
  afterAll(() => rmSync(ordner, { recursive: true, force: true }));
  const programm = join(ordner, 'browser');
  const schalter = '--enable-unsafe-webgpu --use-webgpu-adapter=swiftshader';
  writeFileSync(programm, `#!/bin/sh\nexec '${browserFinden()}' ${schalter} "$@"\n`);
  chmodSync(programm, 0o755);
  return { VELMO_BROWSER: programm };
}

/**
 * Has the card pass for one with 16-bit numbers, which models ask for and this one lacks; stand-ins don't use them.
 * Gives what takes the card away, as a system does that resets its driver.
 */
export async function karteEinsetzen(rechner: Rechnerseite): Promise<() => Promise<unknown>> {
  await rechner.rechnen(`
    const HALBE = 'shader-f16';
    const { requestAdapter } = GPU.prototype;
    GPU.prototype.requestAdapter = async function (wahl) {
      const adapter = await requestAdapter.call(this, wahl);
      const { requestDevice } = adapter;
      Object.defineProperty(adapter, 'features', { value: new Set([...adapter.features, HALBE]) });
      adapter.requestDevice = async (wunsch) => {
        // Only asked whether there is one.
        if (!wunsch) return requestDevice.call(adapter);
        const requiredFeatures = [...wunsch.requiredFeatures].filter((merkmal) => merkmal !== HALBE);
        globalThis.karte = await requestDevice.call(adapter, { ...wunsch, requiredFeatures });
        return globalThis.karte;
      };
      return adapter;
    };
  `);
  return () => rechner.rechnen('karte.destroy()');
}
