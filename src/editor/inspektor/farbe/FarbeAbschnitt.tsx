/*
 * Shows the simple colour controls of a clip: the way into the colour studio, the attached filter,
 * the sliders and a reset. Slider changes pass through reglerSetzen before they are patched, while
 * filter changes go to the store's setzeFilter. The filter block is there only as long as the clip
 * has a filterId.
 */
import { Eye, Palette, RotateCcw } from 'lucide-react';
import { eigenfilterId, lookFelder } from '../../../lib/looks/anwenden.ts';
import { EINFACH_NEUTRAL, reglerSetzen } from '../../../lib/looks/einfachlook.ts';
import { EINFACH_LOOKS, KEIN_LOOK } from '../../../lib/looks/tabelle.ts';
import type { Einfachlook } from '../../../lib/projekt/farbtypen.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { PROZENT } from '../../regler/formen.ts';
import { LookRegler } from '../../regler/LookRegler.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from '../Inspektor.module.css';

/** The colours of a clip without a colour studio. */
export function FarbeAbschnitt({ clip }: { clip: Clip }) {
  const { patchClip, setBereich, setFarbAnsicht } = editorStore.getState();
  // Takes the filter off and neutralises the sliders in one patch. farbe comes after the spread,
  // so it wins over any farbe that lookFelder returns, and it is a copy so that the clip doesn't
  // share the EINFACH_NEUTRAL object.
  const zuruecksetzen = () =>
    patchClip(clip.id, {
      ...lookFelder(clip, KEIN_LOOK, undefined, editorStore.getState().eigeneFilter),
      farbe: { ...EINFACH_NEUTRAL },
    });
  const setze = (farbe: Partial<Einfachlook>) => patchClip(clip.id, reglerSetzen(clip, farbe));
  // Chooses the view before changing the area, so 'profi' is already set when the colour area
  // opens.
  function oeffnen() {
    setFarbAnsicht('profi');
    setBereich('farbe');
  }
  // Switching the colours back on clears farbeAus with undefined. The sliders stay on screen while
  // they are switched off, with the warning above them.
  return (
    <>
      <div className={styles.gruppe}>
        <Knopf groesse="gross" icon={Palette} className={styles.knopf} onClick={oeffnen}>
          Color Orbel öffnen — Räder, Kurven, Looks
        </Knopf>
      </div>
      {clip.filterId && <Filter clip={clip} filterId={clip.filterId} />}
      <div className={styles.gruppe}>
        {clip.farbeAus && (
          <>
            <Hinweis art="warnung">Filter und Regler sind für diesen Clip ausgeschaltet.</Hinweis>
            <Knopf
              icon={Eye}
              className={styles.knopf}
              onClick={() => patchClip(clip.id, { farbeAus: undefined })}
            >
              Einschalten
            </Knopf>
          </>
        )}
        <LookRegler look={clip.farbe} setze={setze} />
        <Knopf icon={RotateCcw} className={styles.knopf} onClick={zuruecksetzen}>
          Farbe zurücksetzen
        </Knopf>
      </div>
    </>
  );
}

/** The ready-made look of a clip, which has set the sliders below it. */
function Filter({ clip, filterId }: { clip: Clip; filterId: string }) {
  const { setzeFilter } = editorStore.getState();
  const look = EINFACH_LOOKS.find(({ id }) => id === filterId);
  // Own filters are stored on the clip under the id that eigenfilterId makes, so that form has to
  // be compared, not the bare id. If neither list has a match, the title falls back to filterId
  // itself.
  const eigener = useEditor(
    ({ eigeneFilter }) => eigeneFilter.find(({ id }) => eigenfilterId(id) === filterId)?.name,
  );
  // Sets the same filter again with another strength. The slider appears only for looks from the
  // built-in table; a missing filterStaerke shows as 1, and the range goes half as far again, to
  // 1.5.
  const staerke = (wert: number) => setzeFilter(clip.id, filterId, wert);
  return (
    <Klappe
      titel={`Filter: ${look?.name ?? eigener ?? filterId}`}
      start
      knoepfe={
        <Knopf art="still" groesse="klein" onClick={() => setzeFilter(clip.id, KEIN_LOOK)}>
          Abnehmen
        </Knopf>
      }
    >
      {look && (
        <ReglerZeile
          name="Stärke"
          wert={clip.filterStaerke ?? 1}
          min={0}
          max={1.5}
          schritt={0.05}
          form={PROZENT}
          setze={staerke}
          standard={1}
        />
      )}
      <Hinweis>
        Die Regler darunter zeigen, was der Filter eingestellt hat — du kannst jeden einzeln nachziehen.
      </Hinweis>
    </Klappe>
  );
}
