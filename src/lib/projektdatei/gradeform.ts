import {
  type Gradefelder,
  type HdrWerte,
  PRIMAER_NEUTRAL,
  QUALIFIER_NEUTRAL,
  RAD_NULL,
  SLICE_NULL,
} from '../farbe/gradewerte.ts';
import { MISCH_ARTEN } from '../farbe/tabellen.ts';
import type { Farbfenster, GradeWerte, Pfadpunkt } from '../projekt/farbtypen.ts';
import {
  datensatz,
  eines,
  ja,
  karte,
  type Leser,
  liste,
  schalter,
  sonst,
  teilweise,
  text,
  zahl,
  zahlenpaar,
} from './form.ts';

const fenster = datensatz<Farbfenster>(
  {},
  {
    an: schalter,
    form: eines('kreis', 'rechteck'),
    x: zahl,
    y: zahl,
    b: zahl,
    h: zahl,
    drehung: zahl,
    weich: zahl,
    invert: schalter,
    verlauf: liste(
      datensatz<Pfadpunkt>(
        { t: zahl, x: zahl, y: zahl },
        { b: zahl, h: zahl, unsicher: ja, vorher: zahlenpaar },
      ),
    ),
  },
);
/** A record that may have gaps, as steps are stored. `gradeVoll` fills them. */
const lueckenhaft = <T extends object>(muster: T) => teilweise(muster) as Leser<T>;
const rad = lueckenhaft(RAD_NULL);
const kurve = liste(zahlenpaar);
/** Entries count by their place, so a gap stays one. */
const jeStelle = <T extends object>(eintrag: Leser<T>) => liste(sonst(eintrag, {} as T));

/** A correction step of a clip. It may lack anything: whoever reads it fills it in. */
export const grade = datensatz<Partial<Gradefelder>>(
  {},
  {
    lift: rad,
    gamma: rad,
    gain: rad,
    offset: rad,
    kurven: karte(kurve),
    look: text,
    lookStaerke: zahl,
    sat: zahl,
    aus: schalter,
    primaer: lueckenhaft(PRIMAER_NEUTRAL),
    mischer: liste(zahl),
    mono: schalter,
    hsl: karte(kurve),
    softclip: lueckenhaft({ hoch: 0, tief: 0 }),
    qualifier: lueckenhaft(QUALIFIER_NEUTRAL),
    hdr: datensatz<Partial<HdrWerte>>({}, { zonen: jeStelle(rad), breite: zahl }) as Leser<HdrWerte>,
    slice: jeStelle(lueckenhaft(SLICE_NULL)),
    fenster,
    maskeVerbund: eines('und', 'oder', 'abziehen'),
    parallel: schalter,
    mischArt: eines(...MISCH_ARTEN.map(({ id }) => id)),
    mischAnteil: zahl,
    weich: zahl,
    schaerfe: zahl,
    md: zahl,
  },
) as Leser<GradeWerte>;
