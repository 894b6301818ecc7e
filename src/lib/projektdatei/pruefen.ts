import { CLIP_GRUNDWERTE } from '../clip/neu.ts';
import { istDatensatz } from '../datensatz.ts';
import type { Ergebnis } from '../ergebnis.ts';
import type { Farbfenster, Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import { PROJEKT_VORGABEN, STANDARD_VORGABE, vorgabeEinstellungen } from '../projekt/neu.ts';
import type { ClipAnimation, ClipMaske, StickerStil, TextStil, VfxGlied } from '../projekt/stile.ts';
import type {
  Clip,
  Farbvariante,
  Keyframe,
  Marker,
  Medienordner,
  Medium,
  Projekt,
  Projekteinstellungen,
  Rechteck,
  Sequenz,
  Spur,
  Uebergang,
  Wortzeit,
  ZuschnittPunkt,
} from '../projekt/typen.ts';
import { leereBausteine } from '../regie/bausteine.ts';
import { sequenzId } from '../zeitachse/sequenzen.ts';
import { ansichtLesen } from './ansichten.ts';
import {
  eines,
  grundwerte,
  karte,
  kennung,
  type Leser,
  liste,
  satz,
  sonst,
  text,
  zahl,
  zahlenpaar,
} from './form.ts';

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

const kf = karte(liste(satz<Keyframe>({ t: zahl, v: zahl }, { rein: zahlenpaar, raus: zahlenpaar })));
const bahn = liste(satz<ZuschnittPunkt>({ t: zahl, x: zahl, y: zahl }));
const rechteck = satz<Rechteck>({ x: zahl, y: zahl, b: zahl, h: zahl });

const grade = satz<GradeWerte>({}, { fenster: satz<Farbfenster>({}, { verlauf: bahn }) });
const gradeKnoten = liste(satz<Farbknoten>({ id: kennung, name: sonst(text, ''), werte: sonst(grade, {}) }));
const farbKf = liste(
  satz<Farbkeyframe>({
    t: zahl,
    grade: sonst<GradeWerte | null>(grade, null),
    gradeKnoten: sonst(gradeKnoten, []),
  }),
);
const variante = satz<Farbvariante>({}, { grade, gradeKnoten, farbKf });

const maske = satz<ClipMaske>({
  id: kennung,
  formen: liste(satz<ClipMaske['formen'][number]>({ t: zahl, punkte: liste(satz({ x: zahl, y: zahl })) })),
});
const vfx = satz<VfxGlied>({ id: kennung, art: kennung, werte: sonst(satz({}), {}) }, { kf });
const worte = liste(satz<Wortzeit>({ text, von: zahl, bis: zahl }));

/** Every field of a clip through which rules walk without looking first. */
const clip = satz<Clip>(
  {
    id: kennung,
    type: kennung as Leser<Clip['type']>,
    trackId: kennung,
    start: zahl,
    in: zahl,
    out: zahl,
    ...grundwerte({ ...CLIP_GRUNDWERTE, label: '', color: '' }),
  },
  {
    ...Object.fromEntries(NUR_IM_EXPORT.map((feld) => [feld, () => undefined])),
    kf,
    tempoKurve: liste(zahlenpaar),
    zuschnitt: rechteck,
    zuschnittKf: bahn,
    platz: rechteck,
    grade,
    gradeKnoten,
    farbKf,
    varianteA: variante,
    varianteB: variante,
    farbe: karte(zahl),
    effekte: liste(kennung),
    effektStaerke: karte(zahl),
    vfx: liste(vfx),
    masken: liste(maske),
    text: satz<TextStil>({ content: sonst(text, '') }, { worte }),
    sticker: satz<StickerStil>({}),
    animation: satz<ClipAnimation>({}),
    eq: karte(zahl),
  },
);

const spur = satz<Spur>({
  id: kennung,
  kind: eines('video', 'audio'),
  ...grundwerte({ name: '', index: 0, height: 56, muted: false, hidden: false, locked: false }),
});

/** What a project and each of its timelines have in common. */
const INHALT = {
  settings: satz<Projekteinstellungen>(grundwerte(PROJEKT_VORGABEN[STANDARD_VORGABE])),
  tracks: liste(spur),
  clips: liste(clip),
  transitions: sonst(
    liste(
      satz<Uebergang>({ id: kennung, aClipId: kennung, bClipId: kennung, type: kennung, duration: zahl }),
    ),
    [],
  ),
  markers: sonst(liste(satz<Marker>({ id: kennung, time: zahl })), []),
};

const sequenz = satz<Sequenz>(
  {
    id: (wert, verloren) => kennung(wert, verloren) ?? sequenzId(),
    name: sonst(text, 'Zeitachse'),
    art: sonst(eines('haupt', 'short'), 'haupt'),
    ...INHALT,
    settings: sonst(INHALT.settings, vorgabeEinstellungen()),
  },
  { ansicht: (wert) => (istDatensatz(wert) ? ansichtLesen(wert) : undefined) },
);

const medium = satz<Medium>({
  id: kennung,
  ...grundwerte({ path: '', name: '', duration: 0, width: 0, height: 0, fps: 30 }),
});

const projekt = satz<Projekt>(
  {
    version: sonst(zahl, 1),
    name: sonst(text, 'Unbenanntes Projekt'),
    assets(wert, verloren) {
      if (!istDatensatz(wert)) return undefined;
      const eintraege = Object.entries(wert).map(
        ([id, eintrag]) => istDatensatz(eintrag) && { ...eintrag, id },
      );
      return Object.fromEntries(liste(medium)(eintraege, verloren)!.map((eins) => [eins.id, eins]));
    },
    folders: sonst(liste(satz<Medienordner>({ id: kennung, name: text })), []),
    ...INHALT,
  },
  {
    sequenzen: liste(sequenz),
    aktiveSequenz: kennung,
    bausteine: (wert, verloren) =>
      istDatensatz(wert) ? { ...leereBausteine(), ...karte(liste(kennung))(wert, verloren) } : undefined,
  },
);

/**
 * Checks a record from a project file. What is no project is refused; in a project, records beyond use
 * are left out and counted, because one broken clip must not lock someone out of the rest.
 */
export function projektPruefen(wert: unknown): Ergebnis<{ projekt: Projekt; ausgelassen: number }> {
  let ausgelassen = 0;
  const gelesen = projekt(wert, () => {
    ausgelassen++;
  });
  if (gelesen) return { ok: true, projekt: gelesen, ausgelassen };
  return {
    ok: false,
    fehler:
      'Diese Datei enthält kein vollständiges Velmo-Projekt. Liegt daneben eine mit der Endung „.sicherung", ist das die vorige Fassung.',
  };
}
