import type { Bildlage } from '../../src/lib/bild/lage.ts';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import type { Zeichnung } from '../../src/lib/export/nutzlast.ts';
import { GENAU } from '../../src/lib/farbe/eingang.ts';
import { hexZiffern } from '../../src/lib/farbe/farbe.ts';
import type { Chromawerte } from '../../src/lib/freistellen/chromakey.ts';
import type { Auftritt } from './auftritt.ts';
import type { Filmlauf } from './lauf.ts';
import { ausgeschnitten, type Farbbild } from './schablone.ts';
import { vervielfachen } from './takt.ts';
import { gezeichnet } from './zeichnung.ts';
import { zuschneiden } from './zuschnitt.ts';

/** Plane of a channel, as FFmpeg keeps them. */
const EBENE = { gruen: 0, blau: 1 };

/** Takes the colour of a screen out of a picture, as the monitor does it. */
export function ohneSchirm(lauf: Filmlauf, bild: Farbbild, werte: Chromawerte): string {
  const { graph } = lauf;
  const { farbe, schwelle, weich, gruen, entspillen } = werte;
  const [farben, vorlage] = graph.kopien(bild.marke, 2);
  const schablone = graph.kette(
    [vorlage],
    // The filter measures colours by the matrix and range of photos. Without flags of its own, a scaler would get those
    // of the whole graph, and the matrix of videos with them.
    `scale=out_color_matrix=bt601:out_range=pc:${GENAU}`,
    'format=yuva444p',
    `chromakey=0x${hexZiffern(farbe)}:${Math.min(1, schwelle).toFixed(4)}:${Math.min(1, weich).toFixed(4)}`,
    'alphaextract',
  );
  let klar = farben;
  if (entspillen > 0) {
    const [eigene, mittlere] = graph.kopien(klar, 2);
    const mischer = gruen ? 'gr=0.5:gg=0:gb=0.5' : 'br=0.5:bg=0.5:bb=0';
    const ohneSchein = graph.kette([mittlere], `colorchannelmixer=${mischer}`);
    const ebene = gruen ? EBENE.gruen : EBENE.blau;
    klar = graph.kette(
      [eigene, ohneSchein],
      `blend=c${ebene}_mode=darken:c${ebene}_opacity=${Math.min(1, entspillen).toFixed(4)}`,
    );
  }
  return ausgeschnitten(lauf, { marke: klar, deckend: bild.deckend }, schablone);
}

/** Longest side at which masks are cut and moved. */
const MASKENMASS = 1920;

/** Cuts a picture of size `mass` by the masks that the page has drawn over the whole of its source. */
export function maskiert(
  lauf: Filmlauf,
  auftritt: Auftritt,
  bild: Farbbild,
  deckung: Zeichnung,
  lagen: readonly Bildlage[],
  quelle: Pixelmass,
  mass: Pixelmass,
): string {
  const k = Math.min(1, MASKENMASS / Math.max(quelle.b, quelle.h));
  const ganz = { b: Math.round(quelle.b * k), h: Math.round(quelle.h * k) };
  const { marke, einzeln } = gezeichnet(lauf, auftritt, deckung);
  const schablone = lauf.graph.kette(
    [marke],
    'format=gray',
    `scale=${ganz.b}:${ganz.h}`,
    ...(einzeln ? vervielfachen(lauf, auftritt) : []),
    ...zuschneiden(lagen, ganz),
    `scale=${mass.b}:${mass.h}`,
    'format=gray',
  );
  return ausgeschnitten(lauf, bild, schablone);
}
