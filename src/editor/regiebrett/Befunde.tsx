/*
 * Explains the result of a run in words. With no ad at all, the causes are listed, with duplicates
 * removed; in either case the suspected wrong roles come as boxes, followed by a fold with the
 * counts and hints. All of it is read from the stored result, except the recordings per role,
 * which come from the current project. The one thing that changes the project is the button that
 * moves suspected recordings to the scenes.
 */
import { aufgezaehlt } from '../../lib/anzeige/zahlen.ts';
import type { AdsErgebnis, Rollenverdacht } from '../../lib/projekt/anzeigentypen.ts';
import { OHNE_HAUPTTEIL } from '../../lib/regie/anzeigenplaner.ts';
import { bausteineFehlen, bausteineVon } from '../../lib/regie/bausteine.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Kasten } from '../../ui/Kasten.tsx';
import { Klappe } from '../../ui/Klappe.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';

/**
 * So many hints are shown beside finished ads; without any ad the limit doesn't apply.
 */
const HINWEISE = 4;
/**
 * Counts different reasons, not discarded combinations, because duplicates are removed first.
 */
const VERWORFENE = 6;

/** Recordings of which the same is said, side by side. */
function zusammen(verdacht: readonly Rollenverdacht[]): Rollenverdacht[][] {
  // A map keeps the order of insertion, so the groups appear in the order of their first
  // recording.
  const gruppen = new Map<string, Rollenverdacht[]>();
  for (const eintrag of verdacht) {
    // The name is cut out of the reason, so that sentences which differ only by it get the same
    // key. For the names a.mp4 and b.mp4, "a.mp4 has no speech" and "b.mp4 has no speech" both
    // become " has no speech". Only the first occurrence is removed.
    const aussage = eintrag.grund.replace(eintrag.name, '');
    gruppen.set(aussage, [...(gruppen.get(aussage) ?? []), eintrag]);
  }
  return [...gruppen.values()];
}

/** Why there is no ad, and what helps. */
export function Ursachen({ ergebnis: { verworfen, grenzen } }: { ergebnis: AdsErgebnis }) {
  const bausteine = bausteineVon({ bausteine: useEditor(({ project }) => project.bausteine) });
  // Keeps the first entry of each reason. Many combinations fail for the same one, and the reason
  // is also the key of its paragraph, which has to be unique.
  const gruende = verworfen.filter(
    ({ grund }, i) => verworfen.findIndex((eine) => eine.grund === grund) === i,
  );
  // The limits only step in when no reason is left to show. The advice on length and tolerance is
  // left out if a limit says that the main part is missing, since other settings wouldn't help
  // there.
  return (
    <Kasten art="warnung">
      {gruende.slice(0, VERWORFENE).map(({ ansatz, grund }) => (
        <p key={grund}>
          nicht genommen — {ansatz}: {grund}
        </p>
      ))}
      {!gruende.length && grenzen.map((grenze) => <p key={grenze}>{grenze}</p>)}
      {bausteineFehlen(bausteine).map((satz) => (
        <p key={satz}>{satz}</p>
      ))}
      {!grenzen.some((grenze) => Object.values(OHNE_HAUPTTEIL).includes(grenze)) && (
        <p>
          Nichts davon lag innerhalb deiner Vorgaben. Über „Einstellungen ändern" kannst du Länge, Spielraum
          oder Anzahl anpassen und es erneut versuchen.
        </p>
      )}
    </Kasten>
  );
}

/** What the run has found out about the material, and how it came to its result. */
export function Befunde({ ergebnis, alle }: { ergebnis: AdsErgebnis; alle: boolean }) {
  const { geprueft, gueltig, verworfen, verdacht, grenzen } = ergebnis;
  // Hints that repeat a suspicion word for word are dropped, as the boxes above already say them.
  // Without any ad the limits count as said too.
  const schonGesagt = new Set([...verdacht.map(({ grund }) => grund), ...(alle ? grenzen : [])]);
  const hinweise = ergebnis.hinweise.filter((hinweis) => !schonGesagt.has(hinweis));
  return (
    <>
      {zusammen(verdacht).map((gleiche) => (
        <Verdacht key={gleiche[0]!.assetId} gleiche={gleiche} />
      ))}
      <Klappe titel="Wie es dazu kam" kurz={`${geprueft} geprüft, ${gueltig} gültig`}>
        <Hinweis>
          {geprueft} Zusammenstellung(en) geprüft, {gueltig} gültig
          {verworfen.length > 0 && ` · ${verworfen.length} nicht genommen`}
        </Hinweis>
        {(alle ? hinweise : hinweise.slice(0, HINWEISE)).map((hinweis) => (
          <Hinweis key={hinweis}>{hinweis}</Hinweis>
        ))}
        {grenzen.map((grenze) => (
          <Hinweis key={grenze}>{grenze}</Hinweis>
        ))}
      </Klappe>
    </>
  );
}

/** Recordings that seem to lie in the wrong role, for the same reason. */
function Verdacht({ gleiche }: { gleiche: readonly Rollenverdacht[] }) {
  // The cast to a tuple with at least one entry holds because a group is only created together
  // with its first recording. That entry speaks for the group: its reason is shown, and its
  // suggestion and role decide on the button.
  const [{ name, grund, vorschlag, rolle }, ...weitere] = gleiche as [Rollenverdacht, ...Rollenverdacht[]];
  // Moves the whole group in one call, not just the recording named first. The result on screen
  // stays as it is; the status line says that the change counts from the next run.
  function umsortieren() {
    const { bausteineZuordnen, setStatus } = editorStore.getState();
    bausteineZuordnen(
      'broll',
      gleiche.map(({ assetId }) => assetId),
    );
    setStatus(
      weitere.length
        ? `${gleiche.length} Aufnahmen liegen jetzt bei den Anwendungsszenen. Beim nächsten Generieren werden sie als Bild verwendet.`
        : `„${name}" liegt jetzt bei den Anwendungsszenen. Beim nächsten Generieren wird sie als Bild verwendet.`,
    );
  }
  return (
    <Kasten art="warnung">
      <p>{grund}</p>
      {weitere.length > 0 && <p>Ebenso: {aufgezaehlt(weitere.map((eine) => eine.name))}.</p>}
      {vorschlag === 'broll' && rolle !== 'broll' && (
        <Knopf groesse="klein" onClick={umsortieren}>
          Als Anwendungsszene einsortieren
        </Knopf>
      )}
    </Kasten>
  );
}
