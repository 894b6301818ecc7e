import { type PointerEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useKartenausfaelle } from '../ansicht/useKartenausfaelle.ts';
import { useEinstellung } from '../programm/einstellungsstand.ts';
import { useEditor } from '../store/useEditor.ts';
import { Bildlauf, type Medienhinweis } from '../wiedergabe/bildlauf.ts';
import { zeigerVerfolgen } from '../ziehen/zeiger.ts';
import { AUFLAGEN } from './auflagen.ts';
import { Bildhinweis } from './Bildhinweis.tsx';
import { monitorhakenSetzen } from './haken.ts';
import { LeerWarnung } from './LeerWarnung.tsx';
import { Monitorleinwand } from './leinwand.ts';
import styles from './Monitor.module.css';
import type { Monitorzoom } from './zoom.ts';

/** The place of the picture, with everything that lies over it. `hart` leaves its pixels their edges. */
export function Buehne({ zoom, hart }: { zoom: Monitorzoom; hart?: boolean }) {
  const [buehne, setBuehne] = useState<HTMLElement | null>(null);
  const [leinwand, setLeinwand] = useState<HTMLCanvasElement | null>(null);
  const { width, height } = useEditor(({ project }) => project.settings);
  const hinweis = useBildlauf(leinwand);
  const platz = usePlatz(buehne);
  const skala = zoom === 'fit' || platz.vollbild ? Math.min(platz.b / width, platz.h / height) : zoom;
  const b = Math.max(32, Math.floor(width * skala));
  const h = Math.max(18, Math.floor(height * skala));
  const schiebbar = b > platz.b + 1 || h > platz.h + 1;

  return (
    <Monitorleinwand value={leinwand}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: by key the picture is scrolled like any other */}
      <div
        ref={setBuehne}
        className={styles.buehne}
        data-monitorbuehne
        data-schiebbar={schiebbar || undefined}
        onPointerDown={(ereignis) => schiebbar && schieben(ereignis)}
        // The browser would scroll by itself as long as the wheel is pressed.
        onMouseDown={(ereignis) => ereignis.button === RAD && ereignis.preventDefault()}
      >
        <div className={styles.rahmen} style={{ width: b, height: h }}>
          <canvas
            key={useKartenausfaelle()}
            ref={setLeinwand}
            className={styles.leinwand}
            data-hart={hart || undefined}
          />
          <Auflagen amRand={false} />
          <div className={styles.unten}>
            <LeerWarnung />
            <Bildhinweis {...hinweis} />
          </div>
        </div>
        <div
          className={styles.rand}
          style={{ width: platz.b, height: platz.h, '--frei': `${(platz.b - b) / 2}px` }}
        >
          <Auflagen amRand />
        </div>
      </div>
    </Monitorleinwand>
  );
}

function Auflagen({ amRand }: { amRand: boolean }) {
  const namen = useEditor((stand) =>
    AUFLAGEN.filter((auflage) => Boolean(auflage.amRand) === amRand && auflage.zeigen(stand))
      .map(({ name }) => name)
      .join(),
  ).split(',');
  return AUFLAGEN.filter(({ name }) => namen.includes(name)).map(({ name, Flaeche }) => (
    <Flaeche key={name} />
  ));
}

/** Runs the monitor on the canvas; gives the files that it doesn't show. */
function useBildlauf(leinwand: HTMLCanvasElement | null): Medienhinweis {
  const [hinweis, setHinweis] = useState<Medienhinweis>({ unlesbar: [], erwartet: [] });
  const lauf = useRef<Bildlauf | null>(null);
  useEffect(() => {
    if (!leinwand) return;
    const neuer = new Bildlauf(leinwand, setHinweis);
    lauf.current = neuer;
    monitorhakenSetzen(leinwand, neuer);
    return () => neuer.beenden();
  }, [leinwand]);

  const qualitaet = useEinstellung('vorschauQualitaet');
  // biome-ignore lint/correctness/useExhaustiveDependencies: another canvas has another run
  useEffect(() => {
    if (qualitaet) lauf.current?.setQualitaet(qualitaet);
  }, [qualitaet, leinwand]);
  return hinweis;
}

/** Room that the stage has for the picture, in screen points, and whether that is the whole screen. */
function usePlatz(buehne: HTMLElement | null): { b: number; h: number; vollbild: boolean } {
  const [platz, setPlatz] = useState({ b: 0, h: 0, vollbild: false });
  useLayoutEffect(() => {
    if (!buehne) return;
    const messen = () => {
      const { clientWidth: b, clientHeight: h } = buehne;
      const vollbild = document.fullscreenElement === buehne;
      setPlatz((alt) => (alt.b === b && alt.h === h && alt.vollbild === vollbild ? alt : { b, h, vollbild }));
    };
    messen();
    const groesse = new ResizeObserver(messen);
    groesse.observe(buehne);
    return () => groesse.disconnect();
  }, [buehne]);
  return platz;
}

/** The number of the button under the wheel. */
const RAD = 1;

/** The pointer takes a picture along that is larger than its place; with the wheel pressed also over a clip's handles. */
function schieben(druck: PointerEvent<HTMLElement>): void {
  if (druck.button > RAD) return;
  const { currentTarget: buehne, clientX, clientY } = druck;
  const { scrollLeft, scrollTop } = buehne;
  zeigerVerfolgen(druck, (jetzt) =>
    buehne.scrollTo(scrollLeft + clientX - jetzt.clientX, scrollTop + clientY - jetzt.clientY),
  );
}
