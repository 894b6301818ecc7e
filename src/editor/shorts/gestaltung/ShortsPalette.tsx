/*
 * Puts together the controls for the look of a short, and shows which of them make sense at the
 * moment. The source and the draft are read once at the top and handed down to the parts, so these
 * agree within one render. Some controls write straight into the draft; others go through
 * aktionen.ts, which can also apply the layout to a short that already exists. The two searches
 * share one analysis state: while an analysis runs, both buttons are locked, and the label tells
 * which search it is. The foot applies the layout by hand or dissolves the short.
 */
import { Clapperboard } from 'lucide-react';
import { layoutVon } from '../../../lib/shorts/layouts.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { Haken } from '../../../ui/Schalter.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { dialogZeigen } from '../../dialoge.ts';
import { PROZENT, SEKUNDEN } from '../../regler/formen.ts';
import { useEditor } from '../../store/useEditor.ts';
import { type ShortsEntwurf, setShortsEntwurf, useShortsEntwurf } from '../entwurf.ts';
import { layoutAnwenden } from '../layoutanwenden.ts';
import { type Studioquelle, shortIstOffen, studioschaerfe } from '../quelle.ts';
import { fensterAutomatischSetzen, wechselSuchen } from '../suchen.ts';
import { useAuswertung } from '../useAuswertung.ts';
import { useStudioquelle } from '../useStudioquelle.ts';
import { abstandSetzen, fuellenSetzen, rahmenArtSetzen, shortsAufloesen } from './aktionen.ts';
import { KachelBuehne } from './KachelBuehne.tsx';
import { KachelZahlen } from './KachelZahlen.tsx';
import { Kurzvorschau } from './Kurzvorschau.tsx';
import { Layoutwahl } from './Layoutwahl.tsx';
import styles from './ShortsPalette.module.css';

/**
 * The values are those of ansicht in the draft; the choice changes the monitor on the left, not
 * the short.
 */
const ANSICHTEN = [
  { wert: 'quelle', text: 'Fenster setzen', tipp: 'Links das Original mit den Fenstern' },
  { wert: 'ergebnis', text: 'Ergebnis groß', tipp: 'Links das fertige Hochformat' },
] as const;
const RAHMENARTEN = [
  { wert: 'voll', text: 'Ganzes Bild' },
  { wert: 'mittig', text: 'Mittig, Platz für Text' },
] as const;

/** How the shorts look: layout, windows, tiles and what finds them by itself. */
export function ShortsPalette({ mitLayouts = false }: { mitLayouts?: boolean }) {
  const quelle = useStudioquelle();
  const entwurf = useShortsEntwurf((stand) => stand);
  const auswertung = useAuswertung();
  // The hooks stand before this early return, because React needs the same hooks in the same order
  // on each render, with or without a clip.
  if (!quelle)
    return (
      <Leerzustand
        icon={Clapperboard}
        titel="Kein Videoclip"
        text="Zieh dein Querformat-Video auf die Timeline. Dann liegen links die Fokus-Fenster und hier rechts die Layouts."
      />
    );
  const { layout } = entwurf;
  // True just while the window search itself runs. Another analysis locks the button too, but
  // neither changes its label nor shows its progress here.
  const suchtFenster = auswertung?.lauf?.stelle === 'framing';
  return (
    <div className={styles.palette}>
      <Klappe titel="So sieht der Short aus" start kurz={`${quelle.rahmen.b}×${quelle.rahmen.h}`}>
        <div className={styles.mitte}>
          <Kurzvorschau quelle={quelle} />
        </div>
        <Segmente
          name="Ansicht im Monitor"
          breit
          werte={ANSICHTEN}
          wert={entwurf.ansicht}
          setze={(ansicht) => setShortsEntwurf({ ansicht })}
        />
      </Klappe>
      {mitLayouts && (
        <Klappe titel="Layout-Palette" start kurz={layoutVon(layout).name}>
          <Layoutwahl />
        </Klappe>
      )}
      {layout !== 'wechsel' && (
        <Klappe titel="Kacheln formen" kurz={entwurf.kacheln ? 'eigene Form' : undefined}>
          <Hinweis>
            Wo die Fenster im Hochformat liegen. Ziehen verschiebt, die acht Griffe ändern die Größe.
          </Hinweis>
          <div className={styles.kacheln}>
            <KachelBuehne quelle={quelle} />
            <KachelZahlen quelle={quelle} />
          </div>
        </Klappe>
      )}
      <Klappe titel="Einstellungen">
        <Einstellungen quelle={quelle} entwurf={entwurf} />
      </Klappe>
      {layout === 'wechsel' && (
        <Klappe titel="Bildwechsel nach Bewegung" start>
          <Wechsel quelle={quelle} entwurf={entwurf} />
        </Klappe>
      )}
      <Klappe titel="Fenster automatisch setzen" kurz="lokal">
        <Hinweis>
          Velmo misst, wo sich über die Aufnahme hinweg etwas bewegt, und setzt die Fenster dorthin. Gesichter
          und Stimmen erkennt es dabei nicht: Wer still sitzt und nur zuhört, wird nicht gefunden – dann die
          Fenster von Hand setzen.
        </Hinweis>
        <div className={styles.folgen}>
          <Haken
            an={entwurf.folgen}
            setze={(folgen) => setShortsEntwurf({ folgen })}
            tipp="Der Ausschnitt wandert sanft mit der gemessenen Bewegung mit"
          >
            Fenster folgen der Bewegung
          </Haken>
          <Knopf disabled={Boolean(auswertung)} onClick={fensterAutomatischSetzen}>
            {suchtFenster ? 'Läuft…' : 'Bewegte Stellen finden'}
          </Knopf>
        </div>
        {suchtFenster && <Hinweis>{auswertung?.text}</Hinweis>}
      </Klappe>
      {entwurf.hinweis && <Hinweis>{entwurf.hinweis}</Hinweis>}
      <Fuss quelle={quelle} entwurf={entwurf} />
    </div>
  );
}

/**
 * Both come from the same render of the palette. The parts do not look up the source again, so it
 * cannot be null for them.
 */
interface Teilprops {
  quelle: Studioquelle;
  entwurf: ShortsEntwurf;
}

/**
 * Frame, filling and gap go through the actions, so a short already built follows at once, except
 * in the 'wechsel' layout. The gap appears just where several tiles stand in the frame together.
 * The safe area is a setting of the editor store, not of the draft.
 */
function Einstellungen({ quelle, entwurf }: Teilprops) {
  const hilfslinien = useEditor((stand) => stand.hilfslinien);
  const setHilfslinien = useEditor((stand) => stand.setHilfslinien);
  const layout = layoutVon(entwurf.layout);
  return (
    <>
      <Feldzeile name="Rahmen" oben>
        <Segmente name="Rahmen" breit werte={RAHMENARTEN} wert={entwurf.rahmenArt} setze={rahmenArtSetzen} />
      </Feldzeile>
      <Haken an={entwurf.fuellen} setze={fuellenSetzen}>
        Fenster füllt seinen Rahmen
      </Haken>
      <Haken an={hilfslinien} setze={setHilfslinien}>
        Sichere Fläche (TikTok/Reels)
      </Haken>
      {layout.zonen > 1 && layout.id !== 'wechsel' && (
        <ReglerZeile
          name="Abstand"
          wert={entwurf.abstand}
          min={0}
          max={0.06}
          schritt={0.005}
          form={PROZENT}
          standard={0.01}
          setze={abstandSetzen}
        />
      )}
      <Hinweis>{schaerfesatz(quelle, entwurf)}</Hinweis>
    </>
  );
}

/**
 * Builds the hint on sharpness from one entry per window. The sentence ends well if each entry is
 * sharp enough; a single one that is not turns the whole finding.
 */
function schaerfesatz(quelle: Studioquelle, entwurf: ShortsEntwurf): string {
  const werte = studioschaerfe(entwurf, quelle);
  const pixel = werte.map(({ pixelB, pixelH }) => `${pixelB}×${pixelH}`).join(' · ');
  // The strongest enlargement speaks for all: factors 1.2 and 1.5 give ×1.5, provided a window is
  // not sharp enough. For an empty list this would be minus infinity, but then every() holds and
  // the number is not used.
  const faktor = Math.max(...werte.map((wert) => wert.faktor));
  const befund = werte.every(({ gut }) => gut)
    ? ' – scharf genug.'
    : ` – wird ×${faktor.toFixed(1)} vergrößert, das kostet Schärfe.`;
  return `${werte.length > 1 ? 'Fenster 1 und 2' : 'Fenster 1'} links im Monitor mit der Maus hinschieben, an der Ecke größer ziehen. Ausschnitt: ${pixel}${befund}`;
}

/**
 * Sets how switches between the windows are sought and shows the sections found as bars over the
 * length of the clip.
 */
function Wechsel({ quelle, entwurf }: Teilprops) {
  const { abschnitte } = entwurf;
  const auswertung = useAuswertung();
  // Divisor for the bars: in a clip of 12 seconds, a section from 3 to 6 starts at 25 % and is 25
  // % wide. The lower bound keeps a clip without length from dividing by zero.
  const laenge = Math.max(0.001, clipDauer(quelle.ganze));
  // Sections found with other thresholds no longer fit the settings, so each change discards them
  // together with their state. The bars vanish, and the layout cannot be applied until a new
  // search has supplied sections.
  const setzen = (felder: Partial<ShortsEntwurf>) =>
    setShortsEntwurf({ ...felder, abschnitte: null, abschnittsStand: null });
  return (
    <>
      <ReglerZeile
        name="Empfindlichkeit"
        wert={entwurf.empfindlich}
        min={0.05}
        max={0.6}
        schritt={0.01}
        form={PROZENT}
        standard={0.15}
        setze={(empfindlich) => setzen({ empfindlich })}
      />
      <ReglerZeile
        name="Kürzeste Einstellung"
        wert={entwurf.minDauer}
        min={0.6}
        max={5}
        schritt={0.1}
        form={SEKUNDEN}
        standard={1.5}
        setze={(minDauer) => setzen({ minDauer })}
      />
      <Knopf disabled={Boolean(auswertung)} onClick={wechselSuchen}>
        {auswertung?.lauf?.stelle === 'szenen' ? 'Sucht…' : abschnitte ? 'Neu suchen' : 'Wechsel suchen'}
      </Knopf>
      {abschnitte && (
        <div className={styles.abschnitte} data-tipp="Gold = Fenster 1, blau = Fenster 2">
          {abschnitte.map(({ von, bis, zone }) => (
            <span
              key={von}
              className={styles.abschnitt}
              data-zone={zone}
              style={{ left: `${(100 * von) / laenge}%`, width: `${(100 * (bis - von)) / laenge}%` }}
            />
          ))}
        </div>
      )}
    </>
  );
}

/**
 * Offers what can be done with an existing short. Dissolving and subtitles need a built group in
 * the source; applying the layout is also offered while a short is open. With neither, the foot
 * stays empty.
 */
function Fuss({ quelle, entwurf }: Teilprops) {
  const gebaut = quelle.gruppe.length > 0;
  const offen = useEditor(shortIstOffen);
  // 'wechsel' needs sections before it can be applied, since they say which window shows when;
  // null locks the button and brings up the hint. The other layouts do without them.
  const kann = entwurf.layout !== 'wechsel' || entwurf.abschnitte;
  return (
    <div className={styles.fuss}>
      {(gebaut || offen) && !kann && (
        <Hinweis>Für dieses Layout braucht es erst die Wechsel: oben „Wechsel suchen".</Hinweis>
      )}
      {gebaut && (
        <>
          <Knopf groesse="klein" onClick={shortsAufloesen}>
            Auflösen
          </Knopf>
          <Knopf
            groesse="klein"
            tipp="Untertitel für die Clips erzeugen (Spracherkennung auf dem Rechner)"
            onClick={() => dialogZeigen('untertitel')}
          >
            Untertitel
          </Knopf>
        </>
      )}
      {(gebaut || offen) && (
        <Knopf
          art="haupt"
          disabled={!kann}
          tipp="Das oben gewählte Layout auf diesen Short anwenden – es entsteht kein neuer Short."
          onClick={layoutAnwenden}
        >
          Layout auf diesen Short anwenden
        </Knopf>
      )}
    </div>
  );
}
