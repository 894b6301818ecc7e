import {
  datensatz,
  type Leser,
  liste,
  schalter,
  sekunden,
  sonst,
  zahl,
  zahlenpaar,
} from '../projektdatei/form.ts';
import type { Spielbereich } from '../tempo/zeiten.ts';
import type { AeDamals } from './typen.ts';

/** What a hand-over has noted of its clip, as its file tells it on another day. */
export const damals: Leser<AeDamals> = datensatz<AeDamals>(
  { mitAlpha: sonst(schalter, false) },
  {
    dauer: sekunden,
    gespielt: datensatz<Spielbereich>(
      { in: sekunden, out: sekunden, speed: zahl },
      { tempoKurve: liste(zahlenpaar) },
    ),
  },
);
