/*
 * Follows one API key from the settings field through a refusal, a dropped connection and a
 * success, then searches for it in the app's replies, the page's HTML, the collected complaints
 * and the files on disk. The service that answers runs under the test's control:
 * `dienst.antworten` is swapped before each connection attempt, and `dienst.gefragt` holds the
 * requests that came in. The steps build on each other, as the address must be stored before the
 * key is tried, and the search comes last.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { mit, sprachdienst } from '../sprachdienst.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

const SCHLUESSEL = 'sk-markierung-0123456789-XyZ9';

/** Holds all temporary files. */
const temp = mkdtempSync(join(tmpdir(), 'velmo-sprachdienst-'));
/**
 * Both stay undefined when the start fails, which is why `afterAll` uses `?.` on them.
 */
let dienst: Awaited<ReturnType<typeof sprachdienst>>;
let velmo: Velmo;

beforeAll(async () => {
  dienst = await sprachdienst();
  // Node loads both modules before the app's own code. The flags are joined by spaces in
  // `NODE_OPTIONS`, so the file URLs matter: they write a space in the path as %20, where a bare
  // one would split the flag. `TMPDIR` sends temporary files to the folder that is searched at the
  // end.
  const vorweg = ['umleitung.mjs', 'schluesselbund.mjs'].map(
    (name) => `--import=${pathToFileURL(join(import.meta.dirname, '..', name))}`,
  );
  velmo = await velmoStarten({ umgebung: { TMPDIR: temp, NODE_OPTIONS: vorweg.join(' ') } });
});

afterAll(async () => {
  await velmo?.beenden();
  dienst?.beenden();
  rmSync(temp, { recursive: true, force: true });
});

/** Files below a folder that hold a text, in either way in which a browser writes it. */
function fundstellen(ordner: string, text: string): string[] {
  // The same text has different bytes in the two encodings: "ab" is 61 62 in UTF-8 and 61 00 62 00
  // in UTF-16. A search for one form would miss the other.
  const formen = [Buffer.from(text), Buffer.from(text, 'utf16le')];
  return readdirSync(ordner, { recursive: true, encoding: 'utf8' }).filter((name) => {
    const pfad = join(ordner, name);
    // A file can vanish between the listing and this look. It then gives undefined instead of an
    // error and is skipped, as folders are.
    if (!statSync(pfad, { throwIfNoEntry: false })?.isFile()) return false;
    const inhalt = readFileSync(pfad);
    return formen.some((form) => inhalt.includes(form));
  });
}

test('a half-typed address gets nothing, and the key is found in no file, reply or report', async () => {
  const { seite } = velmo;
  const klick = (name: string) => seite.getByRole('button', { name, exact: true }).click();
  await seite.getByRole('navigation').getByRole('button', { name: 'Einstellungen' }).click();
  await seite.getByRole('tab', { name: 'Velmi-AI' }).click();
  const adresse = seite.getByRole('textbox', { name: 'Eigene Adresse' });
  const gespeichert = () => seite.evaluate(async () => (await window.velmo!.kiStand()) as { basis?: string });
  // Typing key by key makes the field pass through each unfinished address. None of them may be
  // stored; Enter is what stores it.
  await adresse.pressSequentially(dienst.basis);
  expect((await gespeichert()).basis).toBe('');
  await adresse.press('Enter');
  await expect.poll(async () => (await gespeichert()).basis).toBe(dienst.basis);

  const feld = seite.getByRole('textbox', { name: 'API-Zugang' });
  await feld.pressSequentially(SCHLUESSEL);
  await klick('Anzeigen');
  expect(await feld.getAttribute('type')).toBe('text');
  // The report takes a picture of the window.
  await klick('Bericht');
  expect(await feld.getAttribute('type')).toBe('password');
  await seite.getByRole('textbox', { name: 'Was ist passiert?' }).fill('Probe');
  await klick('Bericht speichern');
  await klick('Fertig');

  await klick('Eintragen');
  await seite.getByText('Zugang verschlüsselt gespeichert').waitFor();
  // The refusal quotes the whole key, so any place that passes the provider's message on unchanged
  // would give the key away in the searches below.
  dienst.antworten = mit(`Incorrect API key provided: ${SCHLUESSEL}`, 401);
  await klick('Verbindung testen');
  await seite.getByText('Der Zugang wurde abgelehnt.').waitFor();
  // Cuts the connection without any reply, which has to lead to another message than the refusal
  // above.
  dienst.antworten = (antwort) => void antwort.destroy();
  await klick('Verbindung testen');
  await seite.getByText('Keine Verbindung zum Anbieter.').waitFor();
  dienst.antworten = mit({ output_text: 'ok' });
  await klick('Verbindung testen');
  await seite.getByText('Verbindung steht. Antwort: „ok"').waitFor();
  // The set folds repeated requests into one entry. Equality with a set of one therefore means
  // that at least one request came and that each carried the key.
  expect(new Set(dienst.gefragt.map(({ kopf }) => kopf.authorization))).toEqual(
    new Set([`Bearer ${SCHLUESSEL}`]),
  );

  const antworten = await seite.evaluate(async () => [
    await window.velmo!.kiStand(),
    await window.velmo!.kiEinstellen({ budgetTag: 1 }),
    await window.velmo!.kiAnfrage({ anweisung: '', eingabe: 'Ja?' }),
    await window.velmo!.absturzProtokoll(),
    document.documentElement.outerHTML,
  ]);
  // The last four characters do appear, which shows that the replies really speak of this key. The
  // whole key must not.
  expect(JSON.stringify(antworten)).toContain('XyZ9');
  expect(JSON.stringify(antworten)).not.toContain(SCHLUESSEL);

  await velmo.abmelden();
  expect(velmo.klagen.join('\n')).not.toContain(SCHLUESSEL);
  for (const ordner of [velmo.ordner, temp]) expect(fundstellen(ordner, SCHLUESSEL)).toEqual([]);
  // The same search finds the address in `ki-zugang.json`. This keeps the empty results above from
  // passing merely because the search reads nothing.
  expect(fundstellen(velmo.ordner, dienst.basis)).toContainEqual(expect.stringMatching(/ki-zugang\.json$/));
});
