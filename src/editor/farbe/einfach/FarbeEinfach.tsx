/*
 * Shows the simple colour panel for one clip. The grade in `stand` decides what appears: if the
 * values of the step that `einfachschritt` picks can be expressed by the simple controls, there
 * are looks, a strength and the image sliders, otherwise a notice and the strength alone. Nothing
 * is kept here; changes to the look and the image go through `sichtbarSetzen`, the strength goes
 * straight to `sichtbarAendern`, and both end in `farbeSchreiben`.
 */
import { EINFACH_REGLER, einfachDarstellbar } from '../../../lib/farbe/einfach.ts';
import { standBei } from '../../../lib/farbe/farbkeyframes.ts';
import { LOOKS } from '../../../lib/farbe/filmlooks.ts';
import { gradeVoll, type VolleGradeWerte } from '../../../lib/farbe/gradewerte.ts';
import {
  einfachAnschalten,
  einfachschritt,
  gesamtstaerke,
  gesamtstaerkeSetzen,
  schrittSetzen,
  schrittwerte,
} from '../../../lib/farbe/schritte.ts';
import { Chip } from '../../../ui/Chip.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { type Wertform, zahlform } from '../../../ui/wertform.ts';
import { PROZENT } from '../../regler/formen.ts';
import { farbeSchreiben } from '../schreiben.ts';
import type { Farbblick } from '../useFarbziel.ts';
import styles from './FarbeEinfach.module.css';
import { LiegtDarunter } from './LiegtDarunter.tsx';

/** As many looks as fit without searching; the one that is set always shows. */
const ANGEBOTEN = 7;

const UM_NULL = zahlform({ faktor: 100, mitPlus: true, wort: 'neutral' });
/**
 * Keyed by the `id` of a slider in `EINFACH_REGLER`; an id without an entry is written as a
 * percentage.
 */
const FORMEN: Record<string, Wertform> = { helligkeit: UM_NULL, waerme: UM_NULL };

/** Changes a clip's colours here, where no switch tells that they are off. */
const sichtbarAendern = (clipId: string, aendern: typeof einfachAnschalten) =>
  farbeSchreiben(clipId, (clip, zeit) => {
    // Switching on comes first, and the change is then worked out on a clip that already has those
    // fields. Worked out on the bare clip, it would start from a state that is still off.
    const an = einfachAnschalten(clip, zeit);
    // The later spread wins, so a field that the change returns replaces the one from switching
    // on, and the others from switching on still get written.
    return { ...an, ...aendern({ ...clip, ...an }, zeit) };
  });

/**
 * The step is looked up again from the clip at the moment of writing, after switching on, and not
 * taken from the last render.
 */
const sichtbarSetzen = (clipId: string, felder: Partial<VolleGradeWerte>) =>
  sichtbarAendern(clipId, (clip, zeit) =>
    schrittSetzen(clip, zeit, einfachschritt(standBei(clip, zeit)), felder),
  );

/** The colours of a clip for somebody who never graded: a look, and four sliders. */
export function FarbeEinfach({ clip, stand }: Farbblick) {
  // Only this one step is tested; further steps do not lead to the notice.
  const darstellbar = einfachDarstellbar({ grade: schrittwerte(stand, einfachschritt(stand)) });
  return (
    <div className={styles.einfach}>
      {darstellbar.ok ? (
        <>
          <Lookwahl clip={clip} stand={stand} />
          <StaerkeRegler clip={clip} stand={stand} />
          <Bildregler clip={clip} stand={stand} />
        </>
      ) : (
        <>
          <section>
            <Hinweis>
              <b>Individuelle Bearbeitung</b>
              <br />
              Die Grundkorrektur dieses Clips lässt sich mit den einfachen Reglern nicht beschreiben (
              {darstellbar.grund}). Sie bleibt unangetastet — zum Ändern oben auf <b>Profi</b> umschalten.
            </Hinweis>
          </section>
          <StaerkeRegler clip={clip} stand={stand} />
        </>
      )}
      <LiegtDarunter clip={clip} stand={stand} />
    </div>
  );
}

type Teil = Pick<Farbblick, 'clip' | 'stand'>;

function Lookwahl({ clip, stand }: Teil) {
  const nummer = einfachschritt(stand);
  const { look, lookStaerke } = gradeVoll(schrittwerte(stand, nummer));
  // A click on the look that is already set keeps its strength, another look starts at 1. With
  // look A at 0.4, choosing A writes 0.4 and choosing B writes 1. A strength of 0 counts as none
  // here, so choosing A again at 0 also writes 1.
  const setze = (neu: string | null) =>
    sichtbarSetzen(clip.id, { look: neu, lookStaerke: (neu === look && lookStaerke) || 1 });
  // The chips keep the order of `LOOKS`; a set look at index 9 stands as an eighth one behind the
  // first seven.
  return (
    <section>
      <h3>Look</h3>
      <div className={styles.looks}>
        <Chip aktiv={!look} onClick={() => setze(null)}>
          Ohne
        </Chip>
        {LOOKS.filter(({ id }, i) => i < ANGEBOTEN || id === look).map(({ id, name }) => (
          <Chip key={id} aktiv={look === id} tipp={name} onClick={() => setze(id)}>
            {name}
          </Chip>
        ))}
      </div>
    </section>
  );
}

function StaerkeRegler({ clip, stand }: Teil) {
  // Moving this slider also switches the colours on, since it writes through `sichtbarAendern`.
  return (
    <section data-tipp="Wie weit die ganze Korrektur wirkt. 0 % = aus.">
      <ReglerZeile
        name="Stärke"
        wert={gesamtstaerke(stand)}
        min={0}
        max={1}
        schritt={0.01}
        form={PROZENT}
        standard={1}
        setze={(staerke) => sichtbarAendern(clip.id, (c, zeit) => gesamtstaerkeSetzen(c, zeit, staerke))}
      />
      <Hinweis>Wie weit die ganze Korrektur wirkt. Bei 0 % sieht man das Original.</Hinweis>
    </section>
  );
}

function Bildregler({ clip, stand }: Teil) {
  const nummer = einfachschritt(stand);
  // Gaps are filled before the sliders read, so `lesen` gets a complete set of values even from a
  // step that stores nothing.
  const werte = gradeVoll(schrittwerte(stand, nummer));
  // `schreiben` turns a slider's value into grade fields, based on the values of this render.
  return (
    <section>
      <h3>Bild</h3>
      {EINFACH_REGLER.map(({ id, name, hilfe, neutral, min, max, schritt, lesen, schreiben }) => (
        <div key={id}>
          <ReglerZeile
            name={name}
            wert={lesen(werte)}
            min={min}
            max={max}
            schritt={schritt}
            form={FORMEN[id] ?? PROZENT}
            standard={neutral}
            nullpunkt={neutral}
            setze={(wert) => sichtbarSetzen(clip.id, schreiben(werte, wert))}
          />
          <Hinweis>{hilfe}</Hinweis>
        </div>
      ))}
    </section>
  );
}
