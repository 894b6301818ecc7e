import { readdir } from 'node:fs/promises';
import { basename, relative } from 'node:path';
import type { Arbeit } from '../../src/lib/arbeit.ts';
import { einsortieren } from '../../src/lib/bibliothek/einsortieren.ts';
import type {
  Bibliothekseintrag,
  Bibliotheksindex,
  Durchsichtstand,
  Problemeintrag,
} from '../../src/lib/bibliothek/typen.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { Fristfehler } from '../auftraege/befristet.ts';
import { vermutlichDa } from '../dateien/nachsehen.ts';
import { OhneEngine } from '../medien/ffprobe.ts';
import { ansehen } from '../medien/lesbar.ts';
import { plane } from '../medien/planer.ts';
import { probe } from '../medien/probe.ts';
import { miniatur, miniaturOrdner } from './miniatur.ts';
import { type Fund, mediendateienSammeln, type Sammlung } from './sammeln.ts';

const FEHLERTEXT_HOECHSTENS = 200;
const MELDEN_MS = 100;
/** A long first look keeps what it has found so far, should the program come to a sudden end. */
const SICHERN_MS = 20_000;

/** A file whose mark is the same needs no new look. */
export const marke = ({ pfad, bytes, mtime }: Pick<Fund, 'pfad' | 'bytes' | 'mtime'>): string =>
  `${pfad}|${bytes}|${mtime}`;

/** What a look through the folders has found out so far. */
export interface Ernte extends Sammlung {
  /** Files that were examined, or whose picture was made anew. */
  geprueft: Map<string, Bibliothekseintrag | Problemeintrag>;
}

async function untersuchen(
  fund: Fund,
  signal: AbortSignal,
): Promise<Bibliothekseintrag | Problemeintrag | null> {
  const { pfad, art, wurzel } = fund;
  const ort = { ...fund, name: basename(pfad) };
  try {
    const { gelesen, bild } = await ansehen(pfad, async (lesbar) => ({
      gelesen: await plane('gross', `bibprobe:${pfad}`, () => probe(lesbar), { signal }),
      bild: art !== 'audio' && (await miniatur(pfad, signal, lesbar).catch(() => null)),
    }));
    signal.throwIfAborted();
    return {
      ...ort,
      kategorie: einsortieren(relative(wurzel, pfad), art, gelesen),
      dauer: gelesen.duration,
      breite: gelesen.width,
      hoehe: gelesen.height,
      fps: gelesen.fps,
      hatTon: gelesen.hasAudio,
      hatBild: gelesen.hasVideo,
      alpha: gelesen.hasAlpha,
      thumb: bild || null,
    };
  } catch (fehler) {
    // Neither a missing program nor a drive that was just unplugged makes a file a broken one.
    if (fehler instanceof OhneEngine) throw fehler;
    if (signal.aborted || !(await vermutlichDa(pfad))) return null;
    const worte = fehlertext(fehler).slice(0, FEHLERTEXT_HOECHSTENS);
    return { ...ort, fehler: worte, ...(fehler instanceof Fristfehler && { langsam: true }) };
  }
}

/**
 * Looks through the folders of the library and examines what is new or has changed. `uebernehmen` gets what was found,
 * now and then and at the end. When it is stopped, what was done until then counts. `auchLangsame` tries files again whose
 * drive didn't answer in time.
 */
export async function durchsehen(
  { ordner, dateien }: Bibliotheksindex,
  { signal, melden }: Arbeit<Durchsichtstand>,
  uebernehmen: (ernte: Ernte) => Promise<Bibliotheksindex>,
  auchLangsame: boolean,
) {
  const bekannte = new Map(dateien.map((datei) => [marke(datei), datei]));
  const langsame = new Set(
    dateien.flatMap((datei) => (datei.fehler !== undefined && datei.langsam ? [datei.pfad] : [])),
  );
  const bilder = new Set(await readdir(miniaturOrdner()).catch(() => []));
  const ernte: Ernte = { ...(await mediendateienSammeln(ordner, signal)), geprueft: new Map() };
  const { funde, geprueft } = ernte;
  const zahlen = { neu: 0, uebersprungen: 0, kaputt: 0 };
  let fertig = 0;
  let gemeldet = Number.NEGATIVE_INFINITY;
  let gesichert = performance.now();

  const langsam = ({ pfad }: Fund) => Number(langsame.has(pfad));
  // Each of the slow ones may take a minute again, and nothing else should wait for that.
  for (const fund of [...funde.values()].sort((a, b) => langsam(a) - langsam(b))) {
    if (signal.aborted) break;
    const bekannt = auchLangsame && langsam(fund) ? undefined : bekannte.get(marke(fund));
    if (bekannt) {
      zahlen.uebersprungen += 1;
      const thumb = bekannt.fehler === undefined && bekannt.thumb;
      if (thumb && !bilder.has(basename(thumb)))
        await miniatur(fund.pfad, signal).then(
          (neues) => geprueft.set(fund.pfad, { ...bekannt, thumb: neues }),
          () => {},
        );
    } else {
      const eintrag = await untersuchen(fund, signal);
      if (eintrag) {
        geprueft.set(fund.pfad, eintrag);
        zahlen[eintrag.fehler === undefined ? 'neu' : 'kaputt'] += 1;
      }
    }
    fertig += 1;
    const jetzt = performance.now();
    if (jetzt - gemeldet >= MELDEN_MS || fertig === funde.size) {
      gemeldet = jetzt;
      melden({ fertig, gesamt: funde.size, datei: fund.pfad });
    }
    if (geprueft.size > 0 && jetzt - gesichert >= SICHERN_MS) {
      await uebernehmen(ernte);
      gesichert = performance.now();
    }
  }
  return { ...(await uebernehmen(ernte)), ...zahlen, abgebrochen: signal.aborted };
}
