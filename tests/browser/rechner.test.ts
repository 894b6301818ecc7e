/*
 * Checks the page that computes apart from the editor: when it starts, what it may reach, and how
 * its jobs end when it hangs, is killed or crashes. Jobs go in through the editor page, and
 * `rechnerStand` tells how many are open. The order of the tests counts, since the first two
 * expect that no job has started the compute page yet.
 */
import { expect, test } from 'vitest';
import { velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { rechnerseite } from '../treiber/rechner.ts';

const velmo = await velmoFuerDatei();

const stand = () => velmo.seite.evaluate(() => window.velmo!.rechnerStand());
const abschiessen = () => velmo.seite.evaluate(() => window.velmo!.rechnerAbschiessen());

/** A job that the compute page answers without a model. */
const fragen = (id = 'probe') =>
  velmo.seite.evaluate((name) => window.velmo!.rechne('zaehler', {}, name), id);
const ANTWORT = { ok: true, id: 'probe', wert: { gerechnet: 0, gespart: 0 } };
const ABGEBROCHEN = { ok: false, abgebrochen: true, fehler: 'Die Analyse wurde abgebrochen.' };

/** Has the compute page hang for good, and gives it a job that it can't answer. */
async function haengenLassen() {
  const rechner = await rechnerseite(velmo);
  // Not awaited, because the loop never returns.
  void rechner.rechnen('for (;;);');
  const ergebnis = fragen('haengt');
  // Once the job counts as open, callers can cancel, kill or crash without overtaking it.
  await expect.poll(stand).toMatchObject({ offen: 1 });
  return { rechner, ergebnis };
}

test('neither what can’t be computed nor a question to the language model needs the compute window', async () => {
  const antworten = await velmo.seite.evaluate(async () => [
    await window.velmo!.rechne('erfunden' as 'zaehler'),
    await window.velmo!.rechne('kontexturteil', { nachrichten: [], modell: '' }),
  ]);
  expect(antworten).toMatchObject([
    { ok: false, abgebrochen: false, fehler: 'Unbekannte Arbeit: erfunden' },
    { ok: false, abgebrochen: false, fehler: 'Kein Sprachmodell angegeben.' },
  ]);
  // The language model has a state of its own: it is ready while the compute window isn't even
  // running.
  expect(await stand()).toMatchObject({ laeuft: false, sprache: { laeuft: true, bereit: true, offen: 0 } });
});

test('the window comes with the first job, with threads for the models', async () => {
  expect(await stand()).toMatchObject({ laeuft: false, offen: 0 });
  expect(await fragen()).toEqual(ANTWORT);
  expect(await stand()).toMatchObject({ laeuft: true, bereit: true, offen: 0 });
  // Browsers give shared memory only to isolated pages, and WebAssembly threads need it.
  const rechner = await rechnerseite(velmo);
  expect(await rechner.rechnen('[crossOriginIsolated, __istRechner]')).toEqual([true, true]);
});

test('only the page with the models may ask anybody outside this machine', async () => {
  // `https:` in `connect-src` allows any host over HTTPS, so the editor's rule must not contain
  // it.
  const regeln = await velmo.seite.evaluate(() =>
    Promise.all(
      ['/editor.html', '/rechner.html'].map(async (seite) =>
        (await fetch(seite)).headers
          .get('content-security-policy')!
          .match(/connect-src[^;]*/)![0]
          .includes('https:'),
      ),
    ),
  );
  expect(regeln).toEqual([false, true]);
});

test('a page that hangs holds no cancel up, and can be killed; the next job gets a new one', async () => {
  const { ergebnis } = await haengenLassen();
  // The page is stuck in its loop and can't react, so the answer has to come from outside it. It
  // goes on hanging afterwards, which is why the second job stays open until the kill.
  await velmo.seite.evaluate(() => window.velmo!.rechnerAbbrechen('haengt'));
  expect(await ergebnis).toMatchObject(ABGEBROCHEN);

  const zweiter = fragen('zweiter');
  await expect.poll(stand).toMatchObject({ offen: 1 });
  expect(await abschiessen()).toBe(true);
  expect(await zweiter).toMatchObject(ABGEBROCHEN);
  expect(await fragen()).toEqual(ANTWORT);
});

test('a crash of the page answers its jobs and leaves the editor alone', async () => {
  const { rechner, ergebnis } = await haengenLassen();
  await rechner.abstuerzen();
  expect(await ergebnis).toMatchObject({
    abgebrochen: true,
    fehler: expect.stringMatching(/^Die Analyse ist abgestürzt \(.+\)\. Das Programm läuft weiter/),
  });
  expect(await fragen()).toEqual(ANTWORT);
  // The job before has brought up a new page, so there is one to kill; the second call finds none
  // and gives false.
  expect(await abschiessen()).toBe(true);
  expect(await abschiessen()).toBe(false);
});

test('nothing computes on for a page that has been loaded anew', async () => {
  // The test before has killed the page, so a job has to bring up a new one that can hang.
  await fragen();
  const { ergebnis } = await haengenLassen();
  // The reload destroys the page that waits for this answer. Without the catch, the rejection
  // would go unhandled and fail the run.
  ergebnis.catch(() => {});
  await velmo.seite.keyboard.press('Control+Shift+R');
  // The question itself can fail in the middle of the reload; null then makes the poll ask again.
  await expect.poll(() => stand().catch(() => null)).toMatchObject({ laeuft: true, offen: 0 });
});
