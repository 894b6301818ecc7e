import { velmo } from '../../bruecke/zugang.ts';
import { aeBegleit, aeName } from '../../lib/aftereffects/begleit.ts';
import { aeNutzlast } from '../../lib/aftereffects/nutzlast.ts';
import { aePruefung } from '../../lib/aftereffects/pruefung.ts';
import type { AeBegleitdaten, AeErgebnis } from '../../lib/aftereffects/typen.ts';
import { aeHinweis } from '../../lib/aftereffects/worte.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { imOrdner } from '../../lib/export/wahl.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import type { Filmstand } from '../export/filmstand.ts';
import { exportStarten } from '../export/starten.ts';
import type { Lauf, Laufschritt } from '../lauf/lauf.ts';
import { einlesen } from '../medien/einlesen.ts';
import { offenerOrdner } from '../medien/offenerordner.ts';
import { editorStore } from '../store/store.ts';

/** A clip that lies ready for After Effects. */
export interface AeUebergabe {
  name: string;
  ordner: string;
  skript: string;
  begleit: AeBegleitdaten;
}

/** The film that was handed over, also when another program held the earlier one and it had to go beside it. */
const QUELLE = /_quelle( \(\d+\))?\.mov$/i;

/** Writes a clip as a film into a folder of its own, with the script that opens it in After Effects. */
export async function clipAblegen(
  { projekt, clip, mitAlpha, mitTon }: { projekt: Filmstand; clip: Clip; mitAlpha: boolean; mitTon: boolean },
  { signal, melden }: Arbeit<Laufschritt>,
): Promise<AeUebergabe> {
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

  melden({ text: 'Übergabeordner wird angelegt …', prozent: null });
  const { ordner } = await vorbereiten('', 'Der Übergabeordner ließ sich nicht anlegen.');

  const text = 'Der Clip wird als ProRes abgelegt – das dauert so lange wie ein Export …';
  melden({ text, prozent: 0 });
  const ziel = imOrdner(ordner, `${name}_quelle.mov`);
  const { path } = await exportStarten(aeNutzlast(projekt, clip, ziel, mitAlpha, mitTon), {
    signal,
    melden: ({ phase, prozent }) => melden({ text, prozent: phase ? prozent : null }),
  });

  const { skript } = await vorbereiten(path, 'Das Übergabeskript ließ sich nicht schreiben.');
  return { name, ordner, skript, begleit };
}

/** Opens a hand-over in After Effects. */
export async function inAfterEffectsOeffnen(app: string, { skript }: AeUebergabe): Promise<void> {
  const antwort = await velmo!.aeStarten(app, skript);
  if (!antwort.ok) throw new Error(antwort.fehler || 'After Effects ließ sich nicht starten.');
}

/** The hand-over of a clip that was made before, also on another day; null without one. */
export async function fruehereUebergabe(projekt: Projekt, clip: Clip): Promise<AeUebergabe | null> {
  const name = aeName(projekt, clip);
  const fruehere = await velmo?.aeFruehere(name).catch(() => null);
  if (!fruehere) return null;
  const { dateien } = await velmo!.aeErgebnisse(fruehere.ordner);
  // A hand-over that was broken off has left no film.
  if (!dateien.some((datei) => QUELLE.test(datei.name))) return null;
  const { damals, ...orte } = fruehere;
  return { name, ...orte, begleit: { ...aeBegleit(projekt, clip, damals.mitAlpha), ...damals } };
}

/** What After Effects has rendered into the folder of a hand-over, the newest first. */
export async function ergebnisseSuchen({ ordner }: AeUebergabe): Promise<AeErgebnis[]> {
  const antwort = await velmo!.aeErgebnisse(ordner);
  if (!antwort.ok) throw new Error(antwort.fehler || 'Der Ordner ließ sich nicht lesen.');
  return antwort.dateien.filter(({ name }) => !QUELLE.test(name));
}

/**
 * Lays a result where the clip is: import and clip are one undo step. First `pruefen` hears what about the file isn't as it
 * was handed over.
 */
export async function ergebnisEinsetzen(
  { begleit }: AeUebergabe,
  { pfad, name }: AeErgebnis,
  pruefen: (hinweise: string[]) => void,
  { melden }: Arbeit<Laufschritt>,
  lauf: Lauf,
): Promise<void> {
  const ordner = offenerOrdner(editorStore.getState());
  melden({ text: 'Das Ergebnis wird geprüft …', prozent: null });
  pruefen(aePruefung(begleit, await velmo!.probe(pfad)).hinweise);

  melden({ text: 'Das Ergebnis wird in die Zeitachse gelegt …', prozent: null });
  const dateien = [{ pfad, ordner: () => ordner }];
  const [id] = lauf.gilt() ? await einlesen({ dateien }, lauf) : [''];
  if (id === undefined) throw new Error('Die Datei ließ sich nicht importieren.');
  lauf.schreiben(() => {
    const { project, aeErgebnisEinsetzen, select, setStatus } = editorStore.getState();
    const start = clipMitId(project.clips, begleit.clipId)?.start ?? begleit.start;
    const clip = aeErgebnisEinsetzen({ ...begleit, start }, id);
    if (!clip) throw new Error('Das Ergebnis ließ sich nicht einsetzen.');
    select([clip]);
    setStatus(`Aus After Effects zurückgeholt: ${name}`);
  });
}
