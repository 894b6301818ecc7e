/*
 * Edits the chosen tile by numbers and reports how many pixels the source supplies for it. It
 * reads the same draft and the same tiles as the stage, so a drag there shows here at once.
 * Position, size and filling go back as a changed copy of the tile through kachelSetzen. The
 * aspect ratio goes into the draft alone: the stage reads it when a grip is pulled, and choosing
 * it leaves the present tile as it is.
 */
import { KACHELSEITEN, kachelMitWert } from '../../../lib/shorts/kacheln.ts';
import { kachelGefuellt } from '../../../lib/shorts/layouts.ts';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { Wertfeld } from '../../../ui/Wertfeld.tsx';
import { zahlform } from '../../../ui/wertform.ts';
import { setShortsEntwurf, useShortsEntwurf } from '../entwurf.ts';
import { type Studioquelle, studiokacheln, studioschaerfe } from '../quelle.ts';
import styles from './Kacheln.module.css';
import { kachelSetzen } from './kachelstand.ts';

/**
 * The keys are those of a tile, and the constant assertion lets kachel[feld] be typed as a number
 * field.
 */
const FELDER = [
  { feld: 'x', name: 'Links' },
  { feld: 'y', name: 'Oben' },
  { feld: 'b', name: 'Breite' },
  { feld: 'h', name: 'Höhe' },
] as const;
/**
 * The fields hold shares and show percentages: 0.125 appears as 12.5 %, and a step of 0.01 is one
 * percentage point.
 */
const ANTEIL = zahlform({ faktor: 100, stellen: 1, einheit: ' %' });
const SEITEN = KACHELSEITEN.map((wert) => ({ wert, text: wert }));
/**
 * The segments work with texts, while the tile stores a boolean; 'ja' stands for true. A choice
 * here is kept on the tile itself, until fuellenSetzen removes such settings from all tiles.
 */
const FUELLEN = [
  { wert: 'ja', text: 'füllen' },
  { wert: 'nein', text: 'einpassen' },
] as const;

/** Place and size of the chosen tile in numbers, and how sharp its picture will be. */
export function KachelZahlen({ quelle }: { quelle: Studioquelle }) {
  const entwurf = useShortsEntwurf((stand) => stand);
  const kacheln = studiokacheln(entwurf, quelle);
  // Same limit as on the stage, so that both speak of the same tile. With no tiles it becomes -1,
  // the lookup finds nothing and the component shows nothing.
  const stelle = Math.min(entwurf.kachelWahl, kacheln.length - 1);
  const kachel = kacheln[stelle];
  if (!kachel) return null;
  const { rahmen } = quelle;
  const schaerfe = studioschaerfe(entwurf, quelle);
  // The sharpness list may be shorter than the list of tiles; a tile beyond its end shows the last
  // entry. The list must hold at least one.
  const { pixelB, pixelH, faktor, gut } = schaerfe[Math.min(stelle, schaerfe.length - 1)]!;
  return (
    <div className={styles.zahlen}>
      <strong>Kachel {stelle + 1}</strong>
      <div className={styles.felder}>
        {FELDER.map(({ feld, name }) => (
          // biome-ignore lint/a11y/noLabelWithoutControl: the field inside is one
          <label key={feld} className={styles.feld}>
            {name}
            <Wertfeld
              wert={kachel[feld]}
              min={0}
              max={1}
              schritt={0.01}
              form={ANTEIL}
              setze={(wert) => kachelSetzen(quelle, stelle, kachelMitWert(kachel, feld, wert))}
            />
          </label>
        ))}
      </div>
      <Feldzeile name="Seitenverhältnis" oben>
        <Segmente
          name="Seitenverhältnis"
          breit
          werte={SEITEN}
          wert={entwurf.kachelSeite}
          setze={(kachelSeite) => setShortsEntwurf({ kachelSeite })}
        />
      </Feldzeile>
      <Feldzeile name="Bild in der Kachel" oben>
        <Segmente
          name="Bild in der Kachel"
          breit
          werte={FUELLEN}
          wert={kachelGefuellt(entwurf.layout, stelle, kachel, entwurf.fuellen) ? 'ja' : 'nein'}
          setze={(wert) => kachelSetzen(quelle, stelle, { ...kachel, fuellen: wert === 'ja' })}
        />
      </Feldzeile>
      <dl className={styles.masse}>
        <dt>In Pixeln</dt>
        <dd>
          {Math.round(kachel.b * rahmen.b)} × {Math.round(kachel.h * rahmen.h)}
        </dd>
        <dt>Quelle liefert</dt>
        <dd>
          {pixelB} × {pixelH}
        </dd>
        <dt>Schärfe</dt>
        <dd data-unscharf={!gut || undefined}>
          {gut ? `scharf · ×${faktor.toFixed(2)}` : `wird hochgerechnet · ×${faktor.toFixed(1)}`}
        </dd>
      </dl>
      <Hinweis>
        Ziehen verschiebt, die acht Griffe ändern die Größe. Alt hebt das Einrasten auf. Pfeiltasten schieben
        um 1 %, mit Umschalt um 5 %.
      </Hinweis>
    </div>
  );
}
