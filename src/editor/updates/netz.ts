import { createStore } from 'zustand/vanilla';
import type { Velmo } from '../../bruecke/velmo.ts';
import { velmo } from '../../bruecke/zugang.ts';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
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

/** Does one step and notes how it ended. Nothing begins while another one runs. */
async function tun<T extends object>(
  schritt: Netzschritt,
  weg: Netzweg,
  fragen: (bruecke: Velmo) => Promise<Ergebnis<T>>,
  danach: (stand: Netzstand, antwort: T) => Partial<Netzstand>,
): Promise<void> {
  if (!velmo || netzStore.getState().laeuft) return;
  netzStore.setState((stand) => begonnen(stand, schritt, weg));
  const antwort = await fragen(velmo).catch((fehler) => ({
    ok: false as const,
    fehler: fehlerworte(fehler),
  }));
  netzStore.setState((stand) => ({
    laeuft: null,
    ...(antwort.ok ? danach(stand, antwort) : { fehler: antwort.fehler || SONST[schritt] }),
  }));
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
  if (!inArbeit(netzStore.getState())) netzStore.setState(NETZANFANG);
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
    ({ ghLaden, cloudLaden }) => (weg === 'gh' ? ghLaden() : cloudLaden()),
    (stand, { bytes }) => geladen(stand, weg, bytes),
  );

/** Stops the load that runs. */
export function netzAbbrechen(): void {
  const { laeuft, weg } = netzStore.getState();
  if (laeuft === 'laden') void (weg === 'gh' ? velmo?.ghAbbrechen() : velmo?.cloudAbbrechen());
}

/** Applies what was loaded. */
export const netzEinspielen = (weg: Netzweg): Promise<void> =>
  tun(
    'einspielen',
    weg,
    ({ ghEinspielen, cloudEinspielen }) => (weg === 'gh' ? ghEinspielen() : cloudEinspielen()),
    (_stand, antwort) => eingespielt(antwort),
  );
