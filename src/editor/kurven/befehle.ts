import { createLucideIcon } from 'lucide-react';
import { anfasserWeg, haltUmschalten } from '../../lib/keyframes/anfasser.ts';
import { kfFelder } from '../../lib/keyframes/karte.ts';
import { VORLAGEN, vorlageAufAbschnitt } from '../../lib/keyframes/tabelle.ts';
import type { Clip, Keyframe, KfKarte } from '../../lib/projekt/typen.ts';
import type { IconBild } from '../../ui/Icon.tsx';
import { editorStore } from '../store/store.ts';
import { type Kurvenauswahl, NICHTS_GEWAEHLT } from './geometrie/auswahl.ts';
import { abschnittFormen, allesWeich, punkteFormen, punkteLoeschen } from './geometrie/bearbeiten.ts';
import type { Kurve } from './geometrie/kurve.ts';
import { kurvenPfad } from './geometrie/zeichnung.ts';

/** The clip whose curves are shown, and what is chosen on them. */
export interface Kurvenarbeit {
  clip: Clip;
  kurven: readonly Kurve[];
  auswahl: Kurvenauswahl;
  waehlen: (auswahl: Kurvenauswahl) => void;
}

/** Something that the user can do to the curves. The bar and the menu read it from the same tables. */
export interface Kurvenbefehl {
  name: string;
  tipp: string;
  icon?: IconBild;
  kuerzel?: string;
  moeglich: (arbeit: Kurvenarbeit) => boolean;
  tun: (arbeit: Kurvenarbeit) => void;
}

/** Writes the clip's keyframes. Without a key, so that even two quick clicks make two steps. */
function schreiben({ clip }: Kurvenarbeit, kf: KfKarte | undefined): void {
  const { playhead, patchClips } = editorStore.getState();
  patchClips([{ id: clip.id, patch: kfFelder(clip, kf, playhead - clip.start) }]);
}

const melden = (text: string) => editorStore.getState().setStatus(text);

/** A preset's icon is its own curve from one keyframe to the next. */
function kurvenbild(vorlage: string): IconBild {
  const strecke: Keyframe[] = [
    { t: 0, v: 0 },
    { t: 1, v: 1 },
  ];
  const d = kurvenPfad(
    vorlageAufAbschnitt(strecke, 0, vorlage),
    (t) => 3 + 18 * t,
    (v) => 20 - 14 * v,
  );
  return createLucideIcon(`kurve-${vorlage}`, [['path', { d, key: vorlage }]]);
}

/** The easings for the chosen segment. */
export const ABSCHNITTSBEFEHLE: readonly Kurvenbefehl[] = VORLAGEN.map(({ id, name, hinweis }) => ({
  name,
  tipp: hinweis,
  icon: kurvenbild(id),
  moeglich: ({ auswahl }) => auswahl.abschnitt !== null,
  tun: (arbeit) => {
    const { clip, auswahl } = arbeit;
    const kf = auswahl.abschnitt && abschnittFormen(clip.kf ?? {}, auswahl.abschnitt, id);
    if (kf) schreiben(arbeit, kf);
    melden(
      kf
        ? `Kurve gesetzt: ${name}`
        : `„${name}" geht hier nicht: Der Abschnitt ist zu kurz, oder sein Wert ändert sich nicht.`,
    );
  },
}));

/** The one for all segments. */
export const ALLES_WEICH: Kurvenbefehl = {
  name: 'Alles weich',
  tipp: 'Legt „Weich rein und raus" auf jeden Abschnitt jeder sichtbaren Eigenschaft – der eine Knopf, der fast immer das Richtige tut.',
  moeglich: ({ kurven }) => kurven.some(({ liste }) => liste.length > 1),
  tun: (arbeit) => {
    const felder = arbeit.kurven.map(({ feld }) => feld);
    const { kf, abschnitte } = allesWeich(arbeit.clip.kf ?? {}, felder);
    schreiben(arbeit, kf);
    melden(`Kurve auf ${abschnitte} Abschnitt(e) gelegt.`);
  },
};

const punkteGewaehlt = ({ auswahl }: Kurvenarbeit) => auswahl.punkte.length > 0;

/** Takes the chosen points away. */
export const LOESCHEN: Kurvenbefehl = {
  name: 'Löschen',
  tipp: 'Die gewählten Punkte löschen (Entf).',
  kuerzel: 'Entf',
  moeglich: punkteGewaehlt,
  tun: (arbeit) => {
    schreiben(arbeit, punkteLoeschen(arbeit.clip.kf ?? {}, arbeit.auswahl.punkte));
    arbeit.waehlen(NICHTS_GEWAEHLT);
  },
};

/** What changes the chosen points. */
export const PUNKTBEFEHLE: readonly Kurvenbefehl[] = [
  {
    name: 'Treppe',
    tipp: 'Treppe: der Wert hält und springt erst am nächsten Punkt.',
    moeglich: punkteGewaehlt,
    tun: (arbeit) =>
      schreiben(arbeit, punkteFormen(arbeit.clip.kf ?? {}, arbeit.auswahl.punkte, haltUmschalten)),
  },
  {
    name: 'Gerade',
    tipp: 'Anfasser dieses Punktes entfernen – zurück zur Geraden.',
    moeglich: punkteGewaehlt,
    tun: (arbeit) =>
      schreiben(arbeit, punkteFormen(arbeit.clip.kf ?? {}, arbeit.auswahl.punkte, anfasserWeg)),
  },
  LOESCHEN,
];
