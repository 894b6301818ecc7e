import { velmo } from '../../bruecke/zugang.ts';
import { modelleAnmelden } from '../../modelle/hintergrund.ts';
import { reglerSchieben } from '../../ui/Schieberegler.tsx';
import { tastaturAnmelden } from '../befehle/tastatur.ts';
import { zeigerBereichMerken } from '../befehle/zeigerbereich.ts';
import { dialogZeigen } from '../dialoge.ts';
import { filmMalen } from '../export/maler.ts';
import { gehtVerloren, laufendeStore } from '../lauf/lauf.ts';
import { aufnahmenBeobachten } from '../medien/aufnahmen.ts';
import { medienBesuch } from '../medien/besuch.ts';
import { engineBeobachten } from '../medien/engine.ts';
import { fehlendeBeobachten } from '../medien/fehlende.ts';
import { platzBeobachten } from '../medien/platznot.ts';
import { kopienSchonen } from '../medien/schonen.ts';
import { veraenderteBeobachten } from '../medien/veraenderte.ts';
import { fremdeFassungBeobachten } from '../projekt/fremdfassung.ts';
import { nachtragStore } from '../projekt/nachtrag.ts';
import { allesInDatei, blickNotieren } from '../projekt/speichern.ts';
import { abschied } from '../projekt/verlassen.ts';
import { aufAenderung, schriftenBereit } from '../schriften/schriften.ts';
import { schriftenBeobachten } from '../schriften/titel.ts';
import { type EditorStore, editorStore } from '../store/store.ts';
import { nachUpdatesSehen } from '../updates/nachsehen.ts';
import { bildVeraltet } from '../wiedergabe/auffrischen.ts';

/** Calls back with a part of the state now and whenever it changes. */
function beobachten<T>(ausschnitt: (stand: EditorStore) => T, melden: (wert: T) => void): () => void {
  melden(ausschnitt(editorStore.getState()));
  return editorStore.subscribe((neu, alt) => {
    if (ausschnitt(neu) !== ausschnitt(alt)) melden(ausschnitt(neu));
  });
}

const STUMM = () => {};

/** The host asks the page before it closes the window while there is something to lose: changes, or what runs. */
function verlustMelden(): () => void {
  let gemeldet = false;
  const melden = () => {
    const offen = !allesInDatei() || laufendeStore.getState().some(gehtVerloren);
    if (offen !== gemeldet) velmo?.setDirty(offen);
    gemeldet = offen;
  };
  velmo?.setDirty(false);
  melden();
  const enden = [editorStore, nachtragStore, laufendeStore].map((store) => store.subscribe(melden));
  return () => {
    for (const ende of enden) ende();
  };
}

/** Follows whether the user is in this window. */
function blickVerfolgen(): () => void {
  const ende = new AbortController();
  const schauen = () => blickNotieren(document.hasFocus() && !document.hidden);
  for (const ereignis of ['focus', 'blur', 'visibilitychange'])
    window.addEventListener(ereignis, schauen, { signal: ende.signal });
  return () => ende.abort();
}

/** All that accompanies the editor while its window stands, beside what it draws. Gives the way to end it. */
export function begleiten(): () => void {
  const enden = [
    tastaturAnmelden(),
    zeigerBereichMerken(),
    reglerRad(),
    medienBesuch(),
    aufnahmenBeobachten(),
    fehlendeBeobachten(),
    veraenderteBeobachten(),
    fremdeFassungBeobachten(),
    schriftenBeobachten(),
    kopienSchonen(),
    platzBeobachten(),
    aufAenderung(bildVeraltet),
    verlustMelden(),
    blickVerfolgen(),
    filmMalen(),
    nachUpdatesSehen(),
    velmo?.onVerlassen(async (sofort) => velmo?.verlassen(await abschied(sofort))) ?? STUMM,
    // Background work yields while the user watches.
    beobachten(
      ({ playing }) => playing,
      (playing) => void velmo?.planerWiedergabe(playing).catch(STUMM),
    ),
    velmo?.onMenu(updateAusDatei) ?? STUMM,
    dialogWuensche(),
  ];
  modelleAnmelden();
  void engineBeobachten();
  void schriftenBereit();
  velmo
    ?.eigenfilterListe()
    .then((liste) => editorStore.getState().setEigeneFilter(liste))
    .catch(STUMM);
  return () => {
    for (const ende of enden) ende();
  };
}

const updateAusDatei = () => dialogZeigen('update');
const untertitelErzeugen = () => dialogZeigen('untertitel');

/** Dialogs that panels ask for by an event, such as the one for files, to which updates from the net hand over. */
function dialogWuensche(): () => void {
  window.addEventListener('velmo:update', updateAusDatei);
  window.addEventListener('velmo:untertitel', untertitelErzeugen);
  return () => {
    window.removeEventListener('velmo:update', updateAusDatei);
    window.removeEventListener('velmo:untertitel', untertitelErzeugen);
  };
}

/** Milliseconds after which the wheel counts as resting. */
const RADPAUSE = 300;

/** The wheel over a slider moves its value, ten steps at once with Shift. */
function reglerRad(): () => void {
  let zuletzt: { zeit: number; regler: Element | null } = { zeit: 0, regler: null };
  const drehen = (rad: WheelEvent) => {
    const regler =
      rad.target instanceof Element ? rad.target.closest<HTMLInputElement>('input[type=range]') : null;
    const weg = rad.deltaY || rad.deltaX;
    // Whoever scrolls a panel and comes across a slider on the way goes on scrolling.
    const unterwegs = rad.timeStamp - zuletzt.zeit < RADPAUSE && regler !== zuletzt.regler;
    zuletzt = { zeit: rad.timeStamp, regler: unterwegs ? zuletzt.regler : regler };
    if (!regler || regler.disabled || !weg || unterwegs) return;
    rad.preventDefault();
    reglerSchieben(regler, -Math.sign(weg) * (rad.shiftKey ? 10 : 1));
  };
  window.addEventListener('wheel', drehen, { passive: false });
  return () => window.removeEventListener('wheel', drehen);
}
