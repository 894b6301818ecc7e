/*
 * Lets a clip take its visibility from the track above and explains what that means for the clip
 * up there. The choice is kept on the clip as the id of a matte kind. Two store selectors find the
 * track above and the clip that serves as matte at the start of this one. Without such a track a
 * hint takes the place of the list; the warning needs both a track and a chosen kind.
 */
import { matteFuer, spurDarueber } from '../../../lib/bild/spurmatte.ts';
import { SPURMATTEN, spurmatteNach } from '../../../lib/effekte/spurmatten.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { spurKuerzel } from '../../../lib/zeitachse/masse.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from '../Inspektor.module.css';

/**
 * Stands for "no matte" in the list, and is what shows when the clip has no `spurmatte` set.
 */
const AUS = '';
/**
 * The ids are widened to `string` so that they share one value type with `AUS`.
 */
const WERTE = [
  { wert: AUS, text: 'Aus – ganz normal sichtbar' },
  ...SPURMATTEN.map(({ id, name }) => ({ wert: id as string, text: name })),
];

/** Just inside the clip, so that a neighbour which ends there doesn't count. */
const NACH_ANFANG = 0.001;

/** How the hint names the clip that serves as the matte. */
function matteQuelleText({ type, text }: Clip): string {
  // A title is named by at most its first 24 characters, which keeps the warning short; the rest
  // is cut off without a mark.
  if (type === 'text') return `der Titel „${(text?.content ?? '').slice(0, 24)}"`;
  return type === 'sticker' ? 'der Aufkleber' : 'der Clip darüber';
}

/** Lets the clip show only where the track above it has something. */
export function SpurmattePanel({ clip }: { clip: Clip }) {
  const darueber = useEditor(({ project }) => spurDarueber(project.tracks, clip.trackId));
  // For a clip that starts at 5 this asks about 5.001. The answer holds for that moment only:
  // another clip may lie there later, so the warning speaks of the beginning.
  const quelle = useEditor(({ project }) => matteFuer(project, clip, clip.start + NACH_ANFANG));
  // If no kind is found, the panel starts folded and the hints below the list stay away.
  const matte = spurmatteNach(clip.spurmatte);
  const setze = (spurmatte: string) =>
    editorStore.getState().patchClip(clip.id, { spurmatte: spurmatte || undefined });

  return (
    <Klappe titel="Spurmatte" kurz={matte?.name} start={matte !== undefined}>
      {darueber ? (
        <Feldzeile oben name={`Maske von „${spurKuerzel(darueber)}"`}>
          <Auswahl
            name="Spurmatte"
            className={styles.breit}
            werte={WERTE}
            wert={clip.spurmatte ?? AUS}
            setze={setze}
          />
        </Feldzeile>
      ) : (
        <Hinweis>
          Über dieser Spur liegt keine weitere Videospur. Eine Spur darüber anlegen und dort den Titel, die
          Form oder den Verlauf ablegen, der die Maske sein soll.
        </Hinweis>
      )}
      {darueber && matte && (
        <>
          <Hinweis>{matte.hinweis}</Hinweis>
          <Hinweis art="warnung">
            Der Clip auf „{spurKuerzel(darueber)}" wird nicht mehr selbst gezeichnet – er ist jetzt Maske.{' '}
            {quelle
              ? `Am Anfang dieses Clips ist das ${matteQuelleText(quelle)}.`
              : 'Am Anfang dieses Clips liegt dort nichts; solange bleibt der Clip unverändert sichtbar.'}
          </Hinweis>
        </>
      )}
    </Klappe>
  );
}
