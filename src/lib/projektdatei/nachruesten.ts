import { jederWert } from '../datensatz.ts';
import { quellFarbeAus } from '../medien/quellfarbe.ts';
import type { Farbkeyframe, Farbknoten } from '../projekt/farbtypen.ts';
import { PROJEKT_FARBE_STANDARD } from '../projekt/standard.ts';
import type { Clip, Farbvariante, Projekt, Projekteinstellungen } from '../projekt/typen.ts';

/** What a project lacked of the colour management. */
export interface Farbbericht {
  knoten: number;
  medien: number;
  profil: boolean;
}

/** Completes a correction step stored by an older version; a complete one comes back as it is. */
export function knotenNachruesten(knoten: Farbknoten): Farbknoten {
  const { typ, version, aus, staerke, raum, herkunft } = knoten;
  if (version === 1 && herkunft && aus != null && staerke != null && raum && typ) return knoten;
  return {
    ...knoten,
    typ: typ || 'farbe',
    version: version ?? 1,
    aus: aus ?? false,
    staerke: staerke ?? 1,
    raum: raum || 'bt709',
    herkunft: herkunft ?? { art: 'manuell' },
  };
}

function mitFarbprofil(settings: Projekteinstellungen): Projekteinstellungen {
  return settings.farbe ? settings : { ...settings, farbe: { ...PROJEKT_FARBE_STANDARD } };
}

/** A list with `aendern` applied to each entry, or the list itself when no entry changed. */
function gewandelt<T>(liste: T[], aendern: (eintrag: T) => T): T[] {
  const neue = liste.map(aendern);
  return neue.some((eintrag, i) => eintrag !== liste[i]) ? neue : liste;
}

/** Brings a project from before the colour management under it, without changing its picture. */
export function farbverwaltungNachruesten(projekt: Projekt): { projekt: Projekt; bericht: Farbbericht } {
  const bericht: Farbbericht = { knoten: 0, medien: 0, profil: !projekt.settings.farbe };

  function schritt(knoten: Farbknoten): Farbknoten {
    const voll = knotenNachruesten(knoten);
    if (voll !== knoten) bericht.knoten++;
    return voll;
  }
  function farbpunkt(punkt: Farbkeyframe): Farbkeyframe {
    const gradeKnoten = punkt.gradeKnoten && gewandelt(punkt.gradeKnoten, schritt);
    return gradeKnoten === punkt.gradeKnoten ? punkt : { ...punkt, gradeKnoten };
  }
  function standNachruesten<T extends Farbvariante>(stand: T): T {
    const gradeKnoten = stand.gradeKnoten && gewandelt(stand.gradeKnoten, schritt);
    const farbKf = stand.farbKf && gewandelt(stand.farbKf, farbpunkt);
    if (gradeKnoten === stand.gradeKnoten && farbKf === stand.farbKf) return stand;
    return { ...stand, ...(gradeKnoten && { gradeKnoten }), ...(farbKf && { farbKf }) };
  }
  function clipNachruesten(clip: Clip): Clip {
    const varianteA = clip.varianteA && standNachruesten(clip.varianteA);
    const varianteB = clip.varianteB && standNachruesten(clip.varianteB);
    const neu = standNachruesten(clip);
    if (varianteA === clip.varianteA && varianteB === clip.varianteB) return neu;
    return { ...neu, ...(varianteA && { varianteA }), ...(varianteB && { varianteB }) };
  }
  // The open timeline's list stands at the top and in its entry: done once, counted once, still shared.
  const fertige = new Map<Clip[], Clip[]>();
  function clipsNachruesten(clips: Clip[]): Clip[] {
    const neue = fertige.get(clips) ?? gewandelt(clips, clipNachruesten);
    fertige.set(clips, neue);
    return neue;
  }

  const assets = jederWert(projekt.assets, (medium) => {
    if (medium.farbe) return medium;
    bericht.medien++;
    return { ...medium, farbe: quellFarbeAus(null) };
  });
  return {
    projekt: {
      ...projekt,
      settings: mitFarbprofil(projekt.settings),
      assets,
      clips: clipsNachruesten(projekt.clips),
      ...(projekt.sequenzen && {
        sequenzen: projekt.sequenzen.map((sequenz) => ({
          ...sequenz,
          settings: mitFarbprofil(sequenz.settings),
          clips: clipsNachruesten(sequenz.clips),
        })),
      }),
    },
    bericht,
  };
}

/** What the user reads after such a project was opened; null when nothing was missing. */
export function farbverwaltungMeldung({ knoten, medien, profil }: Farbbericht): string | null {
  const teile = [
    knoten ? `${knoten} Korrekturschritte` : '',
    medien ? `${medien} Medien` : '',
    profil ? 'das Farbprofil' : '',
  ].filter(Boolean);
  if (!teile.length) return null;
  return `Projekt auf die neue Farbverwaltung gebracht: ${teile.join(', ')} ergänzt. Das Bild bleibt dabei unverändert.`;
}
