import { afterAll, afterEach, beforeAll, describe, expect, it, test, vi } from 'vitest';
import { type Netzinhalt, netzserver } from '../../tests/netzserver.ts';
import { anfrage, textHolen } from './anfrage.ts';

let hier: Awaited<ReturnType<typeof netzserver>>;
let anderswo: typeof hier;

beforeAll(async () => {
  [hier, anderswo] = [await netzserver(), await netzserver()];
});
afterAll(() => {
  hier.schliessen();
  anderswo.schliessen();
});

test.each([
  [6, 'da'],
  [7, 'Zu viele Weiterleitungen'],
])('%i redirects give "%s"', async (anzahl, erwartet) => {
  for (let i = 0; i < anzahl; i++) hier.inhalte[`/${i}`] = { nach: `${i + 1}` };
  hier.inhalte[`/${anzahl}`] = Buffer.from('da');
  expect(await textHolen(`${hier.adresse}/0`).catch((fehler) => fehler.message)).toBe(erwartet);
});

test.each([
  ['http://velmo.invalid/latest.json', 'nur unverschlüsselt'],
  ['file:///etc/passwd', 'nur unverschlüsselt'],
  ['https://name:geheim@velmo.invalid/', 'ohne Anmeldung'],
  ['velmo-update.json', 'keine vollständige Webadresse'],
])('%s is never asked, neither at first nor after a redirect', async (adresse, grund) => {
  await expect(textHolen(adresse)).rejects.toThrow(grund);
  if (!URL.canParse(adresse)) return;
  hier.inhalte['/fort'] = { nach: adresse };
  await expect(textHolen(`${hier.adresse}/fort`)).rejects.toThrow(grund);
});

it('gives cookies back to the server that set them, and to no other', async () => {
  const gesehen: (string | undefined)[] = [];
  const setzen =
    (nach: string): Netzinhalt =>
    ({ headers }, antwort) => {
      gesehen.push(headers.cookie);
      antwort.writeHead(302, { location: nach, 'set-cookie': ['a=1; Path=/', 'b=2'] }).end();
    };
  Object.assign(hier.inhalte, { '/1': setzen('/2'), '/2': setzen(`${anderswo.adresse}/3`) });
  anderswo.inhalte['/3'] = setzen(`${hier.adresse}/4`);
  hier.inhalte['/4'] = Buffer.from('da');
  await textHolen(`${hier.adresse}/1`);
  expect(gesehen).toEqual([undefined, 'a=1; b=2', undefined]);
});

describe('with a clock of its own', () => {
  afterEach(() => void vi.useRealTimers());

  it('waits for a slow server as long as it goes on, and 30 s for a silent one', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    let weiter = () => {};
    hier.inhalte['/langsam'] = (_anfrage, antwort) => {
      weiter = () => antwort.write('x');
      weiter();
    };
    let gelesen = 0;
    const lesen = anfrage(`${hier.adresse}/langsam`, {}, async ({ bloecke }) => {
      for await (const block of bloecke) {
        gelesen += block.length;
        if (gelesen < 4) {
          vi.advanceTimersByTime(29_000);
          weiter();
        }
      }
    });
    lesen.catch(() => {});
    await expect.poll(() => gelesen).toBe(4);
    vi.advanceTimersByTime(30_000);
    await expect(lesen).rejects.toThrow(/^Zeitüberschreitung$/);
  });
});
