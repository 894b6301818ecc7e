/*
 * Shows the transitions as tiles in a `Katalog`, the built-in ones from a table and the user's own
 * from the project's files. Both are first brought to the same shape of id, name and group, so the
 * catalogue can group and search them alike; the group then decides how a tile is drawn. A tile
 * can be dragged onto a cut, a plain click only puts a hint in the status, and its plus button
 * goes through the store.
 */
import { Blend, Plus } from 'lucide-react';
import { useState } from 'react';
import type { Medium } from '../../../lib/projekt/typen.ts';
import { UEBERGAENGE, UEBERGANGS_GRUPPEN } from '../../../lib/uebergaenge/tabelle.ts';
import { Bildkachel } from '../../../ui/Bildkachel.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { ziehenStarten } from '../../ziehen/halter.ts';
import { Katalog } from '../Katalog.tsx';
import { useMedien } from '../useMedien.ts';
import styles from './UebergaengeReiter.module.css';
import { UebergangsProbe } from './UebergangsProbe.tsx';

const EIGENE = 'Eigene';
const ERST_ZIEHEN =
  'Zum Einsetzen die Kachel auf den Schnitt zwischen zwei Clips ziehen (oder + am ausgewählten Clip).';
const GRUPPEN = [...UEBERGANGS_GRUPPEN, EIGENE] as const;

/**
 * Built once when the module loads, since the table doesn't depend on the project. The id is the
 * transition's type, and a tile passes it on as that when it is dragged or its button is pressed.
 */
const EINGEBAUTE = UEBERGAENGE.map((zeile) => ({
  id: zeile.type,
  name: zeile.label,
  gruppe: zeile.group,
  zeile,
}));

/**
 * Here the id is the file's, not a type. `as const` keeps the group as the literal 'Eigene', by
 * which the tile below tells both kinds of card apart.
 */
const eigener = (medium: Medium) => ({ id: medium.id, name: medium.name, gruppe: EIGENE, medium }) as const;

type Uebergangskarte = (typeof EINGEBAUTE)[number] | ReturnType<typeof eigener>;

const erstZiehen = () => editorStore.getState().setStatus(ERST_ZIEHEN);

/** Transitions to drop on a cut. */
export function UebergaengeReiter({ suche }: { suche: string }) {
  const [gruppe, setGruppe] = useState<Uebergangskarte['gruppe']>('Weich');
  // Either a selected clip or a selected transition will do. Boiled down to a boolean, the answer
  // stays the same while a drag changes the clip.
  const gewaehlt = useEditor((stand) => Boolean(stand.selectedClip() ?? stand.selectedTransitionId));
  // Without a selection this gives undefined, and the tile gets no button.
  const knopf = (type: string, assetId?: string) =>
    gewaehlt
      ? {
          icon: Plus,
          tipp: 'Auf den Schnitt am Abspielkopf legen',
          tun: () => editorStore.getState().uebergangAmKopf(type, assetId),
        }
      : undefined;
  // As a collection they belong to no folder.
  const { gefunden } = useMedien(suche);
  // The user's own follow the built-in ones. They come from `gefunden` and not from `imOrdner`, so
  // the open media folder doesn't hide any of them.
  const zeilen: Uebergangskarte[] = [
    ...EINGEBAUTE,
    ...gefunden.filter(({ isTransition }) => isTransition).map(eigener),
  ];
  return (
    <Katalog
      gruppen={GRUPPEN}
      gruppe={gruppe}
      setze={setGruppe}
      zeilen={zeilen}
      suche={suche}
      ab={96}
      hinweis="Zieh eine Kachel auf den Schnitt zwischen zwei Clips. Ist ein Clip ausgewählt, legt das kleine + den Übergang auf seinen Schnitt am Abspielkopf."
      leer={
        <Leerzustand
          icon={Blend}
          titel="Noch keine eigenen Übergänge"
          text={
            'Eigene Übergänge sind Videodateien mit Alphakanal (.mov, .webm). Importiere sie unter „Medien" und markiere sie dort mit einem Rechtsklick als Übergang — gekaufte Packs funktionieren direkt.'
          }
        />
      }
      kachel={(karte) => {
        const tipp = `${karte.name} — auf einen Schnitt ziehen`;
        // This check also narrows the type: after it `medium` is there, and past the block `zeile`
        // is. An own transition has the type 'custom', and only its `assetId` says which file is
        // meant.
        if (karte.gruppe === EIGENE) {
          const { id, name, thumb, hasAlpha } = karte.medium;
          return (
            <Bildkachel
              name={name}
              tipp={tipp}
              knopf={knopf('custom', id)}
              draggable
              onClick={erstZiehen}
              onDragStart={(zug) => ziehenStarten(zug, { kind: 'transition', type: 'custom', assetId: id })}
            >
              <span className={styles.bild}>
                {thumb && <img src={thumb} alt="" draggable={false} />}
                <span className={styles.marke}>{hasAlpha ? 'Alpha' : 'Maske'}</span>
              </span>
            </Bildkachel>
          );
        }
        return (
          <Bildkachel
            name={karte.name}
            tipp={tipp}
            knopf={knopf(karte.id)}
            draggable
            onClick={erstZiehen}
            onDragStart={(zug) => ziehenStarten(zug, { kind: 'transition', type: karte.id })}
          >
            <UebergangsProbe zeile={karte.zeile} />
          </Bildkachel>
        );
      }}
    />
  );
}
