/*
 * Edits the chroma key of a clip. The clip's own chroma is laid over CHROMA_STANDARD, so missing
 * fields show defaults, and a change writes the merged object back. Switching on also starts a
 * search for the screen colour in the corners of the picture. That answer comes later, so it is
 * checked against the store before it is used. The pipette is a mode kept in the store and is only
 * toggled here.
 */
import { Pipette } from 'lucide-react';
import { clipMitId } from '../../../lib/clip/finden.ts';
import { CHROMA_STANDARD } from '../../../lib/freistellen/standard.ts';
import type { Chromakey } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Farbfeld } from '../../../ui/Farbfeld.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { IconKnopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { zahlform } from '../../../ui/wertform.ts';
import { cliplaufBeginnen } from '../../lauf/cliplauf.ts';
import { PROZENT, PROZENT_ODER_AUS } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from './Greenscreen.module.css';

/** The colours of common screens. */
const SCHIRMFARBEN = ['#00b140', '#00ff00', '#0047bb', '#0000ff'];

/** Shown as a share of the whole range. */
const anteilVon = (max: number) => zahlform({ faktor: 100 / max, einheit: ' %' });

/**
 * The first two sliders show a share of their maximum: a toleranz of 0.09 × 100 / 0.45 reads 20 %.
 * Each feld must also exist in CHROMA_STANDARD, which supplies the value for a reset.
 */
const REGLER = [
  { feld: 'toleranz', name: 'Stärke', min: 0.01, max: 0.45, schritt: 0.005, form: anteilVon(0.45) },
  {
    feld: 'weichheit',
    name: 'Kante weichzeichnen',
    min: 0,
    max: 0.3,
    schritt: 0.005,
    form: anteilVon(0.3),
  },
  { feld: 'entspillen', name: 'Grünstich entfernen', min: 0, max: 1, schritt: 0.01, form: PROZENT },
  { feld: 'kante', name: 'Kante beschneiden', min: 0, max: 1, schritt: 0.02, form: PROZENT_ODER_AUS },
] as const;

/** Takes the colour of a screen out of the picture. */
export function Greenscreen({ clip }: { clip: Clip }) {
  const pipette = useEditor((stand) => stand.pipette);
  const { setPipette, patchClip } = editorStore.getState();
  // The defaults have to come first so that the clip's fields override them. schalten keeps using
  // the object from the render in which the switch was pressed, and that gives it the colour to
  // compare with later.
  const chroma = { ...CHROMA_STANDARD, ...clip.chroma };
  const setze = (felder: Partial<Chromakey>) => patchClip(clip.id, { chroma: { ...chroma, ...felder } });

  // Works in two steps: the switch is written at once so the controls react, and the colour
  // follows when the search has ended.
  async function schalten(an: boolean) {
    const lauf = cliplaufBeginnen<string | null>(clip, {
      was: 'Die Farbe des Hintergrunds',
      imFilm: true,
      verworfen: (grund) => grund,
    });
    // Starts from the chroma the clip has now, not from the one of the last render. `an` comes
    // last so that it wins over the stored value.
    lauf.anpassen((jetzt) => ({ chroma: { ...CHROMA_STANDARD, ...jetzt.chroma, an } }));
    // Switching off needs no colour, so it ends here.
    if (!an) return;
    // Where all corners agree, they show the screen.
    const farbe = await lauf.tun(async () => (await window.__velmoEckfarbe?.(clip.id)) ?? null);
    // Looks the clip up again, because `clip` still holds the state from before the wait. A clip
    // deleted meanwhile gives undefined, and the check below fails. If the colour was '#00b140' at
    // the click and the user has since picked '#0047bb', the two differ and his choice stays.
    const offen = clipMitId(editorStore.getState().project.clips, clip.id)?.chroma;
    // The user may have switched it off by then, or have chosen a colour himself.
    if (farbe && offen?.an && offen.farbe === chroma.farbe)
      lauf.anpassen((jetzt) => ({ chroma: { ...chroma, ...jetzt.chroma, farbe } }));
  }

  // Apart from the switch, the controls show only while the key is on. A swatch counts as pressed
  // when its text equals the stored colour exactly, so the same colour in capital letters wouldn't
  // match.
  return (
    <>
      <Schalter an={chroma.an} setze={schalten}>
        Hintergrund entfernen (Greenscreen)
      </Schalter>
      {chroma.an && (
        <>
          <Feldzeile oben name="Farbe, die verschwinden soll">
            <Farbfeld
              name="Farbe, die verschwinden soll"
              className={styles.farbe}
              wert={chroma.farbe}
              setze={(farbe) => setze({ farbe })}
            />
            <IconKnopf
              icon={Pipette}
              art="normal"
              aktiv={pipette}
              tipp="Pipette: Farbe direkt aus dem Bild aufnehmen"
              onClick={() => setPipette(!pipette)}
            />
          </Feldzeile>
          <div className={styles.schirme}>
            {SCHIRMFARBEN.map((farbe) => (
              <button
                key={farbe}
                type="button"
                className={styles.muster}
                style={{ background: farbe }}
                aria-label={farbe}
                aria-pressed={farbe === chroma.farbe}
                data-tipp={farbe}
                onClick={() => setze({ farbe })}
              />
            ))}
          </div>
          {REGLER.map(({ feld, ...regler }) => (
            <ReglerZeile
              key={feld}
              {...regler}
              wert={chroma[feld]}
              setze={(wert) => setze({ [feld]: wert })}
              standard={CHROMA_STANDARD[feld]}
            />
          ))}
          <Schalter an={chroma.maske} setze={(maske) => setze({ maske })}>
            Nur die Maske zeigen
          </Schalter>
          <Hinweis>
            Weiß bleibt stehen, Schwarz verschwindet. So siehst du sofort, ob noch Löcher im Motiv sind oder
            Reste vom Hintergrund.
          </Hinweis>
        </>
      )}
    </>
  );
}
