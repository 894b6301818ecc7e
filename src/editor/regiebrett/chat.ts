/*
 * Keeps the conversation with the assistant and carries its sentences out on an ad. A sentence is
 * first stored as a learning example, then read as a command, then applied to the ad as it stands
 * by that time; the answer becomes a chat line whose stage and ids decide what can be done with
 * it. State lives in a store outside the components, so a sentence goes on being worked on when
 * the board is closed. Changes of the board's folge and sekunde reset the conversation and the
 * memory of fulfilled wishes.
 */
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { prozentText } from '../../lib/anzeige/werte.ts';
import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import type { Lerngeltung } from '../../lib/projekt/lernen.ts';
import { zeitachseDerAd } from '../../lib/regie/adzeitachse.ts';
import { befehlAnwenden } from '../../lib/regie/befehlanwenden.ts';
import { befehlLesen, befehlVerstehen, bleibtSo, type VelmiBefehl } from '../../lib/regie/befehle.ts';
import { lernEreignisNeu, paarAusEreignis } from '../../lib/regie/lernbeispiele.ts';
import { neuerZaehler } from '../../lib/regie/modellzugang.ts';
import { rankerVon } from '../../lib/regie/rangmodell.ts';
import { wunschortFinden } from '../../lib/regie/wunschorte.ts';
import { kiAuftragStellen, kiStandLesen } from '../ki/kizugang.ts';
import { editorStore } from '../store/store.ts';
import { brettStore } from './stand.ts';

/** What is said to the assistant and what becomes of it. The board may be left meanwhile. */

export const GELTUNGEN: readonly { wert: Lerngeltung; text: string }[] = [
  { wert: 'variante', text: 'nur diese Variante' },
  { wert: 'projekt', text: 'dieses Projekt' },
  { wert: 'marke', text: 'diese Marke' },
];

/**
 * planId and ereignisId are handles for the buttons under a line: the first for stepping an ad
 * back or forth, the second for forgetting the example. A line without them is plain text.
 */
export interface Chatzeile {
  von: 'nutzer' | 'velmi';
  text: string;
  stufe?: 'ausgefuehrt' | 'gespeichert' | 'zurueck';
  planId?: string;
  ereignisId?: string;
  /** The ad that can be changed in the cut as it was wished. */
  imSchnitt?: string | undefined;
}

interface Chatstand {
  zeilen: readonly Chatzeile[];
  /** What is being typed. */
  text: string;
  geltung: Lerngeltung;
  /** A sentence is being read. */
  liest: boolean;
  zu: boolean;
}

/**
 * Leaves out geltung and zu on purpose: setState merges, so a reset with this keeps the chosen
 * scope and whether the panel is collapsed.
 */
const LEER = { zeilen: [], text: '', liest: false };
const chatStore = createStore<Chatstand>()(() => ({ ...LEER, geltung: 'variante', zu: false }));
export const setChat = (felder: Partial<Chatstand>): void => chatStore.setState(felder);
export const useChat = <T>(ausschnitt: (stand: Chatstand) => T): T => useStore(chatStore, ausschnitt);

const sagen = (...neue: Chatzeile[]) =>
  chatStore.setState(({ zeilen }) => ({ zeilen: [...zeilen, ...neue] }));

/** The wishes that made an ad what it is: the same one twice at one place counts once, until the preview has gone on. */
let erfuellt = new WeakMap<AdsPlan, readonly string[]>();
// A new sekunde forgets all fulfilled wishes, so the same one may be carried out again. A new
// folge empties the conversation, including liest.
brettStore.subscribe(({ sekunde, folge }, alt) => {
  if (sekunde !== alt.sekunde) erfuellt = new WeakMap();
  if (folge !== alt.folge) setChat(LEER);
});

const SCHON_DA =
  'Diese Änderung steht schon so da — ich mache sie nicht noch einmal. Wenn sie weiter gehen soll, sag es noch einmal nach der Vorschau.';

const SCHNITT_BLEIBT =
  'Was du im Schnitt daran geändert hast, bleibt dort auf seiner Zeitachse; von hier exportierst du jetzt die neue Fassung.';

/**
 * If the state of the model can't be read or the request fails, the sentence is read by
 * befehlLesen without a model, so a failing model doesn't stop the chat.
 */
async function verstehen(text: string): Promise<VelmiBefehl> {
  try {
    const zugang = { stand: await kiStandLesen(), anfragen: kiAuftragStellen };
    return (await befehlVerstehen(text, zugang, neuerZaehler())).befehl;
  } catch {
    return befehlLesen(text);
  }
}

/** The ad that is talked about, and its number on the board. */
export interface Bezug {
  eintrag: AdsPlan;
  nummer: number;
}

/** Says what was typed to the assistant. */
export async function senden(bezug: Bezug): Promise<void> {
  const { text: getippt, liest, geltung } = chatStore.getState();
  const text = getippt.trim();
  // Blank text is dropped, and so is a second sentence while one is being read. As liest is set
  // below before the first await, two quick presses of Enter can't both get through.
  if (!text || liest) return;
  const { folge } = brettStore.getState();
  // Tells whether the conversation is still the one in which the sentence was typed.
  const gilt = () => brettStore.getState().folge === folge;
  setChat({ text: '', liest: true });
  sagen({ von: 'nutzer', text });
  try {
    const antwort = await satzAusfuehren(text, geltung, bezug);
    // If folge has moved on, the answer isn't put into the new conversation, though the ad may
    // have been changed by then.
    if (gilt()) sagen(antwort);
  } finally {
    // After a change of folge the reset has cleared liest already, and a newer sentence may have
    // set it again; clearing it here would let a third one in beside that.
    if (gilt()) setChat({ liest: false });
  }
}

const adMitId = (id: string): AdsPlan | undefined =>
  editorStore.getState().project.regieAds?.plaene.find(({ plan }) => plan.id === id);

/** Carries a sentence out on an ad, or keeps it as an example; gives the answer. */
async function satzAusfuehren(
  text: string,
  geltung: Lerngeltung,
  { eintrag, nummer }: Bezug,
): Promise<Chatzeile> {
  // Taken before the first await: the wish is about the moment at which the preview stood when it
  // was sent.
  const { sekunde: beiSekunde } = brettStore.getState();
  const { projektMarke, project, velmiLernenAufnehmen, velmiModell, adsPlanErsetzen } =
    editorStore.getState();
  const { id: variantenId, abdruck } = eintrag.plan;
  const ereignis = lernEreignisNeu({
    projektId: project.name || 'ohne-projekt',
    variantenId,
    planVersion: abdruck,
    kommentar: text,
    geltung,
    herkunft: 'nutzer',
  });
  // Stored before the sentence is understood, so it is kept as an example even if it can't be
  // carried out.
  velmiLernenAufnehmen(ereignis);
  const befehl = await verstehen(text);

  // The model's answer may take long: another project, or another cut of the ad, may be there by then.
  const aktueller = adMitId(variantenId);
  if (editorStore.getState().projektMarke !== projektMarke || !aktueller)
    return { von: 'velmi', text: 'Diese Variante gibt es nicht mehr.', stufe: 'gespeichert' };
  // Two decimals make near moments the same place: 4.251 and 4.254 both become 4.25.
  const wunsch = [befehl.art, befehl.nummer, beiSekunde.toFixed(2)].join('|');
  // The wishes hang on the object of the ad, so an entry put in its place elsewhere starts with
  // none.
  const bisher = erfuellt.get(aktueller) ?? [];
  // A scene that was swapped or taken out is another one by then.
  if (befehl.art.startsWith('schnitt-') && bisher.includes(wunsch))
    return { von: 'velmi', text: SCHON_DA, stufe: 'gespeichert' };
  // Works on the ad as it is now and not on the one passed in, which may be out of date after the
  // wait.
  const ergebnis = befehlAnwenden(befehl, aktueller.schnittplan, aktueller.eingabe, {
    beiSekunde,
    ranker: rankerVon(velmiModell(), project.name || 'projekt'),
  });
  if (!ergebnis.getan) {
    // The scope starts as one of GELTUNGEN and is chosen from that list, so the search finds an
    // entry.
    const gilt = GELTUNGEN.find(({ wert }) => wert === geltung)!.text;
    const bleibt = befehl.art === 'unklar' && bleibtSo(text);
    const ort = befehl.art === 'unklar' && !bleibt ? wunschortFinden(text) : null;
    // Three answers in order: a sentence that wants things left alone is just noted, an unclear
    // one may be pointed to the place where it can be done, and otherwise the reason from
    // befehlAnwenden is given. Only the second can bring the button into the cut.
    const satz = bleibt ? 'Dann bleibt es, wie es ist. Notiert.' : (ort?.satz ?? ergebnis.satz);
    const antwort = `${satz} (Variante ${nummer}, Geltung: ${gilt})`;
    const imSchnitt = ort?.imSchnitt ? variantenId : undefined;
    return { von: 'velmi', text: antwort, stufe: 'gespeichert', ereignisId: ereignis.id, imSchnitt };
  }
  const { paar: wahl } = ergebnis;
  // Only commands that preferred one scene to another bring a choice; without it the plan is
  // replaced and no pair is learned.
  const paar =
    wahl &&
    paarAusEreignis(
      ereignis,
      'broll',
      variantenId,
      { id: wahl.bevorzugtId, merkmale: wahl.bevorzugtMerkmale },
      { id: wahl.abgelehntId, merkmale: wahl.abgelehntMerkmale },
    );
  adsPlanErsetzen(variantenId, ergebnis.schnittplan, ergebnis.eingabe, paar);
  // Looked up again after replacing, because the map goes by object: under the old entry the wish
  // wouldn't be found when it comes a second time.
  erfuellt.set(adMitId(variantenId)!, [...bisher, wunsch]);
  const imSchnitt = zeitachseDerAd(editorStore.getState().project, aktueller);
  return {
    von: 'velmi',
    text: imSchnitt ? `${ergebnis.satz} ${SCHNITT_BLEIBT}` : ergebnis.satz,
    stufe: 'ausgefuehrt',
    planId: variantenId,
    ereignisId: ereignis.id,
  };
}

/** Takes the last change of an ad back, or makes it again. */
export function schrittGehen(planId: string, zurueck: boolean): void {
  // Without a step in that direction the answer carries no ad id, so the line offers neither undo
  // nor redo.
  if (!editorStore.getState().adsPlanSchritt(planId, zurueck ? -1 : 1)) {
    const wozu = zurueck ? 'Zurücknehmen' : 'Wiederherstellen';
    sagen({ von: 'velmi', text: `Da ist nichts mehr zum ${wozu}.`, stufe: 'gespeichert' });
    return;
  }
  // The stage decides the next button: "zurueck" offers to restore, "ausgefuehrt" offers to undo
  // again.
  sagen(
    zurueck
      ? {
          von: 'velmi',
          stufe: 'zurueck',
          planId,
          text: 'Zurückgenommen. Die Variante steht wieder so da wie vorher.',
        }
      : {
          von: 'velmi',
          stufe: 'ausgefuehrt',
          planId,
          text: 'Wiederhergestellt. Die Änderung steht wieder.',
        },
  );
}

export function beispielVergessen(ereignisId: string): void {
  sagen({
    von: 'velmi',
    text: editorStore.getState().velmiBeispielVergessen(ereignisId)
      ? 'Vergessen. Das Beispiel und das daraus gelernte Paar sind weg, und die trainierte Fassung wurde mit entfernt — sie beruhte darauf.'
      : 'Dieses Beispiel gibt es nicht mehr.',
  });
}

/** Learns from the scenes that the user has chosen. */
export function trainieren(): void {
  const { aktiviert, grund, lernPaare, pruefPaare, vorher, nachher } = editorStore
    .getState()
    .velmiTrainieren();
  // If training didn't lead to an active model, the reason given takes the place of the figures.
  sagen({
    von: 'velmi',
    stufe: aktiviert ? 'ausgefuehrt' : 'gespeichert',
    text: aktiviert
      ? `Trainiert und aktiviert: ${lernPaare} Beispiele gelernt, ${pruefPaare} zurückgehalten. Treffer auf den zurückgehaltenen: ${prozentText(vorher)} → ${prozentText(nachher)}. Ab dem nächsten Lauf ordnet das die Szenenwahl mit.`
      : grund,
  });
}

export function fassungZurueck(): void {
  const { ok, satz } = editorStore.getState().velmiModellZurueck();
  sagen({ von: 'velmi', text: satz, stufe: ok ? 'zurueck' : 'gespeichert' });
}

export function allesVergessen(): void {
  editorStore.getState().velmiZuruecksetzen(true);
  // Without a stage the line shows no mark and no button.
  sagen({ von: 'velmi', text: 'Alles Gelernte ist vergessen. Strg+Z holt es zurück.' });
}
