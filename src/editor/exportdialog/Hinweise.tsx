/*
 * Warns before the export about what would differ from the project: replaced fonts, a black end,
 * bars, another frame rate, lost sharpness. The hints are worked out from `projekt` and `wahl` on
 * each render and don't exclude one another, so several can stand together. Their buttons act in
 * different places: `setze` changes the export choice, `formatWechseln` the project itself, and
 * `ordnerWaehlen` asks for a folder with fonts.
 */
import { TriangleAlert } from 'lucide-react';
import type { ReactNode } from 'react';
import { gebrauchteClips } from '../../lib/bild/filmclips.ts';
import { gleicheForm, vorlageMit } from '../../lib/export/tabelle.ts';
import { ausgabeformat, type Exportwahl } from '../../lib/export/wahl.ts';
import {
  bessereAufloesung,
  minutenText,
  schwarzAb,
  seitenverhaeltnisName,
  verschenkt,
} from '../../lib/export/worte.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { Icon } from '../../ui/Icon.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import type { Dialogformat } from '../dialoge.ts';
import { ordnerWaehlen } from '../schriften/schriften.ts';
import { fehlendeSchriften } from '../schriften/titel.ts';
import { useSchriften } from '../schriften/useSchriften.ts';
import styles from './ExportDialog.module.css';

/**
 * `knopf` is left out where no single click would help, as with the black end.
 */
const Hinweis = ({ children, knopf }: { children: ReactNode; knopf?: ReactNode }) => (
  <div className={styles.hinweis}>
    <Icon bild={TriangleAlert} />
    <p>{children}</p>
    {knopf}
  </div>
);

/** The element with all of them: whoever only hears the page hears it with the button that exports. */
export const HINWEISE = 'exporthinweise';

/** What the user would only notice in the finished film, such as other fonts, a black end or bars. */
export function Hinweise({
  projekt,
  wahl,
  setze,
  formatWechseln,
}: {
  projekt: Projekt;
  wahl: Exportwahl;
  setze: (teil: Partial<Exportwahl>) => void;
  formatWechseln: (format: Dialogformat) => void;
}) {
  // Has to stand above the return for audio: React needs the same hooks on each render, and the
  // codec can change while this is mounted.
  useSchriften();
  if (wahl.codec === 'audio') return null;
  const { settings } = projekt;
  // Shape, frame rate and sharpness are compared with this worked-out format, since `wahl.fps` can
  // be 0.
  const format = ausgabeformat(wahl, settings);
  const groesste = verschenkt(projekt, format);
  // Without a `groesste` there is no `besser` either, and the last hint stays away. With 2160p
  // material and an output of 1920 × 1080 it names 2160p and, as the smaller side, 1080p.
  const besser = groesste && bessereAufloesung(groesste, format);
  // Compared with null below and not tested for truth, because 0 is a time too.
  const schwarz = schwarzAb(projekt);
  const { rat } = vorlageMit(wahl.vorlage);
  const schriften = fehlendeSchriften(gebrauchteClips(projekt));
  // The frame rate hint needs `wahl.fps` to be 0, so nobody is warned about a rate picked by hand.
  // With a project at 25 and an output at 30 the button sets `fps` to 25; the choice is then no
  // longer 0 and the hint goes.
  return (
    <div id={HINWEISE}>
      {schriften.length > 0 && (
        <Hinweis knopf={<Knopf onClick={() => void ordnerWaehlen()}>Schriftordner wählen</Knopf>}>
          Schrift fehlt auf diesem Rechner: <b>{schriften.join(', ')}</b> – die betroffenen Titel werden in
          einer Ersatzschrift exportiert.
        </Hinweis>
      )}
      {schwarz !== null && (
        <Hinweis>
          Das letzte Bild endet bei <b>{minutenText(schwarz)}</b>, Ton oder Untertitel gehen weiter – danach
          bleibt der Film schwarz. Kürze sie, wenn du das nicht willst.
        </Hinweis>
      )}
      {!gleicheForm(format, settings) && (
        <Hinweis
          knopf={
            <Knopf onClick={() => formatWechseln({ width: format.width, height: format.height })}>
              Mit KI anpassen
            </Knopf>
          }
        >
          Dein Projekt ist <b>{seitenverhaeltnisName(settings.width, settings.height)}</b>, diese Ausgabe ist{' '}
          <b>{seitenverhaeltnisName(format.width, format.height)}</b> — ohne Anpassung gibt es Balken.
          {rat && ` ${rat}`}
        </Hinweis>
      )}
      {wahl.fps === 0 && format.fps !== settings.fps && (
        <Hinweis
          knopf={<Knopf onClick={() => setze({ fps: settings.fps })}>Auf {settings.fps} fps stellen</Knopf>}
        >
          Dein Projekt läuft mit <b>{settings.fps} fps</b>, diese Ausgabe mit <b>{format.fps} fps</b> —
          Schwenks und Bewegungen können dabei ruckeln.
        </Hinweis>
      )}
      {besser && (
        <Hinweis knopf={<Knopf onClick={() => setze({ aufloesung: besser.wert })}>{besser.text}</Knopf>}>
          Auf der Timeline liegt Material mit {groesste}p – exportiert wird aber nur mit{' '}
          {Math.min(format.width, format.height)}p. Dabei geht Schärfe verloren.
        </Hinweis>
      )}
    </div>
  );
}
