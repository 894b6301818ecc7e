/*
 * Checks for some of the hooks that calling them on the window loads a module with the names
 * scripts rely on.
 */
import { expect, test, vi } from 'vitest';
import { modulhakenSetzen } from './modulhaken.ts';

test.each([
  ['__velmoKeyframes', ['kfListe']],
  ['__velmoAnker', ['ankerAktiv', 'ankerVersatz']],
  ['__velmoBildlage', ['bildRechteck', 'lageText', 'sichtbarerAnteil', 'zielRechteck']],
  ['__velmoTextLayout', ['lesbarkeit', 'lesbarkeitText', 'satzRechnen', 'satzStilAus', 'umbrechen']],
  ['__velmoTextAnim', ['TEXT_ANIMATOREN', 'animatorNach', 'einheitStand']],
  ['__velmoAuftragModul', ['auftragJetzt', 'auftragLaeuft', 'auftragAbbrechen']],
  ['__velmoAktionen', ['shortsAktionen']],
])('a script gets what it knows from %s', async (haken, namen) => {
  // A bare object stands in for the window and takes the hooks.
  vi.stubGlobal('window', {});
  // Never runs its callback, so the hooks that are values stay out of this test.
  vi.stubGlobal('requestIdleCallback', () => 0);
  modulhakenSetzen();
  const { [haken]: laden } = window as unknown as Record<string, () => Promise<object>>;
  const modul = await laden!();
  for (const name of namen) expect(modul).toHaveProperty(name);
  vi.unstubAllGlobals();
});
