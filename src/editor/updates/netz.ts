import { createStore } from 'zustand/vanilla';
import type { Velmo } from '../../bruecke/velmo.ts';
import { velmo } from '../../bruecke/zugang.ts';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import { manifestAngebot, onlineAngebot } from '../../lib/updates/angebot.ts';
import {
  begonnen,
  eingespielt,
  gefunden,
  geladen,
  inArbeit,
  NETZANFANG,
  type Netzschritt,
  type Netzstand,
  type Netzweg,
} from '../../lib/updates/netzstand.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { einstellungsStore } from '../programm/einstellungsstand.ts';
import { anzeigeFassung } from '../programm/fassung.ts';
import { editorStore } from '../store/store.ts';

/** Updates from the net. What runs and what was loaded outlasts the dialog, so that closing it costs nothing. */
export const netzStore = createStore<Netzstand>()(() => NETZANFANG);

velmo?.onGhFortschritt((ladestand) => netzStore.setState({ ladestand }));
velmo?.onCloudFortschritt((ladestand) => netzStore.setState({ ladestand }));

const SONST: Record<Netzschritt, string> = {
  pruefen: 'Unbekannter Fehler',
  laden: 'Download fehlgeschlagen',
  einspielen: 'Einspielen fehlgeschlagen',
};

const platz = laufplatz();

/** Does one step and notes how it ended. Nothing begins while another one runs. */
async function tun<T extends object>(
  schritt: Netzschritt,
  weg: Netzweg,
  fragen: (bruecke: Velmo, signal: AbortSignal) => Promise<Ergebnis<T>>,
  danach: (stand: Netzstand, antwort: T) => Partial<Netzstand>,
): Promise<void> {
  if (!velmo || netzStore.getState().laeuft) return;
  const bruecke = velmo;
  netzStore.setState((stand) => begonnen(stand, schritt, weg));
  // No project has anything to do with it, and what the dialog shows goes to the status line only without the dialog.
  const lauf = laufBeginnen({
    was: 'Das Update',
    ueberdauert: true,
    still: true,
    // It waits for the answer to that very question.
    hostFragt: schritt === 'einspielen',
    platz,
  });
  const antwort = await lauf.tun(async ({ signal }) => {
    const antwort = await fragen(bruecke, signal);
    if (!antwort.ok) throw new Error(antwort.fehler || SONST[schritt]);
    return antwort;
  });
  const { fehler } = platz.getState();
  netzStore.setState((stand) => ({ laeuft: null, ...(antwort ? danach(stand, antwort) : { fehler }) }));
  if (schritt !== 'pruefen' && !zuschauer) melden();
}

/** Tells in the status line how a step ended whose dialog was closed. */
function melden(): void {
  const { info, fehler } = netzStore.getState();
  const { setStatus, setFehler } = editorStore.getState();
  if (fehler) setFehler(fehler);
  else setStatus(info);
}

/** Whether the dialog is open. */
let zuschauer = false;

/** The dialog opens: what an earlier visit has shown is gone, unless it still runs or waits to be applied. */
export function netzZuschauen(): () => void {
  if (!inArbeit(netzStore.getState())) {
    netzStore.setState(NETZANFANG);
    // Who was told of a new version comes for that one.
    if (editorStore.getState().updateDa) void netzPruefen('gh', einstellungsStore.getState()?.ghRepo ?? '');
  }
  zuschauer = true;
  return () => {
    zuschauer = false;
  };
}

/** Looks for a new version; `quelle` is the repository or the address of the manifest. */
export const netzPruefen = (weg: Netzweg, quelle: string): Promise<void> =>
  weg === 'gh'
    ? tun(
        'pruefen',
        weg,
        ({ ghPruefen }) => ghPruefen(quelle),
        (stand, antwort) => gefunden(stand, weg, onlineAngebot(antwort), anzeigeFassung),
      )
    : tun(
        'pruefen',
        weg,
        ({ cloudPruefen }) => cloudPruefen(quelle),
        (stand, antwort) => gefunden(stand, weg, manifestAngebot(antwort), anzeigeFassung),
      );

/** Loads what the last check has found. */
export const netzLaden = (weg: Netzweg): Promise<void> =>
  tun<{ bytes?: number }>(
    'laden',
    weg,
    ({ ghLaden, ghAbbrechen, cloudLaden, cloudAbbrechen }, signal) => {
      const [laden, abbrechen] = weg === 'gh' ? [ghLaden, ghAbbrechen] : [cloudLaden, cloudAbbrechen];
      signal.addEventListener('abort', () => void abbrechen());
      return laden();
    },
    (stand, { bytes }) => geladen(stand, weg, bytes),
  );

/** Stops the load that runs. */
export function netzAbbrechen(): void {
  if (netzStore.getState().laeuft === 'laden') platz.getState().lauf?.abbrechen();
}

/** Applies what was loaded. */
export const netzEinspielen = (weg: Netzweg): Promise<void> =>
  tun(
    'einspielen',
    weg,
    ({ ghEinspielen, cloudEinspielen }) => (weg === 'gh' ? ghEinspielen() : cloudEinspielen()),
    (_stand, antwort) => eingespielt(antwort),
  );
