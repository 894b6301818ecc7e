import { memo, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipEnde } from '../../../lib/tempo/dauer.ts';
import { useKartenausfaelle } from '../../ansicht/useKartenausfaelle.ts';
import type { Bahnansicht } from '../blick.ts';
import type { Bahnclips } from '../geometrie/bahnclips.ts';
import styles from './Bahn.module.css';
import { bilderAbonnieren } from './bilder.ts';
import { type Bahninhalt, bahnstueckMalen } from './malen.ts';
import { baldMalen, nachDemMalen } from './malreihe.ts';
import { streifenAbonnieren } from './streifenspeicher.ts';
import { useVersatz } from './useVersatz.ts';

/** Width of one canvas when it is drawn. */
const STUECK = 640;

/** Milliseconds without a change after which also what lies out of sight is drawn anew. */
const RUHE = 200;

interface BahnbildProps extends Pick<Bahninhalt, 'art' | 'hoehe' | 'assets'> {
  inhalt: Bahnclips;
  ansicht: Bahnansicht;
}

/**
 * The pictures and waveforms of a lane. They are drawn on a row of canvases, so that a thousand clips cost no
 * more than a few, and scrolling or moving a clip draws only the canvases that it touches. After a zoom the old
 * ones stay, stretched, until the new ones are drawn.
 */
export const Bahnbild = memo(function Bahnbild({ ansicht, inhalt, ...rest }: BahnbildProps) {
  const [gemalt, versatz] = useVersatz(inhalt, ansicht);
  const bahn = { inhalt: gemalt, ...rest };
  const [fertige, setFertige] = useState(ansicht);
  const veraltet = fertige.zoom !== ansicht.zoom;
  useEffect(() => (veraltet ? nachDemMalen(() => setFertige(ansicht)) : undefined), [veraltet, ansicht]);
  return (
    <div key={useKartenausfaelle()} className={styles.bilder} style={{ '--versatz': versatz }}>
      {veraltet && <Bildreihe key={fertige.zoom} ansicht={fertige} {...bahn} />}
      {/* While the zoom goes on, only what is in view is worth drawing. */}
      <Bildreihe key={ansicht.zoom} ansicht={ansicht} nurSichtbar={veraltet} {...bahn} />
    </div>
  );
});

function Bildreihe({
  inhalt: { clips, stufen },
  ansicht,
  nurSichtbar,
  ...bahn
}: BahnbildProps & {
  nurSichtbar?: boolean;
}) {
  const { zoom, sichtbar } = ansicht;
  const { von, bis } = nurSichtbar ? sichtbar : ansicht;
  const dauer = STUECK / zoom;
  const stellen: number[] = [];
  for (let stelle = Math.floor(von / dauer); stelle * dauer < bis; stelle++) stellen.push(stelle);
  return stellen.map((stelle) => {
    const ab = stelle * dauer;
    const ende = ab + dauer;
    return (
      <Bildstueck
        key={stelle}
        {...bahn}
        clips={clips.filter((clip) => clip.start < ende && clipEnde(clip) > ab)}
        stufen={stufen}
        zoom={zoom}
        von={ab}
        bis={ende}
        sichtbar={ab < sichtbar.bis && ende > sichtbar.von}
      />
    );
  });
}

interface BildstueckProps extends Bahninhalt {
  sichtbar: boolean;
}

/** Where a clip lies in the frame isn't seen on its lane, and the hand that moves it there needs the time. */
const LAGE: ReadonlySet<string> = new Set<keyof Clip>(['posX', 'posY', 'scale', 'rotation']);

const sehenGleichAus = (a: Clip, b: Clip): boolean =>
  a === b ||
  Object.keys({ ...a, ...b }).every(
    (feld) => LAGE.has(feld) || a[feld as keyof Clip] === b[feld as keyof Clip],
  );

/** Whether two states of a stretch look the same. */
function gleich(a: BildstueckProps, b: BildstueckProps): boolean {
  return (
    a.art === b.art &&
    a.hoehe === b.hoehe &&
    a.clips.length === b.clips.length &&
    a.clips.every((clip, i) => {
      const medium = clip.assetId ?? '';
      return (
        sehenGleichAus(clip, b.clips[i]!) &&
        a.stufen.get(clip.id) === b.stufen.get(clip.id) &&
        a.assets[medium] === b.assets[medium]
      );
    })
  );
}

const Bildstueck = memo(function Bildstueck({ sichtbar, ...inhalt }: BildstueckProps) {
  const leinwand = useRef<HTMLCanvasElement>(null);
  const schonGemalt = useRef(false);

  useLayoutEffect(() => {
    let abos: (() => void)[] = [];
    const kuendigen = () => {
      for (const eines of abos) eines();
      abos = [];
    };
    const malen = () => {
      kuendigen();
      const vollstaendig = !leinwand.current || bahnstueckMalen(leinwand.current, inhalt);
      schonGemalt.current = true;
      if (!vollstaendig) abos = [bilderAbonnieren(spaeter), streifenAbonnieren(spaeter)];
    };
    const spaeter = () => {
      kuendigen();
      abos = [baldMalen(malen, sichtbar)];
    };
    // A change by the user's hand shows at once, together with the clip's frame. Out of sight it can wait for the
    // hand to rest.
    if (!schonGemalt.current) spaeter();
    else if (sichtbar) malen();
    else {
      const ruhe = setTimeout(spaeter, RUHE);
      abos = [() => clearTimeout(ruhe)];
    }
    return kuendigen;
  });

  const { von, bis } = inhalt;
  return <canvas ref={leinwand} className={styles.bild} style={{ '--von': von, '--dauer': bis - von }} />;
}, gleich);
