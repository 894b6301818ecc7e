import { expect, test } from 'vitest';
import { adsErgebnis, adsPlan } from '../../../tests/adsplan.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import { editorStore } from '../store/store.ts';
import { regieStore, setRegieEntwurf } from './entwurf.ts';

test('another project shows brief and script of its own ads; settings stay', () => {
  const regieAds = {
    zeit: 1,
    auftrag: 'Stifte',
    skript: 'CTA: Bestell ihn',
    plaene: [adsPlan()],
    ergebnis: adsErgebnis(adsPlan()),
  };
  setRegieEntwurf({
    adsAuftrag: 'Schuhe',
    adsZielDauer: 15,
  });
  editorStore.getState().loadProject({ ...neuesProjekt(), regieAds }, null);
  expect(regieStore.getState()).toMatchObject({
    adsAuftrag: 'Stifte',
    adsSkript: 'CTA: Bestell ihn',
    adsZielDauer: 15,
  });
});
