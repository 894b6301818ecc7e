import { FREISTELLEN_STANDARD } from '../../../lib/freistellen/standard.ts';
import type { Maskenurteil } from '../../../lib/freistellen/urteil.ts';
import type { Freistellung } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { cliplaufBeginnen } from '../../lauf/cliplauf.ts';
import { laufplatz } from '../../lauf/lauf.ts';

/** The try on one picture, after which a clip loses its background. */
export const freistellung = laufplatz<Maskenurteil>();

export const freistellwerte = ({ kiMaske }: Clip): Freistellung => ({ ...FREISTELLEN_STANDARD, ...kiMaske });

/** Ends a clip's try, or forgets what it has found: it was about other settings. */
export function probeVergessen(clipId: string): void {
  const { lauf } = freistellung.getState();
  if (!lauf?.clips.has(clipId)) return;
  lauf.abbrechen();
  freistellung.setState(freistellung.getInitialState(), true);
}

const STAND = { modell: 'Modell wird vorbereitet', rechnen: 'Bild wird untersucht' };

/** Takes the background of the clip's present picture away. If that is any good, the clip loses it for good. */
export async function freistellenStarten(clip: Clip): Promise<void> {
  const { verfahren, toleranz, weichheit, beschnitt } = freistellwerte(clip);
  const lauf = cliplaufBeginnen<Maskenurteil>(clip, {
    was: 'Die Freistellung',
    imFilm: true,
    verworfen: (grund) => `Verworfen: ${grund} Es wurde nichts gesetzt.`,
    platz: freistellung,
  });
  const urteil = await lauf.tun(async ({ signal, melden }) => {
    const proben = window.__velmoFreistellen;
    if (!proben) throw new Error('Die Freistellung ist in diesem Fenster nicht verfügbar.');
    const probe = { clipId: clip.id, verfahren, werte: { toleranz, weichheit, beschnitt } };
    const ergebnis = await proben(probe, {
      signal,
      melden: ({ stand, text = STAND[stand], prozent = null }) => melden({ text, prozent }),
    });
    return ergebnis.urteil;
  });
  if (urteil?.gut) lauf.anpassen((jetzt) => ({ kiMaske: { ...freistellwerte(jetzt), an: true } }));
}
