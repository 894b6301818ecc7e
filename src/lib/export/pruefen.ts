import { istDatensatz } from '../datensatz.ts';
import type { Rechteck } from '../projekt/typen.ts';
import {
  datensatz,
  eines,
  karte,
  type Leser,
  schalter,
  sonst,
  text,
  zahl,
  zahlIn,
} from '../projektdatei/form.ts';
import { projektPruefen } from '../projektdatei/pruefen.ts';
import type { Clipbeilage, Exportausgabe, ExportNutzlast, Zeichnung } from './nutzlast.ts';

/** A plain name inside the request's folder: it can lead nowhere else and needs no quotes in a filter text. */
const NAME = /^[a-z0-9_-]{1,100}(\.[a-z0-9]{1,5})?$/i;
const dateiname: Leser<string> = (wert) => (typeof wert === 'string' && NAME.test(wert) ? wert : undefined);
const bildrate = zahlIn(0.1, 240);

const ausgabe = datensatz<Exportausgabe>(
  {
    path: text,
    width: zahlIn(2, 16384),
    height: zahlIn(2, 16384),
    fps: zahlIn(1, 240),
    codec: eines('h264', 'h265', 'prores', 'audio', 'aeUebergabe'),
  },
  {
    preset: eines('veryfast', 'fast', 'medium', 'slow'),
    mode: eines('crf', 'vbr', 'cbr'),
    crf: zahlIn(0, 63),
    nurSpur: text,
    bitrate: zahlIn(0, 2_000_000),
    audioBitrate: zahlIn(0, 2000),
    beschleunigung: text,
    alpha: schalter,
  },
);

const ZEICHNUNG = { datei: dateiname };
const zeichnung = datensatz<Zeichnung>(ZEICHNUNG, { fps: bildrate });
const kasten = datensatz<Rechteck>({ x: zahl, y: zahl, b: zahlIn(1, 32768), h: zahlIn(1, 32768) }, {});
const beilage = datensatz<Clipbeilage>(
  {},
  {
    bild: datensatz<Zeichnung & { kasten?: Rechteck }>(ZEICHNUNG, { fps: bildrate, kasten }),
    deckung: zeichnung,
  },
);

const anzahl = (wert: unknown) => Object.keys(wert ?? {}).length;

/**
 * Checks a request from a window, so that nothing in it can become a command, a path or a filter of its own. A broken
 * part would be missing in the film, so it refuses the whole.
 */
export function nutzlastPruefen(wert: unknown): ExportNutzlast {
  let verloren = 0;
  const zaehlen = () => {
    verloren += 1;
  };
  const gesendet = istDatensatz(wert) ? wert : {};
  const { settings, assets, tracks, clips, transitions } = gesendet;
  const gelesen = projektPruefen({ settings, assets, tracks, clips, transitions });
  const output = ausgabe(gesendet.output, zaehlen);
  // Scripts have nothing drawn, and don't say so.
  const { ordner: gezeichnetes = '' } = gesendet;
  const ordner = gezeichnetes === '' ? '' : dateiname(gezeichnetes, zaehlen);
  const beilagen = sonst(karte(beilage), {})(gesendet.beilagen, zaehlen);
  const ganz =
    gelesen.ok &&
    (['assets', 'tracks', 'clips', 'transitions'] as const).every(
      (teil) => anzahl(gelesen.projekt[teil]) === anzahl(gesendet[teil]),
    );
  if (!ganz || !output || ordner === undefined || !beilagen || verloren)
    throw new Error(
      'Dieser Exportauftrag ist unvollständig. Speichere das Projekt, öffne es neu und versuch es noch einmal.',
    );
  const { projekt } = gelesen;
  // Nobody changes a request; only in a list that says so are clips at a time found without looking at all of them.
  Object.freeze(projekt.clips);
  return {
    settings: projekt.settings,
    assets: projekt.assets,
    tracks: projekt.tracks,
    clips: projekt.clips,
    transitions: projekt.transitions,
    output,
    ordner,
    beilagen,
  };
}
