import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { schaleProben } from '../tests/treiber/schalenprobe.ts';

const MB = 100;
const LAEUFE = 5;

const mitte = (werte: number[]) => werte.sort((a, b) => a - b)[Math.floor(werte.length / 2)] ?? 0;

/** The way between a page and the host, against a plain download of the same bytes over loopback. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const bytes = Buffer.alloc(MB * 1024 * 1024);
  const einfach = createServer((anfrage, antwort) => {
    antwort.setHeader('Content-Type', 'text/html');
    antwort.end(anfrage.url === '/bytes' ? bytes : '');
  });
  await new Promise<void>((fertig) => einfach.listen(0, '127.0.0.1', fertig));
  const { port } = einfach.address() as AddressInfo;

  const { seite, beenden } = await schaleProben();
  const vergleich = await seite.context().newPage();
  await vergleich.goto(`http://127.0.0.1:${port}/`);

  const frage: number[] = [];
  const antwort: number[] = [];
  const download: number[] = [];
  for (let lauf = 0; lauf < LAEUFE; lauf++) {
    download.push(
      await vergleich.evaluate(async () => {
        const start = performance.now();
        await (await fetch('/bytes')).arrayBuffer();
        return performance.now() - start;
      }),
    );
    const zeiten = await seite.evaluate(async (mb) => {
      const velmo = window.velmo!;
      const dauer = async (tun: () => Promise<unknown>) => {
        const start = performance.now();
        await tun();
        return performance.now() - start;
      };
      const fragen: number[] = [];
      for (let i = 0; i < 100; i++) fragen.push(await dauer(() => velmo.autoPath('x')));
      return { fragen, antwort: await dauer(() => velmo.pcm('', 0, mb)) };
    }, MB);
    frage.push(...zeiten.fragen);
    antwort.push(zeiten.antwort);
  }
  await beenden();
  einfach.close();

  return [
    { name: 'Eine Frage an den Host mit ihrer Antwort', wert: `${mitte(frage).toFixed(2)} ms` },
    {
      name: `Antwort von ${MB} MB gegen den bloßen Download derselben Bytes`,
      wert: `${(mitte(antwort) / mitte(download)).toFixed(2)} ×`,
    },
  ];
}
