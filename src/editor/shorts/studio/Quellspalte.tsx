/*
 * Builds the source column: the main timelines to choose from, then one of two lists, proposals or
 * saved shorts. Which list is open and the search term live in the studio store, while proposals,
 * ticks and errors live in the shorts draft. Listeninhalt decides what the lower part shows, and a
 * running analysis or an error takes the place of both lists. Ticks set on proposals only change
 * the draft; the shorts are made elsewhere from it.
 */
import { Clapperboard, Film, Plus, Search, TriangleAlert } from 'lucide-react';
import { dauerText, minSek, passtZurSuche } from '../../../lib/medien/text.ts';
import type { Projekt, Sequenz } from '../../../lib/projekt/typen.ts';
import { FEHLER_ERKLAERUNG, FEHLER_TITEL } from '../../../lib/shorts/fehler.ts';
import { letztesEnde } from '../../../lib/tempo/dauer.ts';
import { hauptzeitachseVon } from '../../../lib/zeitachse/sequenzen.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { PanelKopfzeile } from '../../../ui/Panel.tsx';
import { Reiter } from '../../../ui/Reiter.tsx';
import { Haken } from '../../../ui/Schalter.tsx';
import { Textfeld } from '../../../ui/Textfeld.tsx';
import { tastengruppe } from '../../../ui/tabhalt.ts';
import { useEditor } from '../../store/useEditor.ts';
import { videoWaehlen } from '../aufnahmeholen.ts';
import { nochmalVersuchen, vorschlaegeVon } from '../auswertung.ts';
import { stelleZeigen } from '../bild/ShortsLeiste.tsx';
import { setShortsEntwurf, useShortsEntwurf } from '../entwurf.ts';
import { studioquelle } from '../quelle.ts';
import { ersteWorteErkennen, highlightsSuchen } from '../suchen.ts';
import { useAuswertung } from '../useAuswertung.ts';
import { useStudioquelle } from '../useStudioquelle.ts';
import {
  aufnahmeZeigen,
  gespeicherteShorts,
  hauptzeitachsen,
  offenerShort,
  quelleOeffnen,
} from '../zeitachsen.ts';
import { GespeicherterShort } from './GespeicherterShort.tsx';
import { ShortBild } from './ShortBild.tsx';
import styles from './Studio.module.css';
import { setStudio, useStudio } from './stand.ts';

/** From so many shorts on there is a search for them. */
const VIELE = 4;

/** Where shorts come from, what was proposed, and what is finished. */
export function Quellspalte() {
  const project = useEditor((stand) => stand.project);
  // Compared by id below to mark the pressed source; if there is no main timeline, quelle is
  // undefined and no entry is marked.
  const quelle = hauptzeitachseVon(project);
  const liste = useStudio((stand) => stand.liste);
  // The search field stays while a term is set, even below VIELE. With 4 shorts, a term typed and
  // one short deleted, 3 are left: were the field to go, the term would go on filtering with no
  // way to clear it here.
  const suche = useStudio((stand) => stand.suche);
  // Picks the number and not the list, so this column renders again only when the count changes.
  // Null and an empty list both give 0, and the tab then shows no number.
  const vorschlaege = useShortsEntwurf((entwurf) => entwurf.highlights?.length ?? 0);
  const shorts = gespeicherteShorts(project);
  return (
    <>
      <PanelKopfzeile titel="Quellen">
        <Knopf art="still" groesse="klein" icon={Plus} onClick={videoWaehlen}>
          Video wählen…
        </Knopf>
      </PanelKopfzeile>
      <div className={styles.rollt}>
        {hauptzeitachsen(project).map((seq) => (
          <Quelle key={seq.id} seq={seq} gewaehlt={seq.id === quelle?.id} />
        ))}
        <div className={styles.erklaerung}>
          <Hinweis>
            Shorts entstehen aus der ausgewählten Zeitachse – mit ihrem Schnitt, Ton und Tempo. Sie selbst
            bleibt dabei unverändert.
          </Hinweis>
        </div>
        <Reiter
          className={styles.listen}
          name="Liste"
          reiter={[
            { id: 'vorschlaege', name: vorschlaege ? `Vorschläge ${vorschlaege}` : 'Vorschläge' },
            { id: 'shorts', name: `Gespeicherte Shorts ${shorts.length}` },
          ]}
          aktiv={liste}
          setze={(neue) => setStudio({ liste: neue })}
        />
        {liste === 'shorts' && (suche || shorts.length >= VIELE) && (
          <Textfeld
            art="suche"
            icon={Search}
            name="Shorts durchsuchen"
            placeholder="Suchen…"
            wert={suche}
            setze={(neue) => setStudio({ suche: neue })}
          />
        )}
        <Listeninhalt project={project} shorts={shorts} />
      </div>
      <p className={styles.fusszeile}>Jeder Short wird als eigene Zeitachse gespeichert.</p>
    </>
  );
}

/**
 * A click hands the id to quelleOeffnen; the pressed state is not kept here but comes back through
 * gewaehlt once the project has changed.
 */
function Quelle({ seq, gewaehlt }: { seq: Sequenz; gewaehlt: boolean }) {
  const { clips, settings, name } = seq;
  return (
    <button
      type="button"
      className={styles.quelle}
      aria-pressed={gewaehlt}
      onClick={() => quelleOeffnen(seq.id)}
    >
      <ShortBild seq={seq} />
      <span className={styles.worte}>
        <strong>{name}</strong>
        <span>
          {minSek(letztesEnde(clips))} · {settings.width}×{settings.height} · {settings.fps} fps
        </span>
        <span>
          {clips.length} {clips.length === 1 ? 'Clip' : 'Clips'} · bearbeitete Zeitachse
        </span>
      </span>
    </button>
  );
}

/**
 * The order of the cases is their rank: running analysis, error, missing source, proposals, saved
 * shorts. Each returns early, so a later case can rely on the earlier ones not holding. All hooks
 * stand before the first return, because React needs them in the same order at every render.
 */
function Listeninhalt({ project, shorts }: { project: Projekt; shorts: readonly Sequenz[] }) {
  const fehler = useShortsEntwurf((stand) => stand.fehler);
  const laufende = useAuswertung();
  const liste = useStudio((stand) => stand.liste);
  const suche = useStudio((stand) => stand.suche);
  // A run without a text gets a general title, and one without a lauf makes the cancel button do
  // nothing.
  if (laufende)
    return (
      <Leerzustand
        titel={laufende.text || 'Wird ausgewertet…'}
        text="Die Auswertung läuft auf diesem Rechner – nichts wird hochgeladen."
      >
        <Knopf onClick={() => laufende.lauf?.abbrechen()}>Auswertung abbrechen</Knopf>
      </Leerzustand>
    );
  if (fehler) {
    // Some errors carry just their title as text. The explanation for the kind of error then takes
    // its place, so that the same sentence does not stand there twice; a text of its own is shown
    // unchanged.
    const titel = FEHLER_TITEL[fehler.art];
    return (
      <Leerzustand
        icon={TriangleAlert}
        titel={titel}
        text={fehler.text === titel ? FEHLER_ERKLAERUNG[fehler.art] : fehler.text}
      >
        {fehler.nochmal && (
          <Knopf
            art="haupt"
            onClick={() => {
              // Cleared before the new attempt, not after it: the other order could wipe out an
              // error that the attempt reports at once. Closing the message, in contrast, clears
              // only fehler and leaves hinweis.
              setShortsEntwurf({ fehler: null, hinweis: null });
              nochmalVersuchen();
            }}
          >
            Noch einmal versuchen
          </Knopf>
        )}
        <Knopf onClick={() => setShortsEntwurf({ fehler: null })}>Meldung schließen</Knopf>
      </Leerzustand>
    );
  }
  // Only a media clip with an assetId counts as a source; a timeline of nothing but text clips has
  // none. Saved shorts stay reachable even so: the empty state covers the shorts list only if
  // there are no shorts at all.
  const ohneQuelle = !project.clips.some(({ type, assetId }) => type === 'media' && assetId);
  if (ohneQuelle && (liste === 'vorschlaege' || !shorts.length))
    return (
      <Leerzustand
        icon={Clapperboard}
        titel="Keine Quelle in dieser Zeitachse."
        text="Zieh dein Querformat-Video auf die Zeitachse – dann stehen hier Vorschläge und die fertigen Shorts."
      />
    );
  if (liste === 'vorschlaege') return <Vorschlaege />;
  // The term is trimmed here and not in the store, so a space typed between two words is not lost
  // while typing.
  const gefunden = shorts.filter(({ name }) => passtZurSuche(name, suche.trim()));
  if (gefunden.length)
    return (
      <div className={styles.shorts}>
        {gefunden.map((seq) => (
          <GespeicherterShort key={seq.id} seq={seq} />
        ))}
      </div>
    );
  // No match has two causes: shorts exist but the term hits none of them, or there are none yet.
  // Only the second case explains how to make one.
  return shorts.length ? (
    <Leerzustand titel="Kein Short mit diesem Namen." text="Suchbegriff ändern." />
  ) : (
    <Leerzustand
      icon={Film}
      titel="Noch kein Short erstellt."
      text='Stell rechts Länge und Format ein und drück „Shorts erstellen" – oder lass hier Vorschläge suchen. Aus jedem Short wird eine eigene Zeitachse; dein langes Projekt bleibt, wie es ist.'
    />
  );
}

/**
 * Shows the proposals of the draft with tick, place and rank. Outdated ones stay listed under a
 * warning instead of vanishing, so the user can still see them and search again.
 */
function Vorschlaege() {
  const quelle = useStudioquelle();
  const short = useEditor(offenerShort);
  // Takes the whole draft, so any change to it renders this list again, not only a new tick.
  const { highlights, hlAuswahl } = useShortsEntwurf((stand) => stand);
  // Null and an empty list are treated alike. The search button stays disabled until there is a
  // source to listen to.
  if (!highlights?.length)
    return (
      <Leerzustand
        titel="Noch keine Vorschläge."
        text='„Vorschläge suchen" hört den Ton durch und schlägt die lebhaftesten Stellen vor. Gemessen werden Lautstärke und Dynamik – das ist keine Vorhersage, ob ein Short gut läuft.'
      >
        <Knopf disabled={!quelle} onClick={highlightsSuchen}>
          Vorschläge suchen
        </Knopf>
      </Leerzustand>
    );
  // An open short is a part of the recording, and no other stand of it.
  const veraltet = quelle && !short && !vorschlaegeVon(quelle, highlights).length;
  // hlAuswahl holds ids, not positions. A tick adds its id at the end and removing it filters it
  // out, so the ids stand in the order of ticking: proposal 3 and then 1 gives the id of 3 first.
  return (
    <div className={styles.vorschlaege} {...tastengruppe('Vorschläge')}>
      {veraltet && (
        <Hinweis art="warnung">
          Diese Vorschläge stammen aus einer anderen Quelle oder einem früheren Stand davon. Bitte neu suchen.
        </Hinweis>
      )}
      {highlights.map(({ id, von, bis, grund, text, punkte }, i) => (
        <div key={id} className={styles.vorschlag}>
          <Haken
            an={hlAuswahl.includes(id)}
            name={`Vorschlag ${i + 1} auswählen`}
            setze={(an) =>
              setShortsEntwurf({
                hlAuswahl: an ? [...hlAuswahl, id] : hlAuswahl.filter((eine) => eine !== id),
              })
            }
          />
          <button
            type="button"
            className={styles.stelle}
            data-tipp="Im Monitor an diese Stelle springen"
            onClick={() => {
              // The source is asked for after switching to the recording, since aufnahmeZeigen may
              // change what is open and the quelle of the last render may be outdated by then.
              // Without a source the jump is left out.
              aufnahmeZeigen();
              const aufnahme = studioquelle();
              if (aufnahme) stelleZeigen(aufnahme, { von, bis });
            }}
          >
            <strong>
              {i + 1}. {minSek(von)} – {minSek(bis)}
            </strong>
            <span>
              {dauerText(bis - von)}
              {grund && ` · ${grund}`}
            </span>
            {text && <q>{text}</q>}
          </button>
          <span className={styles.rang} data-tipp="Rang unter den Funden – keine Erfolgsprognose">
            {Math.round(punkte)}
          </span>
        </div>
      ))}
      <div className={styles.knoepfe}>
        <Knopf
          groesse="klein"
          tipp="Hört die ersten Sekunden jedes Vorschlags ab"
          onClick={ersteWorteErkennen}
        >
          Erste Worte
        </Knopf>
        <Knopf groesse="klein" onClick={highlightsSuchen}>
          Neu suchen
        </Knopf>
      </div>
      <Hinweis>{'Aus jedem Haken entsteht rechts mit „Shorts erstellen" ein eigener Short.'}</Hinweis>
    </div>
  );
}
