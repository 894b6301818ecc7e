import { velmo } from '../../bruecke/zugang.ts';
import { KACHELBILD } from '../../lib/effekte/filterschritte.ts';
import { schnellFarbFilter } from '../../lib/effekte/looks.ts';
import { gradeAktiv } from '../../lib/farbe/aktiv.ts';
import { wuerfelOhne, wuerfelText } from '../../lib/farbe/cubetext.ts';
import { mitGezeigtemGrade } from '../../lib/farbe/farbziel.ts';
import { gradeVoll } from '../../lib/farbe/gradewerte.ts';
import { gradeKette } from '../../lib/farbe/kette.ts';
import { EINFACH_NEUTRAL, gezeigterLook, lookGesetzt } from '../../lib/looks/einfachlook.ts';
import type { Clip, Filterwerte } from '../../lib/projekt/typen.ts';
import { gesichert } from '../programm/gesichert.ts';
import { jaFragen, textFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import type { EigenerFilter } from '../store/zustand.ts';
import { gesehenesBild } from '../wiedergabe/gesehen.ts';

/** The user's own filters: whole grades under a name, which every project offers. */

const NAME_LAENGE = 60;
const BILD_HOEHE = 240;
const BILD_BREITE = 180;
const JPEG = 0.8;

/** What of a clip a filter keeps. */
function farbenVon(clip: Clip): Filterwerte {
  const { grade, gradeKnoten } = clip;
  const farbe = gezeigterLook(clip);
  return structuredClone({
    grade: gradeVoll(grade),
    ...(gradeKnoten?.length && { gradeKnoten }),
    ...(lookGesetzt(farbe) && { farbe: { ...EINFACH_NEUTRAL, ...farbe } }),
  });
}

/** A small picture of a clip with a filter; null when it has none. */
async function filterBildRechnen(clip: Clip, filter: EigenerFilter): Promise<string | null> {
  const medium = editorStore.getState().project.assets[clip.assetId ?? ''];
  const mitte = clip.in + (clip.out - clip.in) / 2;
  const bild = medium && (await gesehenesBild(clip, medium, mitte, BILD_HOEHE, filter).catch(() => null));
  if (!bild) return null;
  const ganz = new OffscreenCanvas(bild.width, bild.height);
  ganz.getContext('2d')!.putImageData(bild, 0, 0);
  const klein = document.createElement('canvas');
  const hoehe = Math.max(1, Math.round((bild.height / bild.width) * BILD_BREITE));
  Object.assign(klein, { width: BILD_BREITE, height: hoehe });
  const stift = klein.getContext('2d')!;
  stift.filter = schnellFarbFilter(filter, KACHELBILD);
  stift.drawImage(ganz, 0, 0, BILD_BREITE, hoehe);
  return klein.toDataURL('image/jpeg', JPEG);
}

/** Takes over the list that the host has kept; false when it couldn't. */
async function uebernehmen(anfrage: Promise<EigenerFilter[]>): Promise<boolean> {
  const liste = await gesichert(anfrage);
  if (liste) editorStore.getState().setEigeneFilter(liste);
  return liste !== undefined;
}

/** Stores a filter with a picture of it; false when that failed. */
async function ablegen(clip: Clip, filter: EigenerFilter): Promise<boolean> {
  const eintrag = { ...filter, bild: await filterBildRechnen(clip, filter) };
  return uebernehmen(velmo!.eigenfilterSpeichern(eintrag));
}

/** The clip as it shows now: the user may go on while he is asked for something. */
const gezeigt = (clip: Clip) => mitGezeigtemGrade(clip, editorStore.getState().playhead);

/** Keeps the grade that a clip shows as a filter under a name that the user gives. */
export async function eigenenFilterSpeichern(quelle: Clip): Promise<EigenerFilter | null> {
  const { setStatus, eigeneFilter } = editorStore.getState();
  if (!velmo) return null;
  const clip = gezeigt(quelle);
  if (!gradeAktiv(gradeKette(clip)) && !lookGesetzt(gezeigterLook(clip))) {
    setStatus('Dieser Clip hat noch kein Grading – erst Farben einstellen, dann speichern.');
    return null;
  }
  const name = await textFragen('Filter speichern', `Mein Filter ${eigeneFilter.length + 1}`, {
    text: 'Unter diesem Namen liegt der Filter danach in jedem Projekt unter Filter → Eigene.',
    platzhalter: 'z. B. Warm Hautton',
    jaWort: 'Speichern',
  });
  if (!name?.trim()) return null;
  const erstellt = Date.now();
  const filter = {
    id: `ef${erstellt.toString(36)}${Math.random().toString(36).slice(2, 5)}`,
    name: name.trim().slice(0, NAME_LAENGE),
    erstellt,
    ...farbenVon(clip),
  };
  if (!(await ablegen(clip, filter))) return null;
  setStatus(`Filter „${filter.name}" gespeichert – zu finden unter Filter → Eigene.`);
  return filter;
}

/** Puts the grade that a clip shows in the place of that of a filter. */
export async function eigenenFilterUeberschreiben(filter: EigenerFilter, quelle: Clip): Promise<void> {
  const { id, name, erstellt } = filter;
  const clip = gezeigt(quelle);
  const frage = `„${name}" mit dem aktuellen Grading überschreiben?`;
  if (!velmo || !(await jaFragen(frage, { jaWort: 'Überschreiben' }))) return;
  if (await ablegen(clip, { id, name, erstellt, ...farbenVon(clip) }))
    editorStore.getState().setStatus(`Filter „${name}" aktualisiert.`);
}

/** Gives a filter another name. */
export async function eigenenFilterUmbenennen({ id, name }: EigenerFilter): Promise<void> {
  const neu = (await textFragen('Filter umbenennen', name, { jaWort: 'Umbenennen' }))?.trim();
  if (neu && velmo) await uebernehmen(velmo.eigenfilterUmbenennen(id, neu));
}

/** Deletes a filter; clips that have it keep their colours. */
export async function eigenenFilterLoeschen({ id, name }: EigenerFilter): Promise<void> {
  const text = 'Clips, auf denen er schon liegt, behalten ihre Farben.';
  const ja = await jaFragen(`Filter „${name}" löschen?`, { text, jaWort: 'Löschen', gefahr: true });
  if (ja && velmo) await uebernehmen(velmo.eigenfilterLoeschen(id));
}

/** Writes a filter as a colour table that other programs read. */
export async function eigenenFilterAlsLut(filter: EigenerFilter): Promise<void> {
  const pfad = velmo && (await gesichert(velmo.eigenfilterLut(filter.name, wuerfelText(gradeKette(filter)))));
  if (!pfad) return;
  const ohne = wuerfelOhne(filter).join(', ');
  editorStore.getState().setStatus(`LUT gespeichert: ${pfad}${ohne && ` (ohne ${ohne})`}`);
}
