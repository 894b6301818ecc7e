/*
 * Sends small questions, a large answer and pictures over the bridge of the program's page, and
 * the same amounts by fetch to and from a bare server in this process. Each run first measures the
 * plain page and then the program's, and the results gather in `bloss` and `unser`. Large
 * transfers are reported as a ratio of medians, questions in milliseconds, since they have no
 * counterpart.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { schaleProben } from '../tests/treiber/schalenprobe.ts';
import { unbeobachtet } from './unbeobachtet.ts';

const ANTWORT_MB = 100;
const BILD_MB = 4;
const BILDER = 10;
const LAEUFE = 15;

/**
 * Sorts the given array in place and takes the upper middle, index 75 of 150 pictures; an empty
 * list gives 0.
 */
const mitte = (werte: number[]) => werte.sort((a, b) => a - b)[Math.floor(werte.length / 2)] ?? 0;

/** The ways between a page and the host, against a plain transfer of the same bytes over loopback. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const bytes = Buffer.alloc(ANTWORT_MB * 1024 * 1024);
  const einfach = createServer((anfrage, antwort) => {
    antwort.setHeader('Content-Type', 'text/html');
    // Without this a repeated download could come from the browser's cache.
    antwort.setHeader('Cache-Control', 'no-store');
    // The body of a POST has to be drained, or `end` would not come and the request would stay
    // unanswered.
    anfrage.resume().on('end', () => antwort.end(anfrage.url === '/bytes' ? bytes : ''));
  });
  await new Promise<void>((fertig) => einfach.listen(0, '127.0.0.1', fertig));
  const vergleich = `http://127.0.0.1:${(einfach.address() as AddressInfo).port}/`;

  const { seite, fernsteuerung, beenden } = await schaleProben();
  const eigene = seite.url();
  // `einfachUebertragen` fetches relative addresses, so it needs a page that this server
  // delivered.
  await (await seite.context().newPage()).goto(vergleich);
  await seite.context().browser()?.close();

  const unser = {
    frage: [] as number[],
    antwort: [] as number[],
    bild: [] as number[],
    daneben: [] as number[],
  };
  const bloss = { antwort: [] as number[], bild: [] as number[] };
  // In turns, so that both meet the same load of the machine.
  for (let lauf = 0; lauf < LAEUFE; lauf++) {
    const einfache = await unbeobachtet(fernsteuerung, vergleich, einfachUebertragen, [BILD_MB, BILDER]);
    bloss.antwort.push(einfache.antwort);
    bloss.bild.push(...einfache.bild);
    const zeiten = await unbeobachtet(fernsteuerung, eigene, ueberDieBruecke, [ANTWORT_MB, BILD_MB, BILDER]);
    unser.frage.push(...zeiten.frage);
    unser.antwort.push(zeiten.antwort);
    unser.bild.push(...zeiten.bild);
    unser.daneben.push(...zeiten.daneben);
  }
  await beenden();
  einfach.close();

  const ms = (werte: number[]) => `${mitte(werte).toFixed(2)} ms`;
  // Above 1 the bridge is slower: 30 ms against 20 ms gives 1.50 ×.
  const verhaeltnis = (art: keyof typeof bloss) => `${(mitte(unser[art]) / mitte(bloss[art])).toFixed(2)} ×`;
  return [
    { name: 'Eine Frage an den Host mit ihrer Antwort', wert: ms(unser.frage) },
    { name: 'Eine Frage, während Bilder zum Host gehen', wert: ms(unser.daneben) },
    { name: `Antwort von ${ANTWORT_MB} MB gegen den bloßen Download`, wert: verhaeltnis('antwort') },
    { name: `Bild von ${BILD_MB} MB an den Host gegen den bloßen POST`, wert: verhaeltnis('bild') },
  ];
}

/** Milliseconds of a plain download and a plain post; runs in a page of another server. */
async function einfachUebertragen([mb, bilder]: number[]) {
  const dauer = async (adresse: string, wie?: RequestInit) => {
    const start = performance.now();
    // `fetch` resolves with the headers; reading the body puts the whole transfer into the time.
    await (await fetch(adresse, wie)).arrayBuffer();
    return performance.now() - start;
  };
  const antwort = await dauer('/bytes');
  const body = new Uint8Array(mb! * 1024 * 1024);
  const bild: number[] = [];
  for (let i = 0; i < bilder!; i++) bild.push(await dauer('/', { method: 'POST', body }));
  return { antwort, bild };
}

/** The same over the bridge, and small questions alone and beside pictures; runs in the program's page. */
async function ueberDieBruecke([antwortMb, bildMb, bilder]: number[]) {
  const velmo = window.velmo!;
  const dauer = async (tun: () => Promise<unknown>) => {
    const start = performance.now();
    await tun();
    return performance.now() - start;
  };
  const frage: number[] = [];
  for (let i = 0; i < 100; i++) frage.push(await dauer(() => velmo.autoPath('x')));
  const antwort = await dauer(() => velmo.pcm('', 0, antwortMb!));
  const pixel = new Uint8Array(bildMb! * 1024 * 1024);
  const bild: number[] = [];
  for (let i = 0; i < bilder!; i++) bild.push(await dauer(() => velmo.renderTextImage('', pixel, '')));

  // The same while the page also asks small questions.
  const daneben: number[] = [];
  // Pictures not yet answered: it falls only after each await, so the questions below go on until
  // the last picture is through.
  let offen = bilder!;
  const schicken = async () => {
    for (; offen > 0; offen--) await velmo.renderTextImage('', pixel, '');
  };
  // Not awaited: it runs up to its first await, so a picture is under way before the first
  // question is asked.
  void schicken();
  while (offen > 0) daneben.push(await dauer(() => velmo.autoPath('x')));
  return { frage, antwort, bild, daneben };
}
