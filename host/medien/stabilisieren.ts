import { statSync } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { join, parse } from 'node:path';
import type { Arbeit } from '../../src/lib/arbeit.ts';
import { begrenzt } from '../../src/lib/begrenzt.ts';
import { wegraeumen } from '../ablage/reste.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { befund } from './befund.ts';
import { brauchbar, ganzeDatei, laufordner, MINDESTENS, schluessel } from './cache.ts';
import { fragen } from './ffprobe.ts';
import { hdrKette } from './hdr.ts';
import { runMitFortschritt } from './lauf.ts';

/** The measuring filter kills the whole program over an odd size or packed colours, and the encoder refuses them. */
const GERADE = 'crop=trunc(iw/2)*2:trunc(ih/2)*2';
const UNGEPACKT = 'format=yuv420p';

/** Per cent by which the picture may grow to hide its moving edges. */
const GROESSER_HOECHSTENS = 15;

/** Named without its folder: the drive letter of a full path would break the filter text apart. */
const MESSDATEI = 'bewegung.trf';

/** Share of the pictures that must offer something whose movement can be followed. */
const VERFOLGBAR_MINDESTENS = 0.1;

/** What both passes over a video share. */
interface Vorhaben extends Arbeit<number> {
  datei: string;
  /** Seconds; 0 when unknown, and then there is no progress. */
  dauer: number;
  arbeitsordner: string;
  /** Filters in front of both passes, so that they see the same pictures. */
  vorfilter: string[];
}

/** The stabilisation that runs; there is one at a time. */
let laufend: { ziel: string; auftrag: Auftrag<string, number> } | null = null;

/** Runs ffmpeg once over the video; its progress moves from one percentage to the other. */
async function durchgang(
  { datei, dauer, arbeitsordner, vorfilter, signal, melden }: Vorhaben,
  [von, bis]: [number, number],
  filter: string[],
  ausgabe: string[],
  onStderr?: (text: string) => void,
): Promise<string> {
  const { stderr } = await runMitFortschritt(
    [
      ...['-y', '-hide_banner', '-i', datei, '-map', '0:V:0'],
      ...['-vf', [...vorfilter, ...filter].join(','), ...ausgabe],
    ],
    (sekunden) => {
      if (dauer > 0) melden(von + (bis - von) * Math.min(1, sekunden / dauer));
    },
    { cwd: arbeitsordner, signal, onStderr },
  );
  // Newer versions of ffmpeg stop counting before the last picture.
  if (dauer > 0) melden(bis);
  return stderr;
}

/** Writes the camera's movement into the working folder, or says why there is nothing to go by. */
async function messen(vorhaben: Vorhaben, kraft: number): Promise<void> {
  let ohneHalt = 0;
  const stderr = await durchgang(
    vorhaben,
    [0, 45],
    [`vidstabdetect=shakiness=${Math.round(4 + kraft * 6)}:accuracy=15:result=${MESSDATEI}`],
    ['-f', 'null', '-'],
    (text) => {
      ohneHalt += text.split('too low contrast').length - 1;
    },
  );
  const bilder = Number([...stderr.matchAll(/frame= *(\d+)/g)].at(-1)?.[1] ?? 0);
  const verfolgbar = bilder - ohneHalt;
  if (bilder > 0 && verfolgbar < bilder * VERFOLGBAR_MINDESTENS) {
    throw new Error(
      'Das Bild hat zu wenig Kontrast: Es gibt nichts, woran sich die Bewegung messen ließe. Nichts wurde verändert.',
    );
  }
  // A picture takes about 850 bytes. Far fewer in all mean that the end of the file never reached the disk.
  const mindestens =
    vorhaben.dauer > 0 ? 64 * Math.max(1, Math.min(Math.round(vorhaben.dauer * 25), verfolgbar)) : 2048;
  const groesse = statSync(join(vorhaben.arbeitsordner, MESSDATEI), { throwIfNoEntry: false })?.size ?? 0;
  if (groesse < mindestens) {
    throw new Error(
      `Die Bewegungsmessung ist nicht vollständig durchgelaufen (${groesse} von mindestens ${mindestens} Byte). Meist ist die Festplatte voll. Nichts wurde verändert — noch einmal versuchen.`,
    );
  }
}

/** Smooths the movement over so many pictures to each side. */
const glaetten = (bilder: number) =>
  `vidstabtransform=input=${MESSDATEI}:smoothing=${bilder}:optzoom=1:zoomspeed=0.2:interpol=bicubic`;

/**
 * Over how many pictures the movement can be smoothed, and by how many per cent that makes the picture larger. The whole
 * clip pays for its worst moment, and less is hardly less calm.
 */
async function massHalten(vorhaben: Vorhaben, kraft: number): Promise<{ bilder: number; groesser: number }> {
  let bilder = Math.round(6 + kraft * 44);
  for (;;) {
    // The filter tells it before its first picture.
    const stderr = await durchgang(
      vorhaben,
      [45, 45],
      [glaetten(bilder)],
      ['-frames:v', '1', '-f', 'null', '-'],
    );
    const groesser = Number(/Final zoom: ([\d.]+)/.exec(stderr)?.[1] ?? 0);
    if (groesser <= GROESSER_HOECHSTENS || bilder <= 1) return { bilder, groesser };
    const anteil = GROESSER_HOECHSTENS / groesser;
    bilder = Math.max(1, Math.min(bilder - 1, Math.floor(bilder * anteil)));
  }
}

/** What a stabilised file says about itself. */
const VERMERK = /^Velmo: ([\d.]+) % größer$/;

/** Writes the video with its measured movement smoothed. */
async function beruhigen(vorhaben: Vorhaben, kraft: number, ziel: string): Promise<void> {
  const { bilder, groesser } = await massHalten(vorhaben, kraft);
  await durchgang(
    vorhaben,
    [45, 100],
    [glaetten(bilder), 'unsharp=5:5:0.5:3:3:0.2', UNGEPACKT],
    [
      ...['-map', '0:a?', '-c:v', 'libx264', '-preset', 'medium', '-crf', '17'],
      ...['-c:a', 'aac', '-b:a', '192k', '-metadata', `comment=Velmo: ${groesser.toFixed(1)} % größer`, ziel],
    ],
  );
}

/** By how many per cent the picture of a stabilised file has grown. */
export async function vergroesserung(datei: string): Promise<number> {
  const { format } = await fragen(datei, '-show_entries', 'format_tags=comment');
  return Number(VERMERK.exec(format?.tags?.comment ?? '')?.[1] ?? 0);
}

/**
 * Calms a shaky video into a new file in the target folder and gives its path. The strength goes from 0
 * to 1, none counting as 0.5; the same source at the same strength is computed only once.
 */
export async function stabilisieren(
  datei: string,
  staerke: number | undefined,
  zielordner: string,
  onFortschritt: (prozent: number) => void,
  dauer: number,
): Promise<string> {
  const kraft = begrenzt(staerke || 0.5, 0, 1);
  const kennung = (await schluessel(datei, `ruhig${kraft.toFixed(2)}`)).slice(0, 8);
  const ziel = join(zielordner, `${parse(datei).name}_stabil_${kennung}.mp4`);
  // Not left to `ganzeDatei`: it would date the user's video anew, and with it all its previews.
  if (brauchbar(ziel, MINDESTENS.video)) return ziel;
  // One that was stopped still tidies up.
  if (laufend?.auftrag.signal.aborted) await laufend.auftrag.ergebnis().catch(() => {});
  // A window that was loaded anew asks again for what still runs.
  if (laufend?.ziel === ziel) return laufend.auftrag.ergebnis({ melden: onFortschritt });
  if (laufend) {
    throw new Error(
      'Es wird schon ein Video stabilisiert. Bitte warten, bis es fertig ist, oder es anhalten.',
    );
  }
  const auftrag = Auftrag.sofort(async (arbeit: Arbeit<number>) => {
    await mkdir(zielordner, { recursive: true });
    const vorfilter = [GERADE, hdrKette((await befund(datei)).hdr), UNGEPACKT].filter(Boolean);
    const schreiben = async (teil: string) => {
      const arbeitsordner = await laufordner();
      try {
        const vorhaben = { datei, dauer, arbeitsordner, vorfilter, ...arbeit };
        await messen(vorhaben, kraft);
        await beruhigen(vorhaben, kraft, teil);
      } finally {
        await wegraeumen(arbeitsordner);
      }
    };
    return ganzeDatei(ziel, MINDESTENS.video, schreiben, 'Die stabilisierte Datei ist leer geblieben.');
  });
  laufend = { ziel, auftrag };
  try {
    return await auftrag.ergebnis({ melden: onFortschritt });
  } finally {
    laufend = null;
  }
}

/** Ends the stabilisation that runs; it then fails with "abgebrochen". */
export function stabilisierenAbbrechen(): void {
  laufend?.auftrag.abbrechen();
}
