/*
 * Adjusts which part of a recording a short's clip shows and tells how far that part is enlarged.
 * The stored crop is turned into a zone, the sliders change the zone, and `setze` fits it and
 * turns it back into a crop. Sizes come from the project settings, the clip's place in the frame
 * and the source medium.
 */
import type { Clip, Rechteck } from '../../../lib/projekt/typen.ts';
import {
  groessteBreite,
  type Zone,
  zoneAnpassen,
  zoneZuschnitt,
  zuschnittZone,
} from '../../../lib/shorts/zone.ts';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { PROZENT } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from '../Inspektor.module.css';

/** Enlarged further than this, a crop looks soft. */
const SCHARF_BIS = 1.15;
const KLEINSTE_BREITE = 0.15;
const LAGE = [
  { feld: 'x', name: 'Position waagerecht' },
  { feld: 'y', name: 'Position senkrecht' },
] as const;

/** The part of the recording that a clip of a short shows. */
export function ShortsAusschnittAbschnitt({ clip }: { clip: Clip }) {
  // The inner component gets the crop as a value that is surely there, and its hooks run only for
  // clips that have one.
  return clip.zuschnitt ? <Ausschnitt clip={clip} zuschnitt={clip.zuschnitt} /> : null;
}

function Ausschnitt({ clip, zuschnitt }: { clip: Clip; zuschnitt: Rechteck }) {
  const rahmen = useEditor(({ project }) => project.settings);
  const medium = useEditor(({ project }) => project.assets[clip.assetId ?? '']);
  const imStudio = useEditor(({ bereich }) => bereich === 'shorts');
  const { patchClip, setBereich, shortsAufloesen } = editorStore.getState();
  const { platz } = clip;
  // `||` rather than `??` makes a width of 0 fall back as well, not just a missing one; the height
  // below works alike.
  const quelleB = medium?.width || 1920;
  const quelleH = medium?.height || 1080;
  // Width divided by height of the clip's place in pixels. A missing place counts as the whole
  // frame: 1080×1920 gives 0.5625, and half its height gives 1.125.
  const seite = ((platz?.b ?? 1) * rahmen.width) / Math.max(1, (platz?.h ?? 1) * rahmen.height);
  const zone = zuschnittZone(zuschnitt, 'z', 'Zone');
  const breite = Math.round(zone.b * quelleB);
  // Pixels to fill divided by source pixels at hand. A zone of 0.3 on a source 1920 wide has 576
  // pixels, so filling 1080 enlarges it 1.875 times, shown as ×1,9; a zone of 0.5 gives 1.125 and
  // counts as sharp.
  const vergroesserung = ((platz?.b ?? 1) * rahmen.width) / Math.max(1, breite);
  const groesste = groessteBreite(seite, quelleB, quelleH);
  const unscharf = vergroesserung > SCHARF_BIS;

  // Changes go through `zoneAnpassen` with the aspect ratio and source size before they are
  // stored, and `zuschnittFest` is set in the same patch.
  const setze = (felder: Partial<Zone>) =>
    patchClip(clip.id, {
      zuschnitt: zoneZuschnitt(zoneAnpassen({ ...zone, ...felder }, seite, quelleB, quelleH)),
      zuschnittFest: true,
    });

  const befund = (
    <span className={unscharf ? styles.warnung : styles.befund}>
      {breite}×{Math.round(zone.h * quelleH)} ·{' '}
      {unscharf ? `×${vergroesserung.toFixed(1).replace('.', ',')}` : 'scharf'}
    </span>
  );

  // The lower limit gives way when the largest possible width is below 0.15, so `min` can't exceed
  // `max`.
  return (
    <Klappe titel="Shorts-Ausschnitt" start knoepfe={befund}>
      <ReglerZeile
        name="Größe"
        wert={zone.b}
        min={Math.min(KLEINSTE_BREITE, groesste)}
        max={groesste}
        schritt={0.005}
        form={PROZENT}
        setze={(b) => setze({ b, h: b })}
      />
      {LAGE.map(({ feld, name }) => (
        <ReglerZeile
          key={feld}
          name={name}
          wert={zone[feld]}
          min={0}
          max={1}
          schritt={0.002}
          form={PROZENT}
          setze={(wert) => setze({ [feld]: wert })}
        />
      ))}
      {platz && (
        <Schalter
          an={platz.fuellen === true}
          setze={(fuellen) => patchClip(clip.id, { platz: { ...platz, fuellen } })}
        >
          Rahmen ganz füllen
        </Schalter>
      )}
      <div className={styles.knoepfe}>
        {!imStudio && (
          <Knopf groesse="klein" onClick={() => setBereich('shorts')}>
            Im Shorts-Bereich öffnen
          </Knopf>
        )}
        <Knopf groesse="klein" onClick={() => shortsAufloesen(clip.id)}>
          Auflösen
        </Knopf>
      </div>
    </Klappe>
  );
}
