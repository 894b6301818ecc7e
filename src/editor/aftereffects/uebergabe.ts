import { velmo } from '../../bruecke/zugang.ts';
import { aeBegleit, aeName } from '../../lib/aftereffects/begleit.ts';
import { aeNutzlast } from '../../lib/aftereffects/nutzlast.ts';
import { aePruefung } from '../../lib/aftereffects/pruefung.ts';
import type { AeBegleitdaten, AeErgebnis } from '../../lib/aftereffects/typen.ts';
import { aeHinweis } from '../../lib/aftereffects/worte.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { imOrdner } from '../../lib/export/wahl.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { exportStarten } from '../export/starten.ts';
import { einlesen } from '../medien/einlesen.ts';
import { offenerOrdner } from '../medien/offenerordner.ts';
import { editorStore } from '../store/store.ts';

/** A clip that lies ready for After Effects. */
export interface Uebergabe {
  name: string;
  ordner: string;
  skript: string;
  begleit: AeBegleitdaten;
}

/** What is being done, and how much of it is over; null while nobody can tell. */
export interface Uebergabestand {
  text: string;
  anteil: number | null;
}

/** The film that was handed over, also when another program held the earlier one and it had to go beside it. */
const QUELLE = /_quelle( \(\d+\))?\.mov$/i;

/** Writes a clip as a film into a folder of its own, with the script that opens it in After Effects. */
export async function clipAblegen(
  { projekt, clip, mitAlpha, mitTon }: { projekt: Projekt; clip: Clip; mitAlpha: boolean; mitTon: boolean },
  { signal, melden }: Arbeit<Uebergabestand>,
): Promise<Uebergabe> {
  const name = aeName(projekt, clip);
  const begleit = aeBegleit(projekt, clip, mitAlpha);
  const vorbereiten = async (quelle: string, notfalls: string) => {
    const { breite, hoehe, fps, dauer, startFrame } = begleit;
    const masse = { breite, hoehe, fps, dauer, startFrame };
    const hinweis = aeHinweis(name, mitAlpha);
    const antwort = await velmo!.aeVorbereiten({ name, kompName: name, quelle, ...masse, hinweis, begleit });
    signal.throwIfAborted();
    if (!antwort.ok) throw new Error(antwort.fehler || notfalls);
    return antwort;
  };

  melden({ text: 'Übergabeordner wird angelegt …', anteil: null });
  const { ordner } = await vorbereiten('', 'Der Übergabeordner ließ sich nicht anlegen.');

  const text = 'Der Clip wird als ProRes abgelegt – das dauert so lange wie ein Export …';
  melden({ text, anteil: 0 });
  const ziel = imOrdner(ordner, `${name}_quelle.mov`);
  const { path } = await exportStarten(aeNutzlast(projekt, clip, ziel, mitAlpha, mitTon), {
    signal,
    melden: (stand) => melden({ text, anteil: 'percent' in stand ? stand.percent / 100 : null }),
  });

  const { skript } = await vorbereiten(path, 'Das Übergabeskript ließ sich nicht schreiben.');
  return { name, ordner, skript, begleit };
}

/** Opens a hand-over in After Effects. */
export async function inAfterEffectsOeffnen(app: string, { skript }: Uebergabe): Promise<void> {
  const antwort = await velmo!.aeStarten(app, skript);
  if (!antwort.ok) throw new Error(antwort.fehler || 'After Effects ließ sich nicht starten.');
}

/** What After Effects has rendered into the folder of a hand-over, the newest first. */
export async function ergebnisseSuchen({ ordner }: Uebergabe): Promise<AeErgebnis[]> {
  const antwort = await velmo!.aeErgebnisse(ordner);
  if (!antwort.ok) throw new Error(antwort.fehler || 'Der Ordner ließ sich nicht lesen.');
  return antwort.dateien.filter(({ name }) => !QUELLE.test(name));
}

/**
 * Lays a result where the clip came from: import and clip are one undo step. First `pruefen` hears what about the file
 * isn't as it was handed over.
 */
export async function ergebnisEinsetzen(
  { begleit }: Uebergabe,
  { pfad, name }: AeErgebnis,
  { pruefen, melden }: { pruefen: (hinweise: string[]) => void; melden: (text: string) => void },
): Promise<void> {
  const stand = editorStore.getState();
  const lauf = stand.befehlBeginnen();
  const ordner = offenerOrdner(stand);
  melden('Das Ergebnis wird geprüft …');
  pruefen(aePruefung(begleit, await velmo!.probe(pfad)).hinweise);

  melden('Das Ergebnis wird in die Zeitachse gelegt …');
  let clip: string | null = null;
  const ids = await einlesen({
    dateien: [{ pfad, ordner: () => ordner }],
    lauf,
    danach: ({ ids: [id] }) => {
      const { aeErgebnisEinsetzen, select, setStatus } = editorStore.getState();
      clip = id ? aeErgebnisEinsetzen(begleit, id) : null;
      if (!clip) return;
      select([clip]);
      setStatus(`Aus After Effects zurückgeholt: ${name}`);
    },
  });
  if (!ids.length) throw new Error('Die Datei ließ sich nicht importieren.');
  if (!clip) throw new Error('Das Ergebnis ließ sich nicht einsetzen.');
}
