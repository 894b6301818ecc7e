import { CLIP_GRUNDWERTE } from '../clip/neu.ts';
import type { Ergebnis } from '../ergebnis.ts';
import { leereBausteine } from '../regie/bausteine.ts';
import { sequenzId } from '../zeitachse/sequenzen.ts';
import { ansichtLesen } from './ansichten.ts';
import { PROJEKT_VORGABEN, STANDARD_VORGABE } from './neu.ts';
import type {
  Clip,
  Marker,
  Medienordner,
  Medium,
  Projekt,
  Projekteinstellungen,
  Sequenz,
  Spur,
  Uebergang,
} from './typen.ts';

type Datensatz = Record<string, unknown>;

const istText = (wert: unknown): wert is string => typeof wert === 'string';
const istDatensatz = (wert: unknown): wert is Datensatz =>
  typeof wert === 'object' && wert !== null && !Array.isArray(wert);

/**
 * Fields of clips prepared for the export. They become text of the render's command line, so a project
 * file has no say in them.
 */
const NUR_IM_EXPORT = [
  'eingang',
  'rauschFilter',
  'gradeCube',
  'gradeStufen',
  'gradeUebergangA',
  'gradeUebergangB',
  'gradeUebergangU0',
  'gradeUebergangU1',
  'farbWuerfel',
  'farbUebergang',
  'vfxOrdner',
  'vfxFps',
  'image',
  'imageKasten',
  'renderedText',
];

/** Optional clip fields that readers walk through without looking first. */
const CLIP_BEHAELTER = {
  liste: ['tempoKurve', 'gradeKnoten', 'farbKf', 'effekte', 'vfx', 'masken', 'zuschnittKf'],
  datensatz: ['text', 'sticker', 'animation', 'kf', 'farbe', 'effektStaerke', 'zuschnitt', 'platz', 'eq'],
};

/** The record with a base value wherever a value of that kind is missing; a sound one stays itself. */
function mitGrundwerten(wert: Datensatz, grundwerte: Datensatz): Datensatz {
  const fehlende = Object.entries(grundwerte).filter(
    ([feld, grundwert]) =>
      typeof wert[feld] !== typeof grundwert ||
      (typeof grundwert === 'number' && !Number.isFinite(wert[feld])),
  );
  return fehlende.length ? { ...wert, ...Object.fromEntries(fehlende) } : wert;
}

/** Whether the record has these fields: texts with content and finite numbers. */
function hat(wert: Datensatz, texte: string[], zahlen: string[] = []): boolean {
  return (
    texte.every((feld) => istText(wert[feld]) && wert[feld]) &&
    zahlen.every((feld) => Number.isFinite(wert[feld]))
  );
}

function clipLesen(wert: Datensatz): Clip | null {
  if (!hat(wert, ['id', 'type', 'trackId'], ['start', 'in', 'out'])) return null;
  const unbrauchbar = [
    ...NUR_IM_EXPORT.filter((feld) => feld in wert),
    ...CLIP_BEHAELTER.liste.filter((feld) => feld in wert && !Array.isArray(wert[feld])),
    ...CLIP_BEHAELTER.datensatz.filter((feld) => feld in wert && !istDatensatz(wert[feld])),
  ];
  const clip = unbrauchbar.length ? { ...wert } : wert;
  for (const feld of unbrauchbar) delete clip[feld];
  return mitGrundwerten(clip, CLIP_GRUNDWERTE) as unknown as Clip;
}

function spurLesen(wert: Datensatz): Spur | null {
  if (!hat(wert, ['id'], ['index']) || (wert.kind !== 'video' && wert.kind !== 'audio')) return null;
  return mitGrundwerten(wert, {
    name: '',
    height: 56,
    muted: false,
    hidden: false,
    locked: false,
  }) as unknown as Spur;
}

function mediumLesen(wert: Datensatz): Medium | null {
  if (!hat(wert, ['id', 'path'])) return null;
  return mitGrundwerten(wert, { name: '', duration: 0, width: 0, height: 0, fps: 30 }) as unknown as Medium;
}

/** Reads lists record by record and counts those that are beyond use. */
function leser() {
  let ausgelassen = 0;

  function liste<T>(wert: unknown, lesen: (eintrag: Datensatz) => T | null): T[] {
    if (!Array.isArray(wert)) return [];
    const gelesene = wert.map((eintrag) => (istDatensatz(eintrag) ? lesen(eintrag) : null));
    const brauchbare = gelesene.filter((eintrag) => eintrag !== null);
    ausgelassen += gelesene.length - brauchbare.length;
    return brauchbare;
  }

  /** What a project and each of its timelines have in common. */
  function inhalt(wert: Datensatz) {
    const settings = istDatensatz(wert.settings) ? wert.settings : {};
    return {
      settings: mitGrundwerten(
        settings,
        PROJEKT_VORGABEN[STANDARD_VORGABE],
      ) as unknown as Projekteinstellungen,
      tracks: liste(wert.tracks, spurLesen),
      clips: liste(wert.clips, clipLesen),
      transitions: liste(wert.transitions, (eintrag) =>
        hat(eintrag, ['id', 'aClipId', 'bClipId', 'type'], ['duration'])
          ? (eintrag as unknown as Uebergang)
          : null,
      ),
      markers: liste(wert.markers, (eintrag) =>
        hat(eintrag, ['id'], ['time']) ? (eintrag as unknown as Marker) : null,
      ),
    };
  }

  function sequenz(wert: Datensatz): Sequenz {
    const { ansicht, ...felder } = mitGrundwerten(wert, { id: sequenzId(), name: 'Zeitachse' });
    return {
      ...(felder as unknown as Sequenz),
      ...inhalt(wert),
      art: wert.art === 'short' ? 'short' : 'haupt',
      ...(istDatensatz(ansicht) && { ansicht: ansichtLesen(ansicht) }),
    };
  }

  return { liste, inhalt, sequenz, ausgelassen: () => ausgelassen };
}

/**
 * Checks a record from a project file. What is no project is refused; in a project, records beyond use
 * are left out and counted, because one broken clip must not lock someone out of the rest.
 */
export function projektPruefen(wert: unknown): Ergebnis<{ projekt: Projekt; ausgelassen: number }> {
  if (
    !istDatensatz(wert) ||
    !istDatensatz(wert.settings) ||
    !istDatensatz(wert.assets) ||
    !Array.isArray(wert.tracks) ||
    !Array.isArray(wert.clips)
  ) {
    return {
      ok: false,
      fehler:
        'Diese Datei enthält kein vollständiges Velmo-Projekt. Liegt daneben eine mit der Endung „.sicherung", ist das die vorige Fassung.',
    };
  }
  const { liste, inhalt, sequenz, ausgelassen } = leser();
  const medien = liste(
    Object.entries(wert.assets).map(([id, medium]) => (istDatensatz(medium) ? { ...medium, id } : medium)),
    mediumLesen,
  );
  const { sequenzen, aktiveSequenz, bausteine, ...felder } = mitGrundwerten(wert, {
    version: 1,
    name: 'Unbenanntes Projekt',
  });
  const projekt = {
    ...felder,
    ...inhalt(wert),
    assets: Object.fromEntries(medien.map((medium) => [medium.id, medium])),
    folders: liste(wert.folders, (eintrag) =>
      hat(eintrag, ['id', 'name']) ? (eintrag as unknown as Medienordner) : null,
    ),
    ...(Array.isArray(sequenzen) && { sequenzen: liste(sequenzen, sequenz) }),
    ...(istText(aktiveSequenz) && { aktiveSequenz }),
    ...(istDatensatz(bausteine) && { bausteine: { ...leereBausteine(), ...bausteine } }),
  } as Projekt;
  return { ok: true, projekt, ausgelassen: ausgelassen() };
}
