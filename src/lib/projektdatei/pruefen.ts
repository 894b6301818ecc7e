/*
 * Reads an unknown value into a project by rules that are nested like the data: small readers for
 * tracks, transitions, media and timelines are put together into `projekt`, which `projektPruefen`
 * runs. A reader returns the value it accepts or undefined, and reports lost entries through the
 * callback `verloren`, which is handed down through the levels. `sonst` marks where a fallback
 * replaces a bad value; without one, a bad required field costs the record around it.
 */
import { istDatensatz } from '../datensatz.ts';
import type { Ergebnis } from '../ergebnis.ts';
import { quellFarbeAus } from '../medien/quellfarbe.ts';
import type { Projektfarbe, Quellfarbe } from '../projekt/farbtypen.ts';
import { PROJEKT_VORGABEN, STANDARD_VORGABE, UNBENANNT, vorgabeEinstellungen } from '../projekt/neu.ts';
import {
  ARBEITSBEREICHE,
  type Bausteinrolle,
  type Marker,
  type Medienordner,
  type Medium,
  type Projekt,
  type Projekteinstellungen,
  type Sequenz,
  type Spur,
  type Tonpegel,
  type Uebergang,
} from '../projekt/typen.ts';
import { leereBausteine } from '../regie/bausteine.ts';
import { sequenzId } from '../zeitachse/sequenzen.ts';
import { ansichtLesen } from './ansichten.ts';
import { clip } from './clipform.ts';
import {
  bild,
  datensatz,
  eines,
  grundwerte,
  hoechstens,
  karte,
  kennung,
  liste,
  mitEigenenIds,
  schalter,
  sonst,
  text,
  ungelesen,
  zahl,
  zahlIn,
} from './form.ts';
import { lernereignis, modellFassung, velmiPaar } from './lernform.ts';
import { bildstellen, messwert, punkte, regieAds } from './regieform.ts';

const VORGABE = PROJEKT_VORGABEN[STANDARD_VORGABE];

/**
 * A height out of range is replaced, not clamped: 1e7 becomes 56, not 400. `kind` has no fallback,
 * so a track of unknown kind is dropped, and `projektLaden` later makes new tracks for its clips.
 */
const spur = datensatz<Spur>(
  {
    id: kennung,
    kind: eines('video', 'audio'),
    // A track taller than the screen would hide all others, and no canvas could hold its clips.
    height: sonst(zahlIn(16, 400), 56),
    ...grundwerte({ name: '', index: 0, muted: false, hidden: false, locked: false }),
  },
  { solo: schalter },
);

/** Sizes and rates outside these bounds no canvas and no encoder could serve. */
const einstellungen = datensatz<Projekteinstellungen>(
  {
    width: sonst(zahlIn(16, 16384), VORGABE.width),
    height: sonst(zahlIn(16, 16384), VORGABE.height),
    fps: sonst(zahlIn(1, 240), VORGABE.fps),
    sampleRate: sonst(zahlIn(8000, 192_000), VORGABE.sampleRate),
  },
  {
    farbe: datensatz<Projektfarbe>(
      { arbeit: text, darstellung: text, ausgabe: text, ausgabeBereich: text },
      {},
    ),
  },
);

const uebergang = datensatz<Uebergang>(
  {
    id: kennung,
    trackId: sonst(text, ''),
    aClipId: kennung,
    bClipId: kennung,
    type: kennung,
    duration: zahl,
  },
  { assetId: sonst<string | null>(kennung, null) },
);

/** What a project and each of its timelines have in common. */
const INHALT = {
  settings: einstellungen,
  tracks: mitEigenenIds(liste(spur)),
  clips: mitEigenenIds(liste(clip)),
  transitions: sonst(mitEigenenIds(liste(uebergang)), []),
  markers: sonst(
    mitEigenenIds(
      liste(datensatz<Marker>({ id: kennung, time: zahl, ...grundwerte({ label: '', color: '' }) }, {})),
    ),
    [],
  ),
};

/**
 * `settings` must stand after `...INHALT` to override it: a timeline with unusable settings gets
 * the default ones, while the project itself has no such fallback.
 */
const sequenz = datensatz<Sequenz>(
  {
    // A timeline without a usable id gets a new one, so that its clips are not lost with it.
    id: (wert, verloren) => kennung(wert, verloren) ?? sequenzId(),
    name: sonst(text, 'Zeitachse'),
    art: sonst(eines('haupt', 'short'), 'haupt'),
    ...INHALT,
    settings: sonst(INHALT.settings, vorgabeEinstellungen()),
  },
  {
    ansicht: (wert) => (istDatensatz(wert) ? ansichtLesen(wert) : undefined),
    quelleSeqId: kennung,
    quelleName: text,
  },
);

/**
 * The base values come first because the rules below replace those for `bereich`, `aufgenommen`
 * and `angenommen`.
 */
const quellfarbe = datensatz<Quellfarbe>(
  {
    ...grundwerte(quellFarbeAus(null)),
    bereich: sonst(eines('tv', 'pc'), 'tv'),
    aufgenommen: sonst<string | null>(text, null),
    hdrMeta: (wert) => (istDatensatz(wert) ? { mastering: wert.mastering, licht: wert.licht } : null),
    angenommen: sonst(liste(text), []),
  },
  { gamut: text, vonHand: eines<true>(true) },
);

const medium = datensatz<Medium>(
  {
    id: kennung,
    kind: sonst(eines('video', 'audio', 'image', 'other'), 'other'),
    ...grundwerte({
      path: '',
      name: '',
      duration: 0,
      width: 0,
      height: 0,
      fps: 30,
      hasAudio: false,
      hasVideo: false,
      hasAlpha: false,
      sampleRate: 0,
      sizeBytes: 0,
      inhaltAbdruck: '',
      cacheV: 0,
    }),
    thumb: sonst<string | null>(bild, null),
    proxy: sonst<string | null>(text, null),
    hdr: sonst<Medium['hdr']>(eines('hlg', 'pq'), null),
    folderId: sonst<string | null>(kennung, null),
  },
  {
    farbe: quellfarbe,
    aufnahme: kennung,
    peaks: liste(zahl),
    pegel: datensatz<Tonpegel>({ laut: zahl, leise: zahl }, {}),
    redet: schalter,
    strip: liste(sonst<string | null>(bild, null)),
    seiten: eines('gemeinsam', 'getrennt'),
    beats: liste(zahl),
    bpm: zahl,
    relPfad: text,
    isTransition: eines<true>(true),
    lufs: messwert,
    spitze: messwert,
    // Null is a valid value here, but `liste` takes only lists, so it has to be let through
    // beforehand.
    bildFarbe: (wert, verloren) => (wert === null ? null : liste(zahl)(wert, verloren)),
    bildPunkte: punkte,
    bildStellen: bildstellen,
    bildBegriffe: text,
    bildBefund: text,
    // Null is kept as for `bildFarbe`. A point needs both coordinates from 0 to 1; one with x =
    // 1.2 is rejected, not moved to the edge.
    motiv: (wert, verloren) =>
      wert === null
        ? null
        : datensatz<{ x: number; y: number }>({ x: zahlIn(0, 1), y: zahlIn(0, 1) }, {})(wert, verloren),
  },
);

/** All of them show at once. */
const ORDNER = 2000;

const projekt = datensatz<Projekt>(
  {
    version: sonst(zahl, 1),
    name: sonst(text, UNBENANNT),
    // The key decides over the `id` inside: under `a_1`, a medium that calls itself `x` becomes
    // `a_1`. Only such a record is copied; one that agrees stays the same object, which reopening
    // without copies relies on.
    assets(wert, verloren) {
      if (!istDatensatz(wert)) return undefined;
      const eintraege = Object.entries(wert).map(([id, eintrag]) =>
        istDatensatz(eintrag) && eintrag.id !== id ? { ...eintrag, id } : eintrag,
      );
      return Object.fromEntries(liste(medium)(eintraege, verloren)!.map((eins) => [eins.id, eins]));
    },
    folders: sonst(
      hoechstens(ORDNER, mitEigenenIds(liste(datensatz<Medienordner>({ id: kennung, name: text }, {})))),
      [],
    ),
    // Where the file lies is no matter of its content.
    filePath: () => null,
    ...INHALT,
  },
  {
    sequenzen: mitEigenenIds(liste(sequenz)),
    aktiveSequenz: kennung,
    // The empty set goes first, so that roles missing from the file keep their starting value.
    bausteine: (wert, verloren) =>
      istDatensatz(wert)
        ? {
            ...leereBausteine(),
            ...(karte(liste(kennung))(wert, verloren) as Record<Bausteinrolle, string[]>),
          }
        : undefined,
    bereich: eines(...ARBEITSBEREICHE),
    // Each of these is read by the rules that it belongs to.
    bereichStand: ungelesen,
    regieHistorie: ungelesen,
    regieAds,
    velmiEreignisse: liste(lernereignis),
    velmiPaare: liste(velmiPaar),
    velmiModell: modellFassung,
    velmiModellVerlauf: liste(modellFassung),
  },
);

/**
 * Checks a record from a project file. What is no project is refused; in a project, records beyond use
 * are left out and counted, because one broken clip must not lock someone out of the rest.
 */
export function projektPruefen(wert: unknown): Ergebnis<{ projekt: Projekt; ausgelassen: number }> {
  let ausgelassen = 0;
  // The callback runs once for each entry left out at whatever depth, including folders beyond the
  // limit: 50,000 of them add 48,000. Values replaced by a fallback, such as a track's height, do
  // not count.
  const gelesen = projekt(wert, () => {
    ausgelassen++;
  });
  // Undefined here means that a field without fallback was unusable, for example `clips` or
  // `tracks`. The count is then dropped, as nothing opens.
  if (gelesen) return { ok: true, projekt: gelesen, ausgelassen };
  return {
    ok: false,
    fehler:
      'Diese Datei enthält kein vollständiges Velmo-Projekt. Liegt daneben eine mit der Endung „.sicherung", öffne die: Es ist eine frühere Fassung.',
  };
}
