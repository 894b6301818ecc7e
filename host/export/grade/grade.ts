import type { Pixelmass } from '../../../src/lib/bild/zelle.ts';
import { gradeBewegt, korrekturplanBei } from '../../../src/lib/farbe/korrektur.ts';
import type { Quellfarbe } from '../../../src/lib/projekt/farbtypen.ts';
import { type Auftritt, jeFrame } from '../auftritt.ts';
import type { Filmlauf } from '../lauf.ts';
import { faerben, farbabschnitte } from './farben.ts';
import { fensterbilder } from './fenster.ts';
import { unschaerfe } from './unschaerfe.ts';

/**
 * Gives a clip's pictures in `gbrap` its grade, stage by stage as the monitor does, from the same cubes and windows. Gives
 * the stream with the result. A grade that never changes also takes a single picture. With the colours of a camera it also
 * brings them to those of the project.
 */
export async function gradeAnwenden(
  lauf: Filmlauf,
  auftritt: Auftritt,
  marke: string,
  mass: Pixelmass,
  deckend: boolean,
  kamera?: Quellfarbe,
): Promise<string> {
  const { clip, von } = auftritt;
  const { graph } = lauf;
  const frames = jeFrame(lauf, auftritt, (u) => u);
  const zeiten = gradeBewegt(clip) ? frames : frames.slice(0, 1);
  const plaene = zeiten.map((zeit) => korrekturplanBei(clip, zeit));
  const abschnitte = farbabschnitte(clip, von, zeiten, kamera);
  const grund = { breite: mass.b, deckend };

  let bild = marke;
  for (const [i, plan] of plaene[0]!.entries()) {
    const staende = plaene.map((einer, k) => ({ fenster: einer[i]!.fenster, zeit: zeiten[k]! }));
    const maske = await fensterbilder(lauf, staende, mass, von);
    const innen = (quelle: string) => {
      if (!abschnitte[0]!.a[i]!.auswahl)
        return unschaerfe(graph, faerben(lauf, quelle, abschnitte, i, 'innen'), plan, grund);
      const [farben, auswahl] = graph.kopien(quelle, 2);
      const [scharf, weich] = graph.kopien(faerben(lauf, farben, abschnitte, i, 'innen'), 2);
      const gewicht = faerben(lauf, auswahl, abschnitte, i, 'auswahl');
      return graph.kette([scharf, unschaerfe(graph, weich, plan, grund), gewicht], 'maskedmerge=planes=7');
    };
    if (!maske) {
      bild = innen(bild);
      continue;
    }
    const [unten, oben] = graph.kopien(bild, 2);
    const aussen = faerben(lauf, unten, abschnitte, i, 'aussen');
    bild = graph.kette([aussen, innen(oben), maske], 'maskedmerge=planes=7');
  }
  return bild;
}
