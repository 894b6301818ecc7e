import { datei, wachen } from '../bericht/absturz.ts';
import { melden } from '../bruecke.ts';
import { exportSteht, vorbereitungenVerwerfen } from '../export/beilagen.ts';
import type { Fenster, Schale } from '../schale/schale.ts';
import { beenden, neuStarten } from './ende.ts';
import type { Splash } from './splash.ts';
import { vorzeigen } from './vorzeigen.ts';

const SPAETESTENS_MS = 12_000;
/** Then a busy machine has shown the window too. */
const ERSCHEINEN_MS = 10_000;

/** Opens the editor window out of sight and shows it when its page has painted, or after 12 s in any case. */
export async function editorOeffnen(
  schale: Schale,
  splash: Splash | null,
  darfSchliessen: (fenster: Fenster) => Promise<boolean>,
): Promise<Fenster> {
  const fenster = await schale.fensterOeffnen({
    art: 'editor',
    seite: 'editor.html',
    titel: 'Velmo',
    breite: 1680,
    hoehe: 980,
    mindestBreite: 1180,
    mindestHoehe: 720,
    rahmen: false,
    hintergrund: '#080b12',
    sichtbar: false,
    standortMerken: true,
  });

  // The splash takes a moment to go; the editor comes up behind it meanwhile.
  const zeigen = async () => {
    await Promise.all([splash?.schliessen(), fenster.sichtbar || vorzeigen(schale, fenster, ERSCHEINEN_MS)]);
  };
  const notfalls = setTimeout(zeigen, SPAETESTENS_MS);

  fenster.auf('bereit', async () => {
    splash?.stand(100, 'Bereit.');
    await splash?.gesehen();
    clearTimeout(notfalls);
    await zeigen();
  });
  fenster.auf('zustand', (maximiert) => melden(fenster, 'onWinState', maximiert));
  fenster.auf('schliessenWollen', async () => {
    if (await darfSchliessen(fenster)) await fenster.schliessen();
  });
  // Without the editor the splash has nothing to wait for, and would cover the word about a crash.
  for (const ende of ['geschlossen', 'absturz'] as const)
    fenster.auf(ende, () => {
      clearTimeout(notfalls);
      void splash?.schliessen();
    });
  wachen(schale, fenster, (art, text) => {
    // Where no window comes up any more, a host without one would only keep the next start from coming.
    if (art === 'absturz') absturzMelden(schale, fenster, text).catch(() => beenden(schale));
  });
  return fenster;
}

/** After a crash the user decides; the program never restarts by itself. */
async function absturzMelden(schale: Schale, fenster: Fenster, text: string): Promise<void> {
  const protokoll = datei(schale);
  /** Exports live in the host: then only the window starts anew. */
  const gerettet = () => fenster.steht && exportSteht();
  for (;;) {
    const antwort = await schale.melden({
      art: 'fehler',
      titel: 'Velmo',
      text,
      detail: [
        'Was passiert ist, steht in:',
        protokoll,
        '',
        'Leg diese Datei einem Bericht bei, dann ist der Absturz zu finden.',
        'Das Projekt auf der Platte ist unverändert.',
        ...(gerettet() ? ['', 'Der Export läuft weiter, wenn du neu startest.'] : []),
      ].join('\n'),
      knoepfe: ['Protokoll zeigen', 'Neu starten', 'Beenden'],
      vorgabe: 1,
      abbruch: 2,
    });
    if (antwort === 1 && gerettet()) {
      await vorbereitungenVerwerfen();
      return fenster.neuLaden();
    }
    if (antwort === 1) return neuStarten(schale);
    if (antwort === 2) return beenden(schale);
    await schale.imDateimanagerZeigen(protokoll).catch(() => {});
  }
}
