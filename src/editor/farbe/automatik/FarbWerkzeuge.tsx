/*
 * Offers corrections that are computed from the picture: a natural improvement, matching to
 * another clip, and look proposals. A click starts a function from `rechnen.ts`; progress and
 * results come back through the stores `korrektur` and `lookvorschlaege`, which this panel
 * subscribes to. While either of them is running, the tool buttons are locked. The protected
 * colours are held here, edited by `Schutzfarben` and handed to `natuerlichVerbessern`.
 */
import { Contrast, Sparkles, WandSparkles } from 'lucide-react';
import { type ComponentProps, useState } from 'react';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { kiKnotenVeraltet } from '../../../lib/farbe/analyse/kiknoten.ts';
import type { Farbe } from '../../../lib/farbe/farbe.ts';
import { medienname, referenzKandidaten } from '../../../lib/farbe/uebertragen.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import type { IconBild } from '../../../ui/Icon.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { Menue } from '../../../ui/Menue.tsx';
import { useEditor } from '../../store/useEditor.ts';
import { useFarbziel } from '../useFarbziel.ts';
import styles from './FarbWerkzeuge.module.css';
import { Lookvorschlaege } from './Lookvorschlaege.tsx';
import { angleichen, korrektur, lookvorschlaege, natuerlichVerbessern } from './rechnen.ts';
import { Schutzfarben } from './Schutzfarben.tsx';
import { Werkzeugbericht } from './Werkzeugbericht.tsx';

/** Corrections that are computed from the picture. */
export function FarbWerkzeuge() {
  const clip = useFarbziel()?.clip;
  const assets = useEditor(({ project }) => project.assets);
  // Without a clip the selector returns a new empty array on each call. `useShallow` compares the
  // entries instead of the array itself, so a new list with the same clips causes no further
  // render.
  const andere = useEditor(useShallow(({ project }) => (clip ? referenzKandidaten(project, clip) : [])));
  const rechnung = useStore(korrektur);
  const looksucht = useStore(lookvorschlaege, ({ phase }) => phase === 'laeuft');
  // Not tied to a clip: the colours stay when another clip is chosen and are lost when this
  // component unmounts.
  const [schutz, setSchutz] = useState<readonly Farbe[]>([]);

  // Must come after the hooks above, which have to run whether or not there is a clip.
  if (!clip)
    return (
      <Klappe titel="Werkzeuge" start>
        <Leerzustand
          titel="Kein Clip gewählt"
          text="Unten einen Clip anklicken, dann lassen sich hier Vorschläge rechnen."
        />
      </Klappe>
    );

  // The clip's medium has to be among the project's assets, otherwise the tools stay disabled.
  const lesbar = assets[clip.assetId ?? ''] !== undefined;
  const veraltete = clip.gradeKnoten?.filter((knoten) => kiKnotenVeraltet(clip, knoten)).length ?? 0;

  const laeuft = looksucht || rechnung.phase === 'laeuft';
  // A result counts only for clips that its run covered. Choosing another clip hides the report
  // instead of showing it for the wrong picture.
  const ergebnis = rechnung.lauf?.clips.has(clip.id) ? rechnung.ergebnis : undefined;
  // What was undone or removed has done nothing.
  const steht = clip.gradeKnoten?.some(({ herkunft }) => herkunft?.werkzeug === ergebnis?.werkzeug);
  // The report appears while a node of the clip still comes from the same tool, or when the
  // proposal had no effect and there is no node to look for. Without a result, `steht` may be true
  // because undefined equals undefined; the leading `ergebnis &&` makes that harmless.
  const befund = ergebnis && (steht || !ergebnis.vorschlag.wirkt) && ergebnis;
  // Both menus list the same clips and differ only in `ganz`: false for the careful approach, true
  // for Color Match.
  const referenzen = (ganz: boolean) =>
    andere.map((einer: Clip) => ({
      text: medienname({ assets }, einer),
      kuerzel: `${einer.start.toFixed(1)} s`,
      tun: () => angleichen(clip, einer, ganz),
    }));

  return (
    <Klappe titel="Werkzeuge" start>
      {veraltete > 0 && <Hinweis art="warnung">{veraltetText(veraltete)}</Hinweis>}
      <Werkzeug
        icon={WandSparkles}
        name="Natürlich verbessern"
        aus={!lesbar || laeuft}
        hilfe="Tonwerte setzen, Farbstich ausgleichen — vorsichtig, und ohne Abendlicht oder Nacht neutralzurechnen."
        onClick={() => natuerlichVerbessern(clip, schutz)}
      />
      <Menue
        knopf={
          <Werkzeug
            icon={Contrast}
            name="Aufnahmen angleichen"
            aus={!lesbar || laeuft || !andere.length}
            hilfe={
              andere.length
                ? 'Diesen Clip behutsam an eine andere Aufnahme heranführen.'
                : 'Dafür braucht es mindestens einen zweiten Videoclip.'
            }
          />
        }
        eintraege={referenzen(false)}
      />
      {andere.length > 0 && (
        <Menue
          knopf={
            <Werkzeug
              icon={Sparkles}
              name="Color Match"
              aus={!lesbar || laeuft}
              hilfe="Helligkeit, Kontrast und Grundton einer anderen Aufnahme übernehmen, auch wenn sie weit auseinanderliegen."
            />
          }
          eintraege={referenzen(true)}
        />
      )}
      <Lookvorschlaege clip={clip} aus={!lesbar || laeuft} />
      <Schutzfarben farben={schutz} setze={setSchutz} />
      {laeuft && <p className={styles.laeuft}>Wird gerechnet…</p>}
      {befund && <Werkzeugbericht {...befund} />}
    </Klappe>
  );
}

/**
 * The singular has its own sentence because the verbs change along with the noun. The caller asks
 * for a text only above 0.
 */
const veraltetText = (anzahl: number) =>
  anzahl === 1
    ? 'Ein Vorschlag wurde für einen anderen Stand dieses Clips gerechnet. Er wirkt weiter — neu rechnen lohnt sich.'
    : `${anzahl} Vorschläge wurden für einen anderen Stand dieses Clips gerechnet. Sie wirken weiter — neu rechnen lohnt sich.`;

/**
 * `name` is dropped from the button's attributes because here it is the visible label, and it is
 * required.
 */
interface WerkzeugProps extends Omit<ComponentProps<'button'>, 'name' | 'title'> {
  icon: IconBild;
  name: string;
  hilfe: string;
  aus: boolean;
}

/** A large button with a line that says what it does. */
function Werkzeug({ icon, name, hilfe, aus, ...rest }: WerkzeugProps) {
  // `rest` is spread before `disabled`, so `aus` wins over a `disabled` among the passed props.
  // Click handlers reach the button through `rest`.
  return (
    <div className={styles.werkzeug}>
      <Knopf {...rest} groesse="gross" icon={icon} disabled={aus}>
        {name}
      </Knopf>
      <Hinweis>{hilfe}</Hinweis>
    </div>
  );
}
