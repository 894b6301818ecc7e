/*
 * Sets the three equalizer bands and the compressor of a clip. Every control, including the two
 * buttons in the header, ends in one patch function that writes to the store under the clip's id.
 * Missing values are displayed as 0, so a clip needs no stored settings until something is
 * changed.
 */
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { zahlform } from '../../../ui/wertform.ts';
import { PROZENT } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';

/**
 * "band" must match the keys of the clip's eq, because it is used both to read and to write the
 * value.
 */
const BAENDER = [
  { band: 'tief', name: 'Tiefen' },
  { band: 'mitte', name: 'Mitten' },
  { band: 'hoch', name: 'Höhen' },
] as const;

const DEZIBEL = zahlform({ stellen: 1, einheit: ' dB', mitPlus: true });

/**
 * Replaces all three bands and the compressor at once, so earlier settings of these are lost. The
 * values have to fit the sliders below, which run from -12 to 12 and from 0 to 1.
 */
const STIMME_KLAR: Partial<Clip> = { eq: { tief: -3, mitte: 2, hoch: 3 }, kompressor: 0.45 };

/** Shapes the sound of a clip. */
export function EqualizerAbschnitt({ clip }: { clip: Clip }) {
  const setze = (felder: Partial<Clip>) => editorStore.getState().patchClip(clip.id, felder);
  // The other bands are copied along because eq is handed over as a whole object. With tief at -3,
  // moving mitte to 2 sends both; without the copy, tief would be missing from it. A clip without
  // eq simply starts with the one band.
  const band = (name: keyof NonNullable<Clip['eq']>, wert: number) =>
    setze({ eq: { ...clip.eq, [name]: wert } });
  // "Aus" writes undefined and not zeros, which brings the clip back to having no sound settings,
  // while the sliders read 0 either way.
  return (
    <Klappe
      titel="Equalizer & Kompressor"
      start
      knoepfe={
        <>
          <Knopf
            art="still"
            groesse="klein"
            tipp="Stimme klarer: weniger Dröhnen, mehr Präsenz, gleichmäßiger"
            onClick={() => setze(STIMME_KLAR)}
          >
            Stimme klar
          </Knopf>
          <Knopf
            art="still"
            groesse="klein"
            tipp="Alles zurück"
            onClick={() => setze({ eq: undefined, kompressor: undefined })}
          >
            Aus
          </Knopf>
        </>
      }
    >
      {BAENDER.map(({ band: name, name: wort }) => (
        <ReglerZeile
          key={name}
          name={wort}
          wert={clip.eq?.[name] ?? 0}
          min={-12}
          max={12}
          schritt={0.5}
          form={DEZIBEL}
          setze={(wert) => band(name, wert)}
          standard={0}
        />
      ))}
      <ReglerZeile
        name="Kompressor"
        wert={clip.kompressor ?? 0}
        min={0}
        max={1}
        schritt={0.01}
        form={PROZENT}
        setze={(kompressor) => setze({ kompressor })}
        standard={0}
      />
      <Hinweis>
        Tiefen 120 Hz · Mitten 1 kHz · Höhen 8 kHz. Der Kompressor gleicht laute und leise Stellen aus.
        Vorschau und Export klingen gleich.
      </Hinweis>
    </Klappe>
  );
}
