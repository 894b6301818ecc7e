import { execFileSync } from 'node:child_process';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Clip, Medium } from '../../src/lib/projekt/typen.ts';
import { klangFfmpeg } from '../../src/lib/ton/klang.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** A clip's equaliser and compressor as the monitor plays them, beside the export's filters. */
const RATE = 48_000;

let seite: Zeichenseite;
beforeAll(async () => {
  seite = await zeichenseite();
});
afterAll(() => seite?.beenden());

/** Tones that come and go like syllables, half of them loud. */
const SPRACHE = `aevalsrc='(0.08+0.5*lt(mod(t,2),1))*abs(sin(7*t))*(sin(2*PI*180*t)+0.6*sin(2*PI*1100*t)+0.3*sin(2*PI*6500*t))':s=${RATE}:d=6`;
const ton = (...filter: string[]) => {
  const bytes = execFileSync(
    'ffmpeg',
    ['-v', 'error', '-f', 'lavfi', '-i', [SPRACHE, ...filter].join(), '-f', 'f32le', '-ac', '1', '-'],
    { maxBuffer: 1 << 28 },
  );
  return new Float32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4);
};
/** Loudness of the second half in dB. */
const laut = (proben: Float32Array) => {
  const hinten = proben.subarray(proben.length / 2);
  return 10 * Math.log10(hinten.reduce((summe, wert) => summe + wert * wert, 0) / hinten.length);
};

test.each<[string, Pick<Clip, 'eq' | 'kompressor'>]>([
  ['nothing', {}],
  ['a little compressed', { kompressor: 0.2 }],
  ['half compressed', { kompressor: 0.5 }],
  ['fully compressed', { kompressor: 1 }],
  ['more bass, less treble', { eq: { tief: 9, mitte: -6, hoch: -10 } }],
])('monitor and film are equally loud: %s', async (_, klang) => {
  const modul = await seite.modul<typeof import('../../src/editor/wiedergabe/klangkette.ts')>(
    'editor/wiedergabe/klangkette.ts',
  );
  const quelle = ton();
  const gehoert = await modul.evaluate(
    async ({ klangketteBauen }, { bytes, klang, rate }) => {
      const proben = new Float32Array(Uint8Array.from(atob(bytes), (z) => z.charCodeAt(0)).buffer);
      const kontext = new OfflineAudioContext(1, proben.length, rate);
      const puffer = new AudioBuffer({ length: proben.length, sampleRate: rate });
      puffer.copyToChannel(proben, 0);
      const kette = klangketteBauen(kontext);
      kette.stellen(klang, 1);
      const spieler = new AudioBufferSourceNode(kontext, { buffer: puffer });
      spieler.connect(kette.eingang);
      kette.ausgang.connect(kontext.destination);
      spieler.start();
      const daten = (await kontext.startRendering()).getChannelData(0);
      return (
        daten.subarray(daten.length / 2).reduce((summe, wert) => summe + wert * wert, 0) / (daten.length / 2)
      );
    },
    {
      bytes: Buffer.from(quelle.buffer, quelle.byteOffset, quelle.byteLength).toString('base64'),
      klang,
      rate: RATE,
    },
  );
  const film = laut(ton(...klangFfmpeg(klang as Clip, RATE)));
  expect(Math.abs(10 * Math.log10(gehoert) - film)).toBeLessThan(1);
});

/** Seconds of a recording that has one person on each side, the first only on the left. */
const GESPRAECH = 2;
/** Needs a chain in any case. */
const LAUTER = { volume: 1.5 } as Clip;

test.each([
  ['the recording itself', 'gespraech.wav', 'getrennt', undefined, [0.3, 0.3]],
  ['its working copy, which has both on both sides', 'kopie.wav', 'getrennt', LAUTER, [0.3, 0]],
  ['music', 'gespraech.wav', 'gemeinsam', LAUTER, [0.3, 0]],
] as const)('what one hears left and right of %s', async (_, spielt, seiten, clip, erwartet) => {
  const links = `aevalsrc='0.3*sin(2*PI*300*t)|0':d=${GESPRAECH}:s=${RATE}`;
  const body = execFileSync('ffmpeg', ['-v', 'error', '-f', 'lavfi', '-i', links, '-f', 'wav', '-']);
  await seite.seite.route('**/datei/**', (anfrage) => anfrage.fulfill({ contentType: 'audio/wav', body }));
  const modul = await seite.modul<typeof import('../../src/editor/wiedergabe/klangkette.ts')>(
    'editor/wiedergabe/klangkette.ts',
  );
  const gehoert = await modul.evaluate(
    async ({ klangSetzen, klangLoesen }, { medium, clip, src }) => {
      const element = Object.assign(document.createElement('video'), { src });
      const verbinden = AudioNode.prototype.connect as (
        this: AudioNode,
        an: AudioNode,
        kanal?: number,
      ) => AudioNode;
      let messer: AnalyserNode[] = [];
      AudioNode.prototype.connect = function (this: AudioNode, an: AudioNode, ...wie: number[]) {
        if (an instanceof AudioDestinationNode) {
          const kanaele = new ChannelSplitterNode(this.context, { numberOfOutputs: 2 });
          messer = [0, 1].map(() => new AnalyserNode(this.context));
          verbinden.call(this, kanaele);
          messer.forEach((einer, kanal) => void verbinden.call(kanaele, einer, kanal));
        }
        return verbinden.call(this, an, ...wie);
      } as typeof AudioNode.prototype.connect;
      await element.play();
      klangSetzen(element, { medium: medium as Medium, clip }, 1);
      const laut = [0, 0];
      while (!element.ended) {
        await new Promise(requestAnimationFrame);
        messer.forEach((einer, seite) => {
          const welle = new Float32Array(einer.fftSize);
          einer.getFloatTimeDomainData(welle);
          laut[seite] = Math.max(laut[seite]!, ...welle);
        });
      }
      AudioNode.prototype.connect = verbinden as typeof AudioNode.prototype.connect;
      klangLoesen(element);
      return laut;
    },
    { medium: { path: '/gespraech.wav', seiten }, clip, src: `/datei/${spielt}?1` },
  );
  expect(gehoert).toEqual(erwartet.map((laut) => expect.closeTo(laut, 1)));
});
