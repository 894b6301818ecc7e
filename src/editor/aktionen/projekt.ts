import { current } from 'immer';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { aufkleberPruefen } from '../../lib/bild/deckel.ts';
import { mitGeaendertenClips } from '../../lib/clip/patchen.ts';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import { auflagenPatches } from '../../lib/formatwechsel/auflagen.ts';
import { bildclips, formatPatches } from '../../lib/formatwechsel/einfach.ts';
import type { Formatwahl, Motivfund } from '../../lib/formatwechsel/typen.ts';
import { type Formatinhalt, formatWechseln } from '../../lib/formatwechsel/wechseln.ts';
import { felderSetzen } from '../../lib/projekt/felder.ts';
import { neuesProjekt, UNBENANNT, vorgabeEinstellungen } from '../../lib/projekt/neu.ts';
import type { Projekt, Projekteinstellungen } from '../../lib/projekt/typen.ts';
import { projektLaden } from '../../lib/projektdatei/laden.ts';
import { alsProjekt } from '../../lib/shorts/alsprojekt.ts';
import { alleSequenzen } from '../../lib/zeitachse/sequenzen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { ANFANGSZOOM, type Sichtzustand } from '../store/zustand.ts';
import { ersterReiter } from './sequenzen.ts';

/** The view on a project that has just been opened: nothing in it may point into the former one. */
const FRISCHE_SICHT: Partial<Sichtzustand> = {
  view: 'editor',
  bereich: 'schnitt',
  leftTab: 'medien',
  bereichStand: {},
  uebernahme: null,
  playhead: 0,
  zoom: ANFANGSZOOM,
  scrollX: 0,
  selectedClipIds: [],
  selectedTransitionId: null,
  activeFolder: null,
  sourceAssetId: null,
  maskeGewaehlt: null,
  farbMaske: null,
  fensterAnzeige: null,
};

/** The open project as a whole: new, load, name and format. */
export function projektAktionen({
  lesen,
  melden,
  warnen,
  commit,
  commitRegel,
  nachtragen,
  einsetzen,
}: Schreibweg) {
  return {
    /** Opens an empty project in the format of a preset, or in the standard one. */
    newProject(vorgabe?: string) {
      const projekt = { ...neuesProjekt(), settings: vorgabeEinstellungen(vorgabe) };
      einsetzen(projekt, { ...FRISCHE_SICHT, statusMessage: 'Neues Projekt angelegt.' });
    },

    /**
     * Opens the record of a project file. A record that can't be opened leaves the open project as it is.
     * `schaden` says what a damaged file has lost; callers that write their own status line keep it there. `ungesichert`
     * is a record that has more than the file.
     */
    loadProject(
      daten: unknown,
      filePath: string | null,
      ungesichert = false,
    ): Ergebnis<{ schaden: string | null }> {
      const geladen = projektLaden(daten, filePath);
      if (!geladen.ok) {
        warnen(geladen.fehler);
        return geladen;
      }
      const { projekt, bereichStand, ergaenzt, schaden } = geladen;
      const { bereich = 'schnitt' } = projekt;
      const statusMessage = [ergaenzt, schaden].filter(Boolean).join(' ');
      einsetzen(
        projekt,
        {
          ...FRISCHE_SICHT,
          bereich,
          leftTab: ersterReiter(bereich, 'medien'),
          bereichStand,
          ...(statusMessage && { statusMessage }),
        },
        ungesichert,
      );
      return { ok: true, schaden };
    },

    /**
     * Opens a short as a project of its own, which no file holds yet; with `pruefen` it only says what that would be.
     * The caller first makes room for it.
     */
    shortAlsProjekt(id: string, { pruefen = false } = {}) {
      const { project, dirty } = lesen();
      const short = alleSequenzen(project).find((sequenz) => sequenz.id === id);
      if (!short) return { ok: false, text: 'Diesen Short gibt es nicht mehr.', dirty, medien: 0, clips: 0 };
      const neues = alsProjekt(project, short);
      const umfang = { medien: Object.keys(neues.assets).length, clips: short.clips.length };
      if (pruefen) {
        const text = `„${neues.name}" wird als eigenes Projekt geöffnet: ${umfang.clips} Clip(s), ${umfang.medien} Medium/Medien.`;
        return { ok: true, text, dirty, ...umfang };
      }
      const text = `„${neues.name}" ist jetzt ein eigenes Projekt.`;
      einsetzen(neues, { ...FRISCHE_SICHT, statusMessage: `${text} Noch nicht gespeichert.` }, true);
      return { ok: true, text, dirty: true, ...umfang };
    },

    renameProject(name: string) {
      commit((projekt) => {
        projekt.name = name;
      });
    },

    /** Names a project after its first film, unless the user has named it. */
    projektTaufen(name: string) {
      commit((projekt) => {
        if (projekt.name === UNBENANNT) projekt.name = name;
      });
    },

    /** Notes that a project file got another place and name, or none, if that project is still loaded. */
    projektVerlegt(pfad: string, neu: { path: string; name: string } | null) {
      if (lesen().project.filePath !== pfad) return;
      nachtragen('filePath', () => neu?.path ?? null);
      if (neu) nachtragen('name', () => neu.name);
    },

    /** Forgets a project whose file was thrown away, if it is still loaded: nothing may write it again. */
    projektVergessen(pfad: string) {
      const stand = lesen();
      if (stand.project.filePath !== pfad) return;
      const leer = neuesProjekt();
      einsetzen(leer, { ...FRISCHE_SICHT, view: stand.view });
    },

    setSettings(felder: Partial<Projekteinstellungen>) {
      commit((projekt) => felderSetzen(projekt.settings, felder));
    },

    /** Gives the open timeline another frame size and fits the clips into it that nobody has moved. */
    formatSetzen(breite: number, hoehe: number) {
      const { width, height } = lesen().project.settings;
      if (width === breite && height === hoehe) return;
      const { patches, eigene } = commitRegel((projekt) => {
        const patches = formatPatches(projekt, breite, hoehe);
        const settings = { ...projekt.settings, width: breite, height: hoehe };
        const auflagen = auflagenPatches(projekt, { b: breite, h: hoehe });
        return {
          projekt: { ...mitGeaendertenClips(projekt, [...patches, ...auflagen]), settings },
          patches,
          eigene: bildclips(projekt).length - patches.length,
        };
      });
      melden(
        [
          `Format ${breite}×${hoehe}`,
          patches.length ? ` – ${patches.length} Clip(s) neu eingepasst. Strg+Z macht es rückgängig.` : '.',
          eigene ? ` ${mitWort(eigene, 'Clip', 'Clips')} mit eigener Lage bitte prüfen.` : '',
          ` ${aufkleberPruefen(lesen().project)}`,
        ]
          .join('')
          .trim(),
      );
    },

    /**
     * Gives the open timeline another format and lays every clip anew, by what was found in the pictures. Each state
     * that the change goes to gets its own places.
     */
    formatWechseln(wahl: Formatwahl, funde: readonly Motivfund[]) {
      commit((projekt) => {
        const { clips, settings } = formatWechseln(current<Formatinhalt>(projekt), wahl, funde);
        Object.assign(projekt, { clips, settings });
      });
    },

    /** Takes over the content that a tool has worked out for the open timeline, and its media. */
    projektErsetzen(
      {
        settings,
        clips,
        tracks,
        transitions,
        assets,
      }: Pick<Projekt, 'settings' | 'clips' | 'tracks' | 'transitions' | 'assets'>,
      status?: string,
    ) {
      commit((projekt) => {
        Object.assign(projekt, { settings, clips, tracks, transitions, assets });
      });
      if (status) melden(status);
    },
  };
}
