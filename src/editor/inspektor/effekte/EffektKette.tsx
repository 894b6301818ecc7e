/*
 * Edits the ordered list of graphics card effects on a clip, along with its blend mode. The list
 * lives in clip.vfx; adding, switching, moving and removing each build a new array and send it
 * through one setter to patchClip. Only two things are local to the component: which entry is
 * unfolded and whether the effect picker is showing. The row for an entry comes from Stapelzeile,
 * and its sliders hand a whole replacement entry back to the chain.
 */
import { Plus, X } from 'lucide-react';
import { useState } from 'react';
import { MISCHMODI, mischModus } from '../../../lib/effekte/mischmodi.ts';
import { VFX } from '../../../lib/effekte/vfx.ts';
import { vfxDef, vfxGliedNeu } from '../../../lib/effekte/vfxkette.ts';
import { neueId } from '../../../lib/projekt/id.ts';
import type { VfxGlied } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { IconKnopf } from '../../../ui/Knopf.tsx';
import { vfxStand } from '../../../zeichnen/gl/vfxwerk.ts';
import { editorStore } from '../../store/store.ts';
import styles from '../Inspektor.module.css';
import { Stapelzeile, stapelwege } from '../Stapelzeile.tsx';
import { Effektwahl } from './Effektwahl.tsx';
import { VfxReglerZeile } from './VfxReglerZeile.tsx';

const WORTE = {
  hinauf: 'Nach vorn – wirkt dann früher',
  hinunter: 'Nach hinten – wirkt dann später',
  entfernen: 'Entfernen',
};

/**
 * The ids are widened to plain strings here, while the names become the visible text.
 */
const MODI = MISCHMODI.map(({ id, name }) => ({ wert: id as string, text: name }));

/** The effects that the graphics card computes, one after another, and how the clip meets what lies below it. */
export function EffektKette({ clip }: { clip: Clip }) {
  // Holds an entry's id instead of its index, so the same entry stays unfolded when it is moved.
  // One id also means that at most one entry is open at a time.
  const [offen, setOffen] = useState<string | null>(null);
  const [waehlt, setWaehlt] = useState(false);
  const { patchClip, setStatus } = editorStore.getState();
  const kette = clip.vfx ?? [];
  // An empty chain is stored as undefined. Removing the only entry gives [], whose length 0 turns
  // into undefined, and the line above reads that back as [].
  const setze = (neu: VfxGlied[]) => patchClip(clip.id, { vfx: neu.length ? neu : undefined });
  const modus = mischModus(clip.mischen);
  // An art without a definition is listed under its raw id, so the summary leaves no entry out.
  const namen = kette.map(({ art }) => vfxDef(art)?.name ?? art);
  // Pushing is harmless to the clip because map has just made a new array. The blend mode counts
  // as well, so a clip with no effects but a mode other than normal still gets a summary and
  // starts unfolded.
  if (modus.id !== 'normal') namen.push(modus.name);

  // Appends the entry at the end, so it takes effect last, then unfolds it and closes the picker.
  // The entry is built first because both the chain and setOffen need its id.
  function hinzufuegen(art: string, name: string) {
    const glied = vfxGliedNeu(art, neueId());
    setze([...kette, glied]);
    setOffen(glied.id);
    setWaehlt(false);
    setStatus(`Effekt hinzugefügt: ${name}`);
  }

  // The hint for an empty chain names four effects itself and subtracts 4 from VFX.length for the
  // rest, so the names and the number have to change together.
  return (
    <Klappe
      titel="Effektkette"
      kurz={namen.join(', ')}
      start={namen.length > 0}
      knoepfe={
        <IconKnopf
          icon={waehlt ? X : Plus}
          groesse="klein"
          tipp="Einen Effekt hinzufügen"
          aktiv={waehlt}
          onClick={() => setWaehlt(!waehlt)}
        />
      }
    >
      {(waehlt || kette.length > 0) && <Werkhinweis />}
      {waehlt && <Effektwahl waehlen={hinzufuegen} />}
      {!waehlt && !kette.length && (
        <Hinweis>
          Noch kein Effekt. Mit „+“ einen aussuchen – Unschärfe, Glühen, Glitch, Verpixeln und{' '}
          {VFX.length - 4} weitere. Die Reihenfolge in der Liste ist die Reihenfolge, in der sie wirken.
        </Hinweis>
      )}
      {kette.map((glied, i) => {
        // Undefined when the table doesn't know the art. Such an entry still gets its row and can
        // be switched, moved or removed, but it has no sliders to unfold.
        const effekt = vfxDef(glied.art);
        // Array.with returns a copy, as toSpliced does below, so the array held in the store isn't
        // changed in place. With i = 1, [A, B, C] becomes [A, neu, C].
        const ersetzen = (neu: VfxGlied) => setze(kette.with(i, neu));
        return (
          <div key={glied.id}>
            <Stapelzeile
              name={effekt?.name ?? `Unbekannter Effekt „${glied.art}“`}
              tipp={effekt?.hinweis ?? 'Diese Fassung von Velmo kennt ihn nicht.'}
              an={glied.an}
              offen={offen === glied.id}
              schalten={() => ersetzen({ ...glied, an: !glied.an })}
              oeffnen={() => setOffen(offen === glied.id ? null : glied.id)}
              {...stapelwege(kette, i, setze)}
              entfernen={() => setze(kette.toSpliced(i, 1))}
              worte={WORTE}
            />
            {effekt && offen === glied.id && (
              <>
                <Hinweis>{effekt.hinweis}</Hinweis>
                {effekt.regler.map((regler) => (
                  <VfxReglerZeile
                    key={regler.key}
                    clip={clip}
                    glied={glied}
                    regler={regler}
                    setze={ersetzen}
                  />
                ))}
              </>
            )}
          </div>
        );
      })}
      <Feldzeile oben name="Mischen mit dem, was darunter liegt">
        <Auswahl
          name="Mischen mit dem, was darunter liegt"
          className={styles.breit}
          tipp="Wie dieser Clip mit den Spuren darunter verrechnet wird – wie die Ebenen in einem Grafikprogramm."
          werte={MODI}
          wert={modus.id}
          setze={(id) => patchClip(clip.id, { mischen: id === 'normal' ? undefined : id })}
        />
      </Feldzeile>
    </Klappe>
  );
}

/** Says when the graphics card can't compute effects, or only slowly. */
function Werkhinweis() {
  const { da, ms, grund, verloren, teiler } = vfxStand();
  // A missing graphics card is dealt with first, because the timing below says nothing useful
  // then. The reason in brackets and the advice to restart are added only when they apply.
  if (!da)
    return (
      <Hinweis art="warnung">
        Die Effekte brauchen die Grafikkarte – hier geht das gerade nicht{grund && ` (${grund})`}. Sie fehlen
        dann in der Vorschau und im fertigen Video.
        {verloren && ' Speichere und starte Velmo neu, dann ist sie wieder da.'}
      </Hinweis>
    );
  if (teiler <= 1) return null;
  // With ms = 41.7 and teiler = 2 this reads "42 ms" and "2-fach kleiner"; JSX drops the line
  // break before "-fach".
  return (
    <Hinweis>
      Diese Grafikkarte braucht {ms.toFixed(0)} ms je Bild. Die Vorschau rechnet Clips mit Effekten deshalb{' '}
      {teiler}
      -fach kleiner – das fertige Video bleibt in voller Größe.
    </Hinweis>
  );
}
