/*
 * Runs the self-test step by step and collects its points in one list, from system and display to
 * encoders and start time. The values come from the bridge, the browser and `farbmessung.ts`;
 * `bewertung.ts` turns most of them into points, and `alsText` writes the report from the finished
 * list. The order matters in one place: the processor's time is taken before the card's, because
 * the card is judged against it.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { bildGlRoh, bildGlStand } from '../../zeichnen/farbe/farbrechner.ts';
import { editorStore, neuerEditorStore } from '../store/store.ts';
import { alsText, type Messpunkt, type Selbsttestbericht } from './bericht.ts';
import {
  encoderPunkte,
  fensterPunkt,
  kartenPunkte,
  prozessorPunkt,
  schrittPunkt,
  skalierungPunkt,
  startPunkt,
  systemPunkte,
  vorschauPunkt,
} from './bewertung.ts';
import { karteMessen, mittel, PRUEFMASS, prozessorMessen, pruefWuerfel } from './farbmessung.ts';

export { alsText };

const SCHREIBLAEUFE = 40;

/** What a measurement gives, or null when it fails: the others go on. */
async function versuch<T>(messen: () => T | Promise<T>): Promise<T | null> {
  try {
    // The `await` has to stay inside the `try`: without it a rejected promise would get past the
    // `catch`.
    return await messen();
  } catch {
    return null;
  }
}

/** Measures what decides whether Velmo runs well on this machine. */
export async function selbsttest(
  melden?: (text: string, prozent: number) => void,
): Promise<Selbsttestbericht> {
  const punkte: Messpunkt[] = [];
  const schritt = async (text: string, prozent: number) => {
    // An error in the caller's progress display must not end the test either.
    await versuch(() => melden?.(text, prozent));
    // The text has to be seen before a measurement holds the window up.
    await new Promise((weiter) => setTimeout(weiter, 30));
  };

  await schritt('System wird gelesen…', 4);
  const system = await versuch(() => velmo?.systemPruefen());
  // A reading without `ok` counts as none; the browser's own platform name then stands in.
  punkte.push(...systemPunkte(system?.ok ? system : null, navigator.platform));

  await schritt('Bildschirm wird gemessen…', 10);
  punkte.push(
    skalierungPunkt(window.devicePixelRatio || 1),
    fensterPunkt([innerWidth, innerHeight], [screen.width, screen.height]),
  );

  await schritt('Grafikkarte wird geprüft…', 18);
  // A failed query is reported like a machine without usable WebGL.
  const stand = (await versuch(bildGlStand)) ?? { da: false, anAus: 'aus' };
  const treiber = (await versuch(grafiktreiber)) ?? 'nicht verfügbar';
  punkte.push({ name: 'Grafiktreiber', wert: treiber, art: 'info' }, vorschauPunkt(stand));

  await schritt('Farbkorrektur wird gemessen…', 28);
  const wuerfel = pruefWuerfel();
  const cpuMs = await versuch(() => prozessorMessen(wuerfel));
  if (cpuMs !== null) punkte.push(prozessorPunkt(cpuMs, PRUEFMASS));

  await schritt('Grafikkarte wird gemessen…', 40);
  const karte = await versuch(bildGlRoh);
  // No card, no points. A card whose measurement fails gives null, which becomes two hints. If the
  // processor's time is missing, 0 takes its place, so the card can't count as faster than
  // something unmeasured.
  if (karte) punkte.push(...kartenPunkte(await versuch(() => karteMessen(karte, wuerfel)), cpuMs ?? 0));

  await schritt('Bearbeitung wird gemessen…', 55);
  punkte.push(schrittPunkt(await versuch(schrittMessen)));

  await schritt('Hardware-Encoder werden ausprobiert…', 68);
  // Not done with `versuch`, because the error's words go into the report as a note. Without a
  // bridge there is no answer, and no encoder point is added.
  try {
    const encoder = await velmo?.beschleuniger(true);
    if (encoder) punkte.push(...encoderPunkte(encoder));
  } catch (fehler) {
    const notiz = fehlerworte(fehler);
    punkte.push({ name: 'Hardware-Encoder', wert: 'Prüfung fehlgeschlagen', art: 'hinweis', notiz });
  }

  await schritt('Startdauer wird abgelesen…', 90);
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  // The browser counts this time from the start of the navigation and leaves it at 0 until the
  // event has ended, so a missing value adds no point.
  if (start?.domContentLoadedEventEnd) punkte.push(startPunkt(start.domContentLoadedEventEnd));

  await schritt('Bericht wird geschrieben…', 96);
  const info = await versuch(() => velmo?.info());
  const bericht = {
    zeit: new Date().toISOString(),
    fassung: info?.anzeige || info?.version || '',
    punkte,
  };
  return { ...bericht, text: alsText(bericht) };
}

function grafiktreiber(): string {
  const flaeche = new OffscreenCanvas(1, 1);
  const gl = flaeche.getContext('webgl2') ?? new OffscreenCanvas(1, 1).getContext('webgl');
  if (!gl) return 'nicht verfügbar';
  const auskunft = gl.getExtension('WEBGL_debug_renderer_info');
  // Without the extension this is null, and the answer says only that WebGL exists.
  const name = auskunft && gl.getParameter(auskunft.UNMASKED_RENDERER_WEBGL);
  // A window may only hold a few of them.
  gl.getExtension('WEBGL_lose_context')?.loseContext();
  return name ? String(name) : 'WebGL vorhanden';
}

/** Moves the first clip in a copy of the project: the open one keeps its history and stays saved. */
function schrittMessen(): { ms: number; clips: number } | null {
  const { project } = editorStore.getState();
  const [clip] = project.clips;
  // Without a clip there is nothing to move; `schrittPunkt` turns the null into a request to
  // repeat the test with a project open.
  if (!clip) return null;
  const probe = neuerEditorStore();
  probe.getState().loadProject(project, null);
  const { patchClip } = probe.getState();
  // `k % 5` shifts the start by 0 to 0.04, so each counted step writes another value than the one
  // before: from 2 it goes 2.00, 2.01 up to 2.04 and back to 2.00. `mittel` calls it 41 times and
  // counts the last 40.
  const ms = mittel(SCHREIBLAEUFE, (k) => patchClip(clip.id, { start: clip.start + (k % 5) * 0.01 }));
  return { ms, clips: project.clips.length };
}
