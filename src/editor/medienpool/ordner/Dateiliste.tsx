/*
 * Draws the files of one area, audio as Tonzeile rows and everything else as Medienkachel tiles,
 * and only as many as useNachschub currently allows. It holds what the entries share: which sound
 * is being heard and which picture is shown without green. One context menu around the whole list
 * serves all entries and finds its file through the data attribute that rows and tiles carry.
 */
import { useState } from 'react';
import { velmo } from '../../../bruecke/zugang.ts';
import { type Bibliotheksbereich, KATEGORIEN } from '../../../lib/bibliothek/kategorien.ts';
import type { Bibliothekseintrag } from '../../../lib/bibliothek/typen.ts';
import { Kachelraster } from '../../../ui/Bildkachel.tsx';
import { KontextMenue, type MenueEintrag } from '../../../ui/Menue.tsx';
import { inDenPool } from './holen.ts';
import { Medienkachel } from './Medienkachel.tsx';
import { umsortieren } from './stand.ts';
import { Tonzeile } from './Tonzeile.tsx';
import { useNachschub } from './useNachschub.ts';
import { useVorhoeren } from './useVorhoeren.ts';

interface DateilisteProps {
  /** Names what is listed; another list begins at its top. */
  liste: string;
  bereich: Bibliotheksbereich;
  dateien: readonly Bibliothekseintrag[];
}

/** Files of the library: sounds as a list to hear, all others as tiles. */
export function Dateiliste({ liste, bereich, dateien }: DateilisteProps) {
  const { gehoert, umschalten } = useVorhoeren();
  // Holds a single path, so switching the preview on for one tile switches it off for another.
  const [ohneGruen, setOhneGruen] = useState<string | null>(null);
  const { menge, ende } = useNachschub(liste);
  // While files remain beyond `menge`, an empty div holding the `ende` ref follows the list; once
  // everything is drawn it disappears.
  const gezeigte = dateien.slice(0, menge);

  // Climbs from the clicked element to the nearest one with a file path and looks that path up in
  // `dateien`. A click between entries finds nothing and gives an empty menu. Rows and tiles must
  // keep the `data-bibliotheksdatei` attribute for this to work.
  function menue(element: Element): MenueEintrag[] {
    const pfad = element.closest<HTMLElement>('[data-bibliotheksdatei]')?.dataset.bibliotheksdatei;
    const eintrag = dateien.find((datei) => datei.pfad === pfad);
    return eintrag ? dateimenue(eintrag, bereich) : [];
  }

  return (
    <>
      <KontextMenue eintraege={menue}>
        <div>
          {bereich === 'audio' ? (
            <ul>
              {gezeigte.map((eintrag) => (
                <Tonzeile
                  key={eintrag.pfad}
                  eintrag={eintrag}
                  spielt={eintrag.pfad === gehoert}
                  vorhoeren={umschalten}
                />
              ))}
            </ul>
          ) : (
            <Kachelraster name="Dateien" ab={132}>
              {gezeigte.map((eintrag) => (
                <Medienkachel
                  key={eintrag.pfad}
                  eintrag={eintrag}
                  chroma={eintrag.kategorie === 'greenscreen' ? eintrag.pfad === ohneGruen : undefined}
                  setzeChroma={setOhneGruen}
                />
              ))}
            </Kachelraster>
          )}
        </div>
      </KontextMenue>
      {gezeigte.length < dateien.length && <div ref={ende} />}
    </>
  );
}

/** What can be done with a file of the library. */
const dateimenue = (eintrag: Bibliothekseintrag, bereich: Bibliotheksbereich): MenueEintrag[] => [
  { text: 'In den Medien-Pool holen', tun: () => inDenPool(eintrag) },
  { text: 'Im Ordner zeigen', tun: () => velmo?.projektZeigen(eintrag.pfad) },
  { art: 'trenner' },
  { art: 'titel', text: 'Einsortieren unter' },
  ...KATEGORIEN.filter((eine) => eine.bereich === bereich && eine.id !== eintrag.kategorie).map(
    ({ id, name }) => ({ text: name, tun: () => umsortieren(eintrag, id) }),
  ),
];
