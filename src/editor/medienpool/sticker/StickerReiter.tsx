/*
 * Offers the table of stickers as a searchable catalogue of tiles. A click looks the sticker up by
 * its id and inserts it at the playhead, while a drag hands over only the id as `preset`. Emojis
 * are drawn as plain characters, everything else through `FormVorschau`. The chosen group is local
 * state, so a newly mounted tab starts with the first group.
 */
import { useState } from 'react';
import { STICKER } from '../../../lib/sticker/tabelle.ts';
import { STICKER_GRUPPEN } from '../../../lib/sticker/vorlage.ts';
import { Bildkachel } from '../../../ui/Bildkachel.tsx';
import { editorStore } from '../../store/store.ts';
import { ziehenStarten } from '../../ziehen/halter.ts';
import { amAbspielkopf } from '../amabspielkopf.ts';
import { Katalog } from '../Katalog.tsx';
import { FormVorschau } from './FormVorschau.tsx';
import styles from './StickerReiter.module.css';

const HINWEIS =
  'Anklicken setzt den Aufkleber am Abspielkopf ein. Im Bild kannst du ihn dann ziehen und an den Ecken größer machen.';

/** Puts a ready-made sticker in at the playhead. */
function stickerEinsetzen(id: string): void {
  // An id that is not in the table ends here, without a clip and without a message.
  const vorlage = STICKER.find((sticker) => sticker.id === id);
  if (!vorlage) return;
  const { addStickerClip } = editorStore.getState();
  // The time comes from `amAbspielkopf`, which is why the clip is added inside the callback.
  amAbspielkopf((zeit) => addStickerClip(null, zeit, vorlage.werte), `„${vorlage.name}" eingesetzt.`);
}

/** Emojis, shapes and lines. */
export function StickerReiter({ suche }: { suche: string }) {
  // The type is derived from the table of groups, so the state cannot drift away from what the
  // catalogue offers.
  const [gruppe, setGruppe] = useState<(typeof STICKER_GRUPPEN)[number]>(STICKER_GRUPPEN[0]);
  return (
    <Katalog
      gruppen={STICKER_GRUPPEN}
      gruppe={gruppe}
      setze={setGruppe}
      zeilen={STICKER}
      suche={suche}
      ab={72}
      hinweis={HINWEIS}
      kachel={({ id, name, werte }) => (
        <Bildkachel
          name={name}
          tipp={name}
          draggable
          onDragStart={(zug) => ziehenStarten(zug, { kind: 'sticker', preset: id })}
          // Who double-clicks wants one, too.
          onClick={({ detail }) => detail < 2 && stickerEinsetzen(id)}
        >
          <span className={styles.bild}>
            {werte.art === 'emoji' ? werte.zeichen : <FormVorschau werte={werte} />}
          </span>
        </Bildkachel>
      )}
    />
  );
}
