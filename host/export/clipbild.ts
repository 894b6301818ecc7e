import { type Bildlage, bildlage } from '../../src/lib/bild/lage.ts';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import { GERADE_FARBEN, schritteFfmpeg, VORMULTIPLIZIERT } from '../../src/lib/effekte/filterschritte.ts';
import { clipSchritte, effektSpiegel } from '../../src/lib/effekte/looks.ts';
import { schichtenFfmpeg, schichtwerte } from '../../src/lib/effekte/schichtwerte.ts';
import { vormultipliziert } from '../../src/lib/effekte/vfxfilter.ts';
import { vfxAktiv, vfxBewegt, vfxFilter, vfxLoecher } from '../../src/lib/effekte/vfxkette.ts';
import { eingangsKette, kameraFilter, ohneKamera, rohKette } from '../../src/lib/farbe/eingang.ts';
import { gradeBewegt, gradeWirkt, liestKamera } from '../../src/lib/farbe/korrektur.ts';
import { chromaWerte } from '../../src/lib/freistellen/chromakey.ts';
import type { Quellfarbe } from '../../src/lib/projekt/farbtypen.ts';
import type { Medium, Rechteck } from '../../src/lib/projekt/typen.ts';
import { titelRahmen } from '../../src/lib/text/rahmen.ts';
import { befund } from '../medien/befund.ts';
import { ohnePalette, quadratisch } from '../medien/bildkette.ts';
import { gezeigteMasse } from '../medien/masse.ts';
import { type Auftritt, jeFrame } from './auftritt.ts';
import { eckenFilter, zielecken } from './bewegung.ts';
import { aufPixeln, type Bild, gerade, gleichesMass, rahmenVon, schnittmenge } from './bild.ts';
import { dateibilder, quellfarbe } from './clipquelle.ts';
import { deckkraftFilter } from './deckkraft.ts';
import { vorDemSchnitt } from './effektplan.ts';
import { rauschFilter } from './entrauschen.ts';
import { maskiert, ohneSchirm } from './freistellen.ts';
import { gradeAnwenden } from './grade/grade.ts';
import type { Filmlauf } from './lauf.ts';
import { vervielfachen } from './takt.ts';
import { wandert, zuschneiden } from './zuschnitt.ts';

/** A larger picture than this many frames in a row is cut out of a smaller one instead. */
const GROESSTE_VERGROESSERUNG = 2;

/** Pixels around a picture that moves, so that its edges stay smooth. */
const RAND = 2;

/** What of the frame belongs to a clip's cell, in whole pixels. */
const sichtfeld = (lauf: Filmlauf, { zelle }: Bildlage) => schnittmenge(aufPixeln(zelle), rahmenVon(lauf));

/** How a clip's picture gets into the frame. */
interface Plan {
  /** Size to which the source is scaled. */
  mass: Pixelmass;
  /** The picture hides all of the clip's cell, in every frame. */
  bedeckt: boolean;
  /** Where it lies if it lies still and straight. */
  liegt?: Rechteck;
}

const steht = (lagen: readonly Bildlage[]) =>
  lagen.every(
    ({ kasten, drehung }) =>
      (['x', 'y', 'b', 'h'] as const).every(
        (seite) => Math.abs(kasten[seite] - lagen[0]!.kasten[seite]) < 0.01,
      ) && drehung === lagen[0]!.drehung,
  );

const enthaelt = (aussen: Rechteck, innen: Rechteck) =>
  aussen.x <= innen.x + 0.01 &&
  aussen.y <= innen.y + 0.01 &&
  aussen.x + aussen.b >= innen.x + innen.b - 0.01 &&
  aussen.y + aussen.h >= innen.y + innen.h - 0.01;

/** Width that a picture has at its largest. */
const groesste = (lagen: readonly Bildlage[]) => Math.max(...lagen.map(({ kasten }) => kasten.b));

function planen(
  lauf: Filmlauf,
  lagen: readonly Bildlage[],
  quelle: Pixelmass,
  feld: Rechteck,
  scheint: boolean,
): Plan {
  const rahmen = rahmenVon(lauf);
  const [erste] = lagen;
  const { kasten, ausschnitt } = erste!;
  if (!scheint && steht(lagen) && erste!.drehung === 0 && kasten.b <= GROESSTE_VERGROESSERUNG * rahmen.b) {
    const liegt = aufPixeln(kasten);
    return { mass: liegt, liegt, bedeckt: enthaelt(liegt, feld) };
  }
  const bedeckt = !scheint && lagen.every((lage) => lage.drehung === 0 && enthaelt(lage.kasten, feld));
  // As large as it ever shows, but no larger than it is.
  const b = Math.min(groesste(lagen), ausschnitt.b * quelle.b);
  const form = (ausschnitt.h * quelle.h) / (ausschnitt.b * quelle.b);
  const mindestens = bedeckt ? Math.max(rahmen.b, rahmen.h / form) : 2;
  const breite = Math.max(mindestens, b);
  return { mass: { b: gerade(breite), h: gerade(breite * form) }, bedeckt };
}

/** The picture of a media clip where it lies in the frame; null while nothing of it shows there. */
export async function clipbild(lauf: Filmlauf, medium: Medium, auftritt: Auftritt): Promise<Bild | null> {
  const { graph, nutzlast } = lauf;
  const { clip } = auftritt;
  const quelle = await befund(medium.path);
  const masse = await gezeigteMasse(medium.path, quelle);
  const rahmen = rahmenVon(lauf);
  const lagen = jeFrame(lauf, auftritt, (u) => bildlage(clip, u, rahmen, masse));
  const feld = sichtfeld(lauf, lagen[0]!);
  const unsichtbar = groesste(lagen) < 0.5 || lagen.every(({ deckkraft }) => deckkraft === 0);
  if (!feld || unsichtbar) return null;
  // The soft outline of a cut-out picture reaches beyond it, and needs room there.
  const eigeneLoecher = quelle.transparent && medium.hasAlpha;
  const scheint = eigeneLoecher && clipSchritte(clip).some(([art]) => art === 'blur');
  const plan = planen(lauf, lagen, masse, feld, scheint);
  const flaeche = flaecheFuer(plan, rahmen);
  const sichtbar = plan.liegt ? schnittmenge(plan.liegt, feld) : feld;
  if (!sichtbar) return null;

  const { faktor } = titelRahmen(nutzlast.settings, rahmen.b, rahmen.h);
  // How many pixels of the scaled picture stand for one of the project's frame.
  const pixel = (faktor * plan.mass.b) / groesste(lagen);
  const schichten = schichtenFfmpeg(schichtwerte(clip), pixel, graph.marke);
  const spiegel = effektSpiegel(clip.effekte);
  const gefaerbt = gradeWirkt(clip);
  const chroma = chromaWerte(clip.chroma);
  const deckung = nutzlast.beilagen[clip.id]?.deckung;
  const durchsichtig = quelle.transparent || Boolean(chroma || deckung) || vfxLoecher(clip);
  const schritte = schritteFfmpeg(clipSchritte(clip), {
    pixel,
    deckend: !eigeneLoecher,
    ...(durchsichtig && { loecher: graph.marke }),
  });
  const deckend =
    !durchsichtig && lagen.every(({ deckkraft }) => deckkraft === 1) && (plan.bedeckt || !!plan.liegt);
  // Effects come before everything but the masks, and know what a crop takes away. A clip without its background gets
  // them last.
  const zuerst = vfxAktiv(clip) && !chroma;
  const { mass, ganz, ort, danach, ...gelesen } = zuerst
    ? vorDemSchnitt(clip, lagen, masse, plan.mass)
    : { lagen, mass: plan.mass, ganz: plan.mass, ort: { x: 0, y: 0 }, danach: [] };
  const effekte = vfxFilter(clip, {
    mass,
    ort,
    hoehe: ganz.h,
    pixel: Math.max(ganz.b / nutzlast.settings.width, ganz.h / nutzlast.settings.height),
    deckend: !quelle.transparent && !deckung && !chroma,
    zeit: auftritt.steht === undefined ? `t-${clip.start}` : String(auftritt.steht - clip.start),
    frames: auftritt.bis - auftritt.von,
    marke: graph.marke,
  });
  const rgb = !deckend || gefaerbt || [schritte, schichten, effekte].some(({ length }) => length > 0);

  const { marke, einzeln } = await dateibilder(lauf, auftritt, medium.path, quelle);
  const farbe = quellfarbe(medium, quelle);
  const kamera = !quelle.transparent && liestKamera(farbe, clip) ? farbe : undefined;
  const eingang = zuerst ? ohneKamera(farbe) : farbe;
  const lesen = kamera ? rohKette : eingangsKette;
  const groesse = `${mass.b}:${mass.h}`;
  // As late as it can be: what comes before is then done only once.
  let offen = einzeln ? vervielfachen(lauf, auftritt) : [];
  const alleFrames = () => {
    const filter = offen;
    offen = [];
    return filter;
  };
  const frueh = wandert(lagen) || Boolean(deckung) || (gefaerbt && gradeBewegt(clip));
  const roh = graph.kette(
    [marke],
    ...ohnePalette(quelle),
    // Before anything makes the noise stronger.
    ...(quelle.transparent ? [] : rauschFilter(lauf, clip, false)),
    ...(masse.b && quelle.bild?.sample_aspect_ratio !== '1:1' ? [quadratisch(farbe)] : []),
    ...(frueh ? alleFrames() : []),
    ...zuschneiden(gelesen.lagen, masse),
    ...(quelle.transparent ? verkleinert(eingang, groesse) : lesen(eingang, groesse, rgb)),
    'setsar=1',
    ...(quelle.transparent ? rauschFilter(lauf, clip, true) : []),
  );
  const bild = { marke: roh, deckend: !quelle.transparent };
  const maskieren = () =>
    deckung &&
    Object.assign(bild, {
      marke: maskiert(lauf, auftritt, bild, deckung, gelesen.lagen, masse, mass),
      deckend: false,
    });
  if (zuerst) {
    maskieren();
    bild.deckend &&= !vfxLoecher(clip);
    bild.marke = graph.kette(
      [bild.marke],
      ...(vfxBewegt(clip) ? alleFrames() : []),
      'format=gbrap',
      ...effekte,
      ...vormultipliziert(danach, bild.deckend),
      ...(kamera ? [] : kameraFilter(farbe)),
    );
  }
  if (gefaerbt) bild.marke = await gradeAnwenden(lauf, auftritt, bild.marke, plan.mass, bild.deckend, kamera);
  if (chroma) Object.assign(bild, { marke: ohneSchirm(lauf, bild, chroma), deckend: false });
  if (!zuerst) {
    // Colours are quicker before the masks.
    maskieren();
    if (effekte.length > 0)
      bild.marke = graph.kette(
        [bild.marke],
        ...(vfxBewegt(clip) ? alleFrames() : []),
        'format=gbrap',
        ...effekte,
      );
  }
  const fertig = graph.kette(
    [bild.marke],
    ...alleFrames(),
    ...(scheint ? inDieMitte(flaeche) : []),
    ...(spiegel.h ? ['hflip'] : []),
    ...(spiegel.v ? ['vflip'] : []),
    ...schritte,
    ...schichten,
    ...(plan.liegt
      ? ausschneiden(plan.liegt, sichtbar)
      : bewegen(plan.mass, flaeche, lagen, feld, durchsichtig || !plan.bedeckt)),
    ...deckkraftFilter(
      lauf,
      auftritt,
      lagen.map(({ deckkraft }) => deckkraft),
    ),
  );
  return { ...sichtbar, marke: fertig, deckend };
}

/** Scales a transparent picture without the hidden colours of what can't be seen. */
const verkleinert = (farbe: Quellfarbe, groesse: string) => [
  ...eingangsKette(farbe, 'iw:ih', true),
  VORMULTIPLIZIERT,
  `scale=${groesse}`,
  GERADE_FARBEN,
];

/** Leaves of a picture that lies still what shows of it. */
function ausschneiden(liegt: Rechteck, sichtbar: Rechteck): string[] {
  if (gleichesMass(liegt, sichtbar)) return [];
  return [`crop=${sichtbar.b}:${sichtbar.h}:${sichtbar.x - liegt.x}:${sichtbar.y - liegt.y}:exact=1`];
}

/** The surface on which a picture moves: itself when it always covers the frame, otherwise with room around it. */
function flaecheFuer({ mass, bedeckt }: Plan, rahmen: Pixelmass): Pixelmass {
  if (bedeckt) return mass;
  const mitRand = (seite: number, mindestens: number) => gerade(Math.max(mindestens, seite + 2 * RAND));
  return { b: mitRand(mass.b, rahmen.b), h: mitRand(mass.h, rahmen.h) };
}

const inDieMitte = ({ b, h }: Pixelmass) => [`pad=${b}:${h}:(ow-iw)/2:(oh-ih)/2:black@0`];

/** Lays a picture into the frame that moves there or is turned. */
function bewegen(
  mass: Pixelmass,
  flaeche: Pixelmass,
  lagen: readonly Bildlage[],
  feld: Rechteck,
  transparent: boolean,
): string[] {
  const ecken = lagen.map((lage) => zielecken(flaeche, mass, lage));
  return [
    ...(transparent ? [VORMULTIPLIZIERT] : []),
    ...inDieMitte(flaeche),
    eckenFilter(flaeche, ecken, 'destination'),
    ...ausschneiden({ x: 0, y: 0, ...flaeche }, feld),
    ...(transparent ? [GERADE_FARBEN] : []),
  ];
}
