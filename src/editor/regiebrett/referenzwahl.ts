/*
 * Asks the user for a media file, probes it and turns its length, picture size, scenes and
 * loudness into a profile in the draft. The draft first gets the path with an empty profile, so an
 * earlier measurement does not stand beside a new file. The measuring runs as a task at
 * `referenzplatz`, through which removing the reference can abort it. Its outcome, good or bad, is
 * told in `referenzSatz`.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { begrenzt } from '../../lib/begrenzt.ts';
import { grundworte } from '../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { langGenug } from '../../lib/regie/bildstellen.ts';
import { referenzProfilBilden } from '../../lib/regie/referenz.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { OHNE_REFERENZ, setRegieEntwurf, ZIELDAUER } from '../regie/entwurf.ts';
import { editorStore } from '../store/store.ts';

export const referenzplatz = laufplatz<null>();

export const referenzEntfernen = (): void => {
  // Abort comes first: a measurement still under way then fails at its next write and cannot bring
  // back what is cleared here.
  referenzplatz.getState().lauf?.abbrechen();
  setRegieEntwurf(OHNE_REFERENZ);
};

/** Lets the user choose an ad that he likes, and measures how it is cut. Nothing of it is used. */
export async function referenzWaehlen(): Promise<void> {
  if (!velmo) {
    editorStore.getState().setStatus('Kein Zugriff auf den Dateidialog.');
    return;
  }
  const bruecke = velmo;
  const [pfad] = (await bruecke.importMedia()) ?? [];
  if (!pfad) return;
  const lauf = laufBeginnen<null>({
    was: 'Die Messung der Referenz',
    jedeZeitachse: true,
    still: true,
    platz: referenzplatz,
  });
  setRegieEntwurf({ referenzPfad: pfad, referenzProfil: null, referenzSatz: 'Wird gemessen…' });
  await lauf.tun(async ({ signal }) => {
    // Each write checks the signal first. The `catch` below writes through it too, so an aborted
    // run throws again there instead of being noted as a failed measurement.
    const schreiben = (felder: Parameters<typeof setRegieEntwurf>[0]) => {
      signal.throwIfAborted();
      setRegieEntwurf(felder);
    };
    try {
      const probe = await bruecke.probe(pfad);
      const { duration: dauer = 0, width: breite, height: hoehe } = 'duration' in probe ? probe : {};
      if (!dauer || !breite) {
        schreiben({
          referenzSatz: 'Diese Datei ließ sich nicht lesen. Ein Video mit Bild und Länge wird gebraucht.',
        });
        return null;
      }
      // Scenes and loudness are optional: if either fails, the profile is still built, with an
      // empty list or null in its place.
      const szenen = langGenug(dauer) ? await bruecke.akteSzenen(pfad, 0, dauer).catch(() => null) : null;
      const lautheit = await bruecke.lautheit(pfad).catch(() => null);
      const profil = referenzProfilBilden({
        name: nameAusPfad(pfad) || 'Referenz',
        dauer,
        breite,
        hoehe,
        szenen: szenen?.ok ? szenen.szenen : [],
        lufs: lautheit?.ok ? (lautheit.wert?.lufs ?? null) : null,
      });
      schreiben({ referenzProfil: profil, referenzSatz: profil?.satz ?? '' });
      // A length of 12.6 seconds becomes 13 and is then held within the limits of the target
      // duration.
      const adsZielDauer = begrenzt(Math.round(dauer), ZIELDAUER.min, ZIELDAUER.max);
      schreiben({ adsZielDauer });
      editorStore
        .getState()
        .setStatus(
          `Die Länge steht jetzt auf ${adsZielDauer} Sekunden, wie in der Referenz. Du kannst sie ändern.`,
        );
    } catch (fehler) {
      schreiben({ referenzSatz: `Die Referenz ließ sich nicht messen: ${grundworte(fehler)}.` });
    }
    return null;
  });
}
