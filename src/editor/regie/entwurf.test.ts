/*
 * Drives the real editor and board stores through loadProject, to check how a change of project
 * rewrites the board's draft.
 */
import { expect, test } from 'vitest';
import { adsErgebnis, adsPlan } from '../../../tests/adsplan.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import { editorStore } from '../store/store.ts';
import { gewuenscht, regieStore, setRegieEntwurf } from './entwurf.ts';

const mitAds = (gewollt: { auftrag: string }) => ({
  ...neuesProjekt(),
  regieAds: { zeit: 1, ...gewollt, plaene: [adsPlan()], ergebnis: adsErgebnis(adsPlan()) },
});

test('another project shows what its own ads were to be; settings stay where it says nothing', () => {
  setRegieEntwurf({ adsAuftrag: 'Stifte', adsSkript: 'CTA: Bestell ihn', adsZielDauer: 12, adsAnzahl: 3 });
  const stifte = mitAds(gewuenscht(regieStore.getState()));
  const vorher = regieStore.getState();
  setRegieEntwurf({ adsAuftrag: 'Schuhe', adsSkript: 'Sie passen', adsZielDauer: 15, adsAnzahl: 0 });
  setRegieEntwurf({ referenzPfad: '/fremd.mp4', referenzSatz: '18.0 s' });
  editorStore.getState().loadProject(mitAds({ auftrag: 'Hüte' }), null);
  // The loaded project has an order but no `wunsch`, so 15 seconds stay from the draft before it,
  // while script and reference are emptied.
  expect(regieStore.getState()).toMatchObject({
    adsAuftrag: 'Hüte',
    adsSkript: '',
    adsZielDauer: 15,
    referenzPfad: '',
  });
  // `stifte` was built from the state in `vorher`, whose reference fields were still empty, so
  // clearing them on loading gives the same state.
  editorStore.getState().loadProject(stifte, null);
  expect(regieStore.getState()).toEqual(vorher);
});
