import { mkdir } from 'node:fs/promises';
import { bildlage } from '../../src/lib/bild/lage.ts';
import { maskenAktiv, maskenAnimiert } from '../../src/lib/bild/masken.ts';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import { ausschnittBei, umschliessend } from '../../src/lib/bild/zuschnitt.ts';
import { vfxBewegt, vfxLoecher } from '../../src/lib/effekte/vfxkette.ts';
import { gesehenerTeil, type Malauftrag } from '../../src/lib/export/malauftrag.ts';
import { eingangsKette, ohneKamera } from '../../src/lib/farbe/eingang.ts';
import { gradeBewegt } from '../../src/lib/farbe/korrektur.ts';
import { SUCHKANTE } from '../../src/lib/freistellen/modellbild.ts';
import { FREISTELLEN_STANDARD } from '../../src/lib/freistellen/standard.ts';
import { quellFarbeAus } from '../../src/lib/medien/quellfarbe.ts';
import type { Clip, Medium } from '../../src/lib/projekt/typen.ts';
import { clipDauer } from '../../src/lib/tempo/dauer.ts';
import { type Befund, befund } from '../medien/befund.ts';
import { ohnePalette } from '../medien/bildkette.ts';
import { gezeigteMasse } from '../medien/masse.ts';
import { bilderLesen, bilderSchreiben } from '../medien/rohbilder.ts';
import { type Auftritt, jeFrame } from './auftritt.ts';
import { gleichesMass, rahmenVon } from './bild.ts';
import { dateibilder, quellfarbe } from './clipquelle.ts';
import type { Filmlauf } from './lauf.ts';
import { malen } from './maler.ts';
import { vervielfachen } from './takt.ts';

/** Colours as a page has them. */
const SEITENFARBE = { ...quellFarbeAus(null), bereich: 'pc', vonHand: true } as const;

/** What nobody has to do any more with a finished picture. */
const ERLEDIGT = [
  'vfx',
  'masken',
  'chroma',
  'kiMaske',
  'grade',
  'gradeKnoten',
  'farbKf',
  'tempoKurve',
  'zuschnitt',
  'zuschnittKf',
] as const;

/** Longest side at which the subject of a clip is looked for; 0 when its background stays. */
const suchkante = ({ kiMaske }: Clip) =>
  kiMaske?.an ? SUCHKANTE[kiMaske.verfahren ?? FREISTELLEN_STANDARD.verfahren] : 0;

/**
 * Sizes of a clip's picture, of what the page has to know of it and of the part that it shows: as large as it ever gets,
 * and never enlarged.
 */
function arbeitsmasse(
  lauf: Filmlauf,
  auftritt: Auftritt,
  quelle: Pixelmass,
): Pick<Malauftrag, 'mass' | 'teil' | 'gezeigt'> {
  const { clip } = auftritt;
  const lagen = jeFrame(lauf, auftritt, (u) => bildlage(clip, u, rahmenVon(lauf), quelle));
  const gesehen = jeFrame(lauf, auftritt, (u) =>
    gesehenerTeil(clip, u, ausschnittBei(clip, u, quelle), quelle.b / quelle.h),
  );
  const gebraucht = suchkante(clip) / Math.max(quelle.b, quelle.h);
  const gezeigt = lagen.map((lage) => lage.kasten.b / (lage.ausschnitt.b * quelle.b));
  const k = Math.min(1, Math.max(gebraucht, ...gezeigt));
  const mal = (b: number, h: number) => ({
    b: Math.max(2, Math.round(b * k * quelle.b)),
    h: Math.max(2, Math.round(h * k * quelle.h)),
  });
  const { ausschnitt } = lagen[0]!;
  const mass = mal(1, 1);
  return { mass, teil: umschliessend(gesehen, mass), gezeigt: mal(ausschnitt.b, ausschnitt.h) };
}

/** Whether the picture of a clip changes though its file stands still. */
const bewegtSich = (clip: Clip) =>
  vfxBewegt(clip) ||
  maskenAnimiert(clip.masken) ||
  gradeBewegt(clip) ||
  (!clip.zuschnittFest && (clip.zuschnittKf?.length ?? 0) > 1);

const durchsichtig = (clip: Clip, { transparent }: Befund) =>
  transparent || maskenAktiv(clip.masken) || clip.chroma?.an || clip.kiMaske?.an || vfxLoecher(clip);

/** Arguments that read a clip's pictures from its file, in the colours in which a page would show them. */
async function lesen(
  vorlauf: Filmlauf,
  auftritt: Auftritt,
  medium: Medium,
  quelle: Befund,
  { mass, teil }: Pick<Malauftrag, 'mass' | 'teil'>,
): Promise<string[]> {
  const { marke, einzeln } = await dateibilder(vorlauf, auftritt, medium.path, quelle);
  const farbe = quellfarbe(medium, quelle);
  const schnitt = `crop=${teil.b}:${teil.h}:${teil.x}:${teil.y}:exact=1`;
  // What isn't scaled is cut first: then nobody converts the rest.
  const roh =
    quelle.bild?.sample_aspect_ratio === '1:1' &&
    gleichesMass(mass, await gezeigteMasse(medium.path, quelle));
  const groesse = roh ? teil : mass;
  const bilder = vorlauf.graph.kette(
    [marke],
    ...ohnePalette(quelle),
    ...(roh ? [schnitt] : []),
    // The page does what is left.
    ...eingangsKette(ohneKamera(farbe), `${groesse.b}:${groesse.h}`, true),
    ...(roh ? [] : [schnitt]),
    ...(einzeln ? vervielfachen(vorlauf, auftritt) : []),
    // One picture for each frame, whenever the film shows it.
    ...[`settb=1/(${vorlauf.rate.text})`, 'setpts=N', `fps=${vorlauf.rate.text}`],
  );
  return ['-v', 'error', ...(await vorlauf.ablegen(bilder, auftritt.bis - auftritt.von))];
}

/**
 * Has a clip's pictures finished by the page, with its masks, effects and colours. Gives the clip that shows the result:
 * a file without loss that the run places like any other.
 */
export async function gemalt(
  lauf: Filmlauf,
  medium: Medium,
  auftritt: Auftritt,
): Promise<{ medium: Medium; auftritt: Auftritt }> {
  const { clip, steht } = auftritt;
  const quelle = await befund(medium.path);
  const masse = arbeitsmasse(lauf, auftritt, await gezeigteMasse(medium.path, quelle));
  const einzeln = steht !== undefined || (quelle.standbild && !bewegtSich(clip));
  const frames = einzeln ? { ...auftritt, bis: auftritt.von + 1 } : auftritt;

  const abbruch = new AbortController();
  const signal = AbortSignal.any([lauf.platz.signal, abbruch.signal]);
  const vorlauf = lauf.vorlauf();
  await mkdir(vorlauf.platz.ordner);
  const argumente = await lesen(vorlauf, frames, medium, quelle, masse);
  const naechstes = bilderLesen(argumente, masse.teil, { signal, cwd: vorlauf.platz.ordner });
  const path = lauf.vorarbeit(einzeln ? '.png' : '.mkv');
  const format = durchsichtig(clip, quelle) ? 'gbrap' : 'gbrp';
  const kodierung = einzeln ? ['-frames:v', '1', '-update', '1'] : ['-c:v', 'magicyuv', '-pix_fmt', format];
  const ziel = bilderSchreiben([...kodierung, path], masse.gezeigt, lauf.rate.text, { signal });
  const zeiten = jeFrame(lauf, frames, (u) => u);
  const { width: b, height: h } = lauf.nutzlast.settings;
  try {
    await malen(
      { clip, medium, rahmen: { b, h }, ...masse, zeiten },
      {
        naechstes,
        async ablegen(bild) {
          await ziel.ablegen(bild);
          lauf.platz.gemalt();
        },
      },
      signal,
    );
    await ziel.schliessen();
  } catch (fehler) {
    abbruch.abort(fehler);
    throw fehler;
  }
  return {
    medium: { ...medium, path, farbe: SEITENFARBE },
    auftritt: { ...auftritt, clip: fertiger(lauf, auftritt) },
  };
}

/** The clip of a finished picture: it begins with the first frame of its file and has nothing more done to it. */
function fertiger(lauf: Filmlauf, { clip, von }: Auftritt): Clip {
  const anfang = clip.start - lauf.zeit(von);
  const neu = { ...clip, id: `${clip.id} gemalt`, speed: 1, in: anfang, out: anfang + clipDauer(clip) };
  for (const feld of ERLEDIGT) delete neu[feld];
  return neu;
}
