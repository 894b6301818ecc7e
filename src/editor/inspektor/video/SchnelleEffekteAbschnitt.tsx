/*
 * Lets the user switch ready-made effects on and off and set how strong each chosen one is. The
 * chips come from the full effect list, the sliders from the ids stored on the clip, so the
 * sliders follow the clip's order.
 */
import { effektListe, effektNach, effektStaerkeVon } from '../../../lib/effekte/looks.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Chip } from '../../../ui/Chip.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { PROZENT } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import styles from './SchnelleEffekteAbschnitt.module.css';

/** Ready-made looks that work at a click. */
export function SchnelleEffekteAbschnitt({ clip }: { clip: Clip }) {
  const { schalteEffekt, patchClip } = editorStore.getState();
  const gewaehlt = clip.effekte ?? [];
  // Copies the strengths already stored before setting one, since the patch replaces the whole
  // object and the other effects would lose theirs.
  const staerke = (id: string, wert: number) =>
    patchClip(clip.id, { effektStaerke: { ...clip.effektStaerke, [id]: wert } });

  return (
    <Klappe
      titel="Schnelle Effekte"
      kurz={gewaehlt.length ? `${gewaehlt.length} aktiv` : `${effektListe.length} zur Auswahl`}
      start={gewaehlt.length > 0}
    >
      <div className={styles.auswahl}>
        {effektListe.map(({ id, name }) => (
          <Chip key={id} aktiv={gewaehlt.includes(id)} onClick={() => schalteEffekt(clip.id, id)}>
            {name}
          </Chip>
        ))}
      </div>
      {gewaehlt.map((id) => {
        // An id that finds no effect gets no slider. Neither does an effect with `regelbar` set to
        // false; one that leaves it undefined counts as adjustable.
        const effekt = effektNach(id);
        return (
          effekt &&
          effekt.regelbar !== false && (
            <ReglerZeile
              key={id}
              name={`${effekt.name} — Stärke`}
              wert={effektStaerkeVon(clip.effektStaerke, id)}
              min={0}
              max={1.5}
              schritt={0.05}
              form={PROZENT}
              setze={(wert) => staerke(id, wert)}
              standard={1}
            />
          )
        );
      })}
      {gewaehlt.length > 0 && (
        <Hinweis>Doppelklick auf den Wert stellt die normale Dosis wieder her.</Hinweis>
      )}
    </Klappe>
  );
}
