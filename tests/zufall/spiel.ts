import { type EditorStore, neuerEditorStore } from '../../src/editor/store/store.ts';
import { gleich } from '../../src/lib/projekt/gleich.ts';
import type { Projekt } from '../../src/lib/projekt/typen.ts';
import { BERUEHRUNG } from '../../src/lib/zeitachse/platzierung.ts';
import { sequenzSichern } from '../../src/lib/zeitachse/sequenzen.ts';
import { ausDemTakt, type Drehtag, drehtag, GLEICHLAUF } from './drehtag.ts';
import { verstoss } from './gesetze.ts';
import { TATEN, type Wurf } from './taten.ts';

/** All that can be edited in a project. Which timeline is open, and what shows of it, is no edit. */
function inhalt(projekt: Projekt) {
  const { aktiveSequenz, settings, tracks, clips, transitions, markers, ...rest } = sequenzSichern(projekt);
  return { ...rest, sequenzen: rest.sequenzen.map(({ ansicht, ...sequenz }) => sequenz) };
}

/** Takes the last steps back and repeats them; gives what is different then. */
function hinUndHer(jetzt: () => EditorStore, vorher: EditorStore): string | null {
  const { project, past } = jetzt();
  const schritte = past.length - vorher.past.length;
  for (let i = 0; i < schritte; i++) jetzt().undo();
  if (schritte > 0 && !gleich(inhalt(jetzt().project), inhalt(vorher.project)))
    return 'Rückgängig gibt etwas anderes zurück';
  for (let i = 0; i < schritte; i++) jetzt().redo();
  return gleich(inhalt(jetzt().project), inhalt(project))
    ? null
    : 'Wiederherstellen gibt etwas anderes zurück';
}

/** Does one thing after another with a talk. Gives the first fault with the steps that led there; null without one. */
export async function spielen(tag: Drehtag, wuerfe: readonly Wurf[]): Promise<string | null> {
  const store = neuerEditorStore();
  const jetzt = store.getState;
  jetzt().loadProject(drehtag(tag), null);
  jetzt().aufnahmenMerken();
  const verlauf: string[] = [];
  for (const wurf of wuerfe) {
    // What the program has just said stands until its command is over.
    await null;
    const vorher = jetzt();
    const tat = TATEN[wurf.tat]!;
    tat.tun(vorher, wurf, jetzt);
    jetzt().gesteBeenden();
    const nachher = jetzt();
    if (nachher.project === vorher.project) continue;
    verlauf.push(`${wurf.tat} (${wurf.n}, ${wurf.m}, ${wurf.x}): ${nachher.statusMessage}`);
    const fehler = hinUndHer(jetzt, vorher) ?? verstoss({ vorher, nachher }, tat);
    if (fehler) return [...verlauf, fehler].join('\n');
    // What follows begins well in step again: at another tempo the least fault would last longer.
    while (jetzt().past.length && ausDemTakt(jetzt().project, GLEICHLAUF / 2, BERUEHRUNG)) jetzt().undo();
  }
  return null;
}
