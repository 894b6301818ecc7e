/*
 * Carries out one run that turns the chosen recording into shorts: it notes source and settings,
 * has excerpts chosen, builds each short as its own timeline, and then hears and writes the
 * subtitles one short after the other. How far the run has come lives in the job store; the steps
 * change it by functions of the old state, and progress is read back from there. Cancelling and a
 * changed source are looked for between the steps, since editing can go on meanwhile. Shorts
 * already stored stay when the run ends early.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { deckelUeber } from '../../lib/bild/deckel.ts';
import { clipSignatur } from '../../lib/clip/signatur.ts';
import { fehlerworte, grundworte } from '../../lib/fehlerworte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import {
  abgebrochen,
  auftragNeu,
  fertig,
  gescheitert,
  mitAnalyse,
  mitErgebnis,
  mitSchritt,
  mitShort,
  mitTeilschritt,
  quelleGeaendert,
  quelleWeg,
} from '../../lib/shorts/auftrag.ts';
import type { ShortBauplan } from '../../lib/shorts/bauplan.ts';
import type { Laufeinstellung, Laufquelle, ShortsAuftrag } from '../../lib/shorts/typen.ts';
import { wortschatzMischen } from '../../lib/wortschatz/eintraege.ts';
import { zeilenKorrigieren } from '../../lib/wortschatz/korrektur.ts';
import { zeitachseMit } from '../../lib/zeitachse/sequenzen.ts';
import { erkenneSprache } from '../../modelle/sprache.ts';
import { type Lauf, laufBeginnen } from '../lauf/lauf.ts';
import { einstellungenLesen } from '../programm/einstellungsstand.ts';
import { editorStore } from '../store/store.ts';
import { abschnitteWaehlen, hoechstensLang } from './abschnittwahl.ts';
import { auftragFuehren, auftragStore, shortslaufplatz } from './auftrag.ts';
import { type ShortsEntwurf, setShortsEntwurf, shortsStore } from './entwurf.ts';
import { gewohnheitMerken } from './gewohnheit.ts';
import { type Hoerort, hoeren, hoerortVon, mitBegleitung } from './hoeren.ts';
import { laufQuelle, type Studioquelle, studioquelle, studiozonen } from './quelle.ts';
import { shortPlanen, shortUntertiteln, textWarnungen } from './shortbauen.ts';
import type { Abschnitt } from './stellenwahl.ts';

/** "Shorts erstellen": makes upright shorts of a long recording, each a timeline of its own. */

/** Seconds below which an excerpt is none. */
const KUERZESTER = 0.5;
const NICHT_MEHR_DA = 'Der Short wurde inzwischen gelöscht oder rückgängig gemacht.';
const NICHTS_GEHOERT =
  'Die Spracherkennung hat für diese Stelle nichts zurückgegeben — überwiegend kein Sprechen erkannt.';
const STUMM = 'Der Clip ist stummgeschaltet: Die Shorts haben keinen Ton.';
const LIEGT_DARUEBER =
  'Im Film liegt etwas über dieser Aufnahme, ein Aufkleber oder eine bearbeitete Kopie, das in den Shorts fehlt. Sieh nach, ob dort etwas zu sehen ist, das verdeckt war.';
const HOERT = { art: 'untertitelLaeuft' } as const;

/** What a run is to make, from the studio's settings as they are now. */
export function laufeinstellung(entwurf: ShortsEntwurf, { groesse }: Studioquelle): Laufeinstellung {
  const { layout, abstand, fuellen, rahmenArt, kacheln, maxDauer, hlUntertitel, hlGuete, hlInhalt } = entwurf;
  // A width or height of 0 counts as not set and takes the default.
  const ziel = { b: entwurf.ziel.b || 1080, h: entwurf.ziel.h || 1920 };
  // The number of shorts ends up between 1 and 10: 0 becomes 3, 25 becomes 10, -2 becomes 1. The
  // tiles go into a new list, so the job does not share it with the draft. A quality of keine is
  // what later skips the subtitles, and language model and picture check can be on only together
  // with the content search.
  return {
    layout,
    ziel,
    maxDauer,
    abstand,
    fuellen,
    rahmenArt,
    kacheln: kacheln && [...kacheln],
    zonen: studiozonen(entwurf, { groesse, rahmen: ziel }),
    anzahl: Math.min(10, Math.max(1, entwurf.anzahl || 3)),
    untertitel: hlUntertitel,
    untertitelGuete: hlUntertitel ? hlGuete : 'keine',
    inhalt: hlInhalt,
    auftrag: entwurf.hlAuftrag.trim(),
    sprachmodell: hlInhalt && entwurf.hlSprachmodell,
    bildinhalt: hlInhalt && entwurf.hlBild,
    sprache: entwurf.hlSprache || 'de',
  };
}

/**
 * Notes what the source is at the start. Later checks compare against the fingerprint and path
 * kept here, so they have to be taken before any long step.
 */
function quelleFesthalten({ clip, ganze, medium }: Studioquelle): Laufquelle {
  const { project, revision } = editorStore.getState();
  return {
    seqId: laufQuelle({ medium })?.quelleSeqId ?? '',
    name: medium.name,
    clipId: clip.id,
    assetId: medium.id,
    pfad: medium.path,
    von: ganze.in,
    bis: ganze.out,
    abdruck: clipSignatur(project, clip.id) ?? '',
    revision,
  };
}

/** Ends the run when its source is gone or another one by now. */
function quellePruefen(auftrag: ShortsAuftrag): void {
  const { project } = editorStore.getState();
  const { clipId, assetId } = auftrag.quelle!;
  const abdruck = clipSignatur(project, clipId);
  const pfad = project.assets[assetId]?.path ?? '';
  // A clip that no longer exists gives null; otherwise fingerprint and path of now are compared
  // with those noted. An empty answer means unchanged.
  const grund = quelleGeaendert(auftrag, abdruck === null ? null : { abdruck, pfad });
  if (!grund) return;
  // The reason goes into the job and the draft before the throw, which then leaves the remaining
  // steps undone.
  auftragFuehren(auftrag.id, (alter) => quelleWeg(alter, grund));
  setShortsEntwurf({ hinweis: grund });
  throw new Error(grund);
}

async function dateiPruefen({ medium, ganze }: Studioquelle): Promise<void> {
  if (!medium.path)
    throw new Error(
      'Die Datei zu diesem Clip liegt nicht mehr an ihrem Platz. Leg sie zurück oder füge sie neu ein.',
    );
  // Only a clear no from the bridge counts: without a bridge, or when asking fails, the file is
  // taken to be there.
  if (!((await velmo?.gibtEs(medium.path).catch(() => true)) ?? true))
    throw new Error(
      `Die Datei „${medium.name || medium.path}" liegt nicht mehr an ihrem Platz – ohne sie lässt sich kein Short bauen. Leg sie zurück oder füge sie neu ein.`,
    );
  if (ganze.out - ganze.in < 1) throw new Error('Der Quellbereich ist kürzer als eine Sekunde.');
}

const LAUF = 'Der Shorts-Lauf';

/** A short that stands, until it has its subtitles. */
interface Gebaut {
  seqId: string;
  plan: ShortBauplan;
  abschnitt: Abschnitt;
  /** It is one undo step with its subtitles. */
  eigener: Lauf;
}

/** Whoever cuts elsewhere, or works on another short meanwhile, keeps his timeline open. */
function imStudioOeffnen(seqId: string, quelleSeqId: string): void {
  const { view, bereich, project, sequenzOeffnen } = editorStore.getState();
  const wartet = !quelleSeqId || project.aktiveSequenz === quelleSeqId;
  if (view === 'editor' && bereich === 'shorts' && wartet) sequenzOeffnen(seqId);
}

/** What every step of the studio's run works with. */
interface Studiolauf {
  /**
   * As it was at the start; the current state stands in the store under the same id.
   */
  auftrag: ShortsAuftrag;
  quelle: Studioquelle;
  fest: Laufquelle;
  /** What is heard beside the recording, and where one listens to it. */
  toene: readonly Clip[];
  ort: Hoerort;
  signal: AbortSignal;
  /** Takes the run further, and tells it. */
  fuehren: (schritt: (alter: ShortsAuftrag) => ShortsAuftrag) => void;
}

/**
 * Starts a run and waits until it is over. Without a source it only sets a status text, and no job
 * is created.
 */
export async function shortsLaufStarten(): Promise<void> {
  const gewaehlte = studioquelle();
  if (!gewaehlte) {
    editorStore.getState().setStatus('Zieh zuerst ein Video auf die Zeitachse.');
    return;
  }
  const begleitet = mitBegleitung(gewaehlte);
  const { quelle, toene } = begleitet;
  const ort = hoerortVon(quelle, begleitet);
  const fest = quelleFesthalten(quelle);
  const auftrag = auftragNeu(
    (auftragStore.getState().auftrag?.nummer ?? 0) + 1,
    { quelleSeqId: fest.seqId, quelleName: fest.name, clipId: fest.clipId, fest },
    laufeinstellung(shortsStore.getState(), quelle),
  );
  const lauf = laufBeginnen<null>({
    was: LAUF,
    jedeZeitachse: true,
    bereich: 'shorts',
    platz: shortslaufplatz,
  });
  // Through the listener the job shows a cancel at once, and not just when the running step next
  // looks at the signal.
  lauf.signal.addEventListener('abort', () => auftragFuehren(auftrag.id, abgebrochen), { once: true });
  auftragStore.setState({ auftrag });
  gewohnheitMerken(shortsStore.getState());
  setShortsEntwurf({ fehler: null, hinweis: null });

  await lauf.tun(async ({ signal, melden }) => {
    const fuehren: Studiolauf['fuehren'] = (schritt) => {
      auftragFuehren(auftrag.id, schritt);
      const { text = '', anteil = 0 } = auftragStore.getState().auftrag ?? {};
      melden({ text, prozent: 100 * anteil });
    };
    try {
      await machen({ auftrag, quelle, fest, toene, ort, signal, fuehren });
      return null;
    } catch (fehler) {
      // After a cancel this throws the reason of the abort, so the job stays cancelled and is not
      // marked as failed.
      signal.throwIfAborted();
      fuehren((alter) => gescheitert(alter, fehlerworte(fehler)));
      throw fehler;
    }
  });
}

async function machen(lauf: Studiolauf): Promise<void> {
  const { auftrag, quelle, toene, ort, signal, fuehren } = lauf;
  const { einstellung } = auftrag;
  if (deckelUeber(editorStore.getState().project, quelle.ganze).length)
    fuehren((alter) => mitAnalyse(alter, { hinweise: [LIEGT_DARUEBER] }));
  await dateiPruefen(quelle);
  if (quelle.ganze.muted && !toene.length) fuehren((alter) => mitAnalyse(alter, { hinweise: [STUMM] }));
  signal.throwIfAborted();
  const gewaehlt = await abschnitteWaehlen(quelle, ort, einstellung, {
    signal,
    schritt: (name, text) => fuehren((alter) => mitSchritt(alter, name, { text })),
    teil: (text, anteil) => fuehren((alter) => mitTeilschritt(alter, text, anteil)),
    analyse: (neu) => fuehren((alter) => mitAnalyse(alter, neu)),
  });
  signal.throwIfAborted();
  // The choice may have taken long, and its times may no longer fit a source that was recut in the
  // meantime.
  quellePruefen(auftrag);
  // Shortening comes before the filter, so an excerpt cut down to half a second or less drops out
  // too. With a source at tempo 0.5 and 15 seconds allowed, 10 to 46 becomes 10 to 17.5.
  const abschnitte = gewaehlt
    .map((einer) => hoechstensLang(einer, quelle, einstellung.maxDauer))
    .filter(({ von, bis }) => bis - von > KUERZESTER);
  if (!abschnitte.length) throw new Error('Es blieb kein Abschnitt übrig, aus dem ein Short werden könnte.');

  const gebaute: Gebaut[] = [];
  // One at a time, because a free name is looked up among the stored ones: built side by side in a
  // project with Short 1 to Short 3, they could all become Short 4.
  for (const [i, abschnitt] of abschnitte.entries())
    gebaute.push(await bauen(lauf, abschnitt, i, abschnitte.length));
  if (einstellung.untertitelGuete !== 'keine') {
    // The hearings form a chain, but the loop is through before the first begins, so each short
    // has its guard against an early export from the start. The third waits for the first two; if
    // a link throws, those after it are skipped and the run fails at the await.
    let bisher = Promise.resolve();
    for (const [i, gebauter] of gebaute.entries()) {
      bisher = bisher.then(() => untertiteln(lauf, gebauter, i, gebaute.length));
      filmeWarten(gebauter, bisher);
    }
    await bisher;
  }

  fuehren(fertig);
  setShortsEntwurf({ ansicht: 'ergebnis' });
  const { auftrag: fertiger } = auftragStore.getState();
  const form = gebaute.length === 1 ? 'eigene Zeitachse' : 'eigene Zeitachsen';
  editorStore
    .getState()
    .setStatus(`${fertiger?.text} Als ${form}. Die Quelle „${lauf.fest.name}" ist unverändert.`);
}

/** Who exports a short before its subtitles are there is asked. */
function filmeWarten({ seqId }: Gebaut, untertitel: Promise<void>): void {
  const clips = zeitachseMit(editorStore.getState().project, seqId)?.clips ?? [];
  const wunsch = { was: LAUF, clipIds: clips.map(({ id }) => id), jedeZeitachse: true };
  // How it went, the run of the studio tells.
  const ende = () => untertitel.catch(() => {});
  void laufBeginnen({ ...wunsch, imFilm: true, still: true }).tun(ende);
}

async function bauen(lauf: Studiolauf, abschnitt: Abschnitt, i: number, n: number): Promise<Gebaut> {
  const { auftrag, quelle, fest, toene, signal, fuehren } = lauf;
  const { einstellung } = auftrag;
  const nummer = i + 1;
  quellePruefen(auftrag);
  const gebaut = { i, n, text: `Short ${nummer} von ${n} wird gebaut…` };
  fuehren((alter) => mitSchritt(alter, 'bauen', gebaut));
  const herkunft = { quelleSeqId: fest.seqId || undefined, quelleName: fest.name };
  const geplant = await shortPlanen(
    { quelle, fest, toene, einstellung, abschnitt, nummer, herkunft },
    signal,
  );
  // The measuring for a switching short is not given the signal, so a cancel may only show here,
  // before anything is stored.
  signal.throwIfAborted();
  if (!geplant) throw new Error(`Für Abschnitt ${nummer} ließ sich kein Ausschnitt in der Quelle finden.`);
  const gespeichert = { i, n, text: `Short ${nummer} von ${n} wird gespeichert…` };
  fuehren((alter) => mitSchritt(alter, 'speichern', gespeichert));
  // Kept beyond this function, since the subtitles are later written through the same run and so
  // share its undo step.
  const eigener = laufBeginnen({ was: `Short ${nummer}`, jedeZeitachse: true });
  const angelegt = eigener.schreiben(() => editorStore.getState().shortAnlegen(geplant.wunsch));
  if (!angelegt.ok) throw new Error(angelegt.fehler);
  const seqId = angelegt.wert;
  if (i === 0) imStudioOeffnen(seqId, fest.seqId);
  const saetze = [abschnitt.warum, ...geplant.plan.widersprueche.map(({ text }) => text)];
  const warum = saetze.filter(Boolean).join(' ');
  const { von, bis } = abschnitt;
  fuehren((alter) => mitErgebnis(alter, seqId, { nummer, von, bis, warum }));
  return { seqId, plan: geplant.plan, abschnitt, eigener };
}

async function untertiteln(lauf: Studiolauf, gebaut: Gebaut, i: number, n: number): Promise<void> {
  const { auftrag, ort, signal, fuehren } = lauf;
  const { seqId, plan, abschnitt, eigener } = gebaut;
  const text = `Untertitel für Short ${i + 1} von ${n}…`;
  fuehren((alter) => mitShort(mitSchritt(alter, 'untertitel', { i, n, text }), seqId, HOERT));
  // Stands outside the try, so a changed source ends the whole run, while a failed hearing below
  // costs only this short its subtitles.
  quellePruefen(auftrag);
  const ohne = (grund: string) =>
    fuehren((alter) => mitShort(alter, seqId, { art: 'ohneUntertitel', grund }));
  const { untertitelGuete, sprache } = auftrag.einstellung;
  const wahl = { guete: untertitelGuete === 'genau' ? 'genau' : 'schnell', sprache } as const;
  try {
    const namen = wortschatzMischen((await einstellungenLesen())?.wortschatz ?? []);
    // The ends are seconds of the recording; where a recorder is listened to instead, the
    // recognition gets shifted ones, such as 57 for 50 when it began 7 seconds earlier.
    const gehoert = await hoeren(ort, abschnitt.von, abschnitt.bis, (...stelle) =>
      erkenneSprache(...stelle, wahl, { signal }),
    );
    const zeilen = zeilenKorrigieren(gehoert, namen);
    if (!zeilen.length) {
      ohne(NICHTS_GEHOERT);
      return;
    }
    const eingesetzt = eigener.schreiben(() => shortUntertiteln(seqId, zeilen, plan));
    // Three outcomes: the write was refused or the timeline is gone, for instance by undo; it went
    // through with no lines; or it gives the number of lines, which goes into the short's result.
    if (!eingesetzt.ok || !zeitachseMit(editorStore.getState().project, seqId)) ohne(NICHT_MEHR_DA);
    else if (!eingesetzt.wert) ohne('Die Untertitel ließen sich nicht einsetzen.');
    else {
      const textWarnung = textWarnungen(seqId);
      const fertige = { art: 'vollstaendig', zeilen: eingesetzt.wert, textWarnung } as const;
      fuehren((alter) => mitShort(alter, seqId, fertige));
    }
  } catch (fehler) {
    // A cancel must get out of here, or the next hearing would begin; other failures are noted on
    // the short and the chain goes on.
    signal.throwIfAborted();
    ohne(`Die Spracherkennung ist fehlgeschlagen: ${grundworte(fehler)}.`);
  }
}
