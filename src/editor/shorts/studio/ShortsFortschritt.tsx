/*
 * Shows the state of the one current run from its start until the user closes it, and offers the
 * ways on from there. The data goes one way: the job comes from `useAuftrag`, and the box on the
 * choice and the row per short are drawn from it without state of their own. The buttons act
 * through the stores instead: they end or close the run, change the draft for the next run, or
 * start that run at once. Texts of a finished short can also be moved from its row, which goes to
 * the editor store and leaves the job untouched.
 */
import { useEffect, useRef } from 'react';
import { minSek } from '../../../lib/medien/text.ts';
import { laeuftNoch, VERFAHREN_NAME } from '../../../lib/shorts/auftrag.ts';
import type { ShortsAuftrag, Shortzustand } from '../../../lib/shorts/typen.ts';
import { zeitachseMit } from '../../../lib/zeitachse/sequenzen.ts';
import { Fortschrittsbalken } from '../../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Kasten } from '../../../ui/Kasten.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { editorStore } from '../../store/store.ts';
import { auftragAbbrechen, auftragSchliessen, useAuftrag } from '../auftrag.ts';
import { setShortsEntwurf, shortsStore, useShortsEntwurf } from '../entwurf.ts';
import { OHNE_BEREICH } from '../quelle.ts';
import { shortsLaufStarten } from '../shortslauf.ts';
import { quelleOeffnen, zurQuelle } from '../zeitachsen.ts';
import { StellenWarum } from './StellenWarum.tsx';
import styles from './Studio.module.css';

/**
 * Typed as a record over the whole union, so a new `art` without a name here fails to compile.
 * `Shortzeile` replaces the entry for `vollstaendig` with the number of lines.
 */
export const SHORTSTAND_NAMEN: Record<Shortzustand['art'], string> = {
  videoGebaut: 'Untertitel stehen aus',
  untertitelLaeuft: 'Untertitel laufen',
  vollstaendig: 'vollständig',
  ohneUntertitel: 'ohne Untertitel',
  fehler: 'fehlgeschlagen',
  abgebrochen: 'abgebrochen',
};

/** The studio's run: how far it is, how it chose, and what became of each short. */
export function ShortsFortschritt() {
  const auftrag = useAuftrag();
  const karte = useRef<HTMLElement>(null);
  // Whoever has just started a run wants to see it, can end it there, and reads there why it failed.
  const neues = auftrag && (auftrag.fehler ?? (laeuftNoch(auftrag) ? auftrag.id : null));
  // The effect depends on a string, not on the job: the id while the run goes on, then the error
  // text if it fails. So it scrolls at the start and once more at a failure, while progress
  // updates leave the page where the user has scrolled it. A run that ends well turns the value to
  // null, which does not scroll.
  useEffect(() => {
    if (neues) karte.current?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }, [neues]);
  // This must stay below the hooks, because React needs the same hooks in the same order on every
  // render, with or without a job.
  if (!auftrag) return null;
  const { text, anteil, quelleName, einstellung, ergebnisse, fehler, analyse, staende } = auftrag;
  const { anzahl, maxDauer, ziel } = einstellung;
  const laeuft = laeuftNoch(auftrag);
  // Conditions that fail leave `false` in the list, and the filter before the join drops them.
  // Three shorts with a `maxDauer` of 60 give "3 Shorts · höchstens 60 s"; a `maxDauer` of 0 gives
  // "freie Länge". For a choice by hand neither the number nor the length is shown.
  const umfang = [
    `Quelle: ${quelleName || 'unbenannt'}`,
    analyse.verfahren !== 'vonHand' && `${anzahl} ${anzahl === 1 ? 'Short' : 'Shorts'}`,
    analyse.verfahren !== 'vonHand' && (maxDauer ? `höchstens ${maxDauer} s` : 'freie Länge'),
    `${ziel.b}×${ziel.h}`,
    ergebnisse.length > 0 && `${ergebnisse.length} fertig`,
  ];
  return (
    <section ref={karte} className={styles.lauf} aria-label="Lauf">
      {laeuft ? <Fortschrittsbalken text={text} anteil={anteil} /> : !fehler && <strong>{text}</strong>}
      {fehler && <Hinweis art="fehler">{fehler}</Hinweis>}
      <Hinweis>{umfang.filter(Boolean).join(' · ')}</Hinweis>
      {(!fehler || ergebnisse.length > 0 || analyse.hinweise.length > 0) && (
        <Analysekasten auftrag={auftrag} laeuft={laeuft} />
      )}
      {staende.length > 0 && (
        <ol className={styles.staende}>
          {staende.map((short) => (
            <Shortzeile key={short.nummer} auftrag={auftrag} short={short} />
          ))}
        </ol>
      )}
      <div className={styles.knoepfe}>
        {laeuft ? (
          <Knopf groesse="klein" onClick={auftragAbbrechen}>
            Abbrechen
          </Knopf>
        ) : (
          <Knopf groesse="klein" onClick={auftragSchliessen}>
            Schließen
          </Knopf>
        )}
      </div>
    </section>
  );
}

/** Chooses again by content, from the run's recording: what is open or marked by now has nothing to do with it. */
function nochmal({ quelleSeqId, clipId }: ShortsAuftrag): void {
  // The clip is looked up on the timeline the run was started from. If it is still there, that
  // timeline is opened first when another one is active, and then the clip is selected on it. If
  // it is gone, `zurQuelle` takes over.
  const { project, select } = editorStore.getState();
  if (zeitachseMit(project, quelleSeqId || undefined)?.clips.some(({ id }) => id === clipId)) {
    if (quelleSeqId && quelleSeqId !== project.aktiveSequenz) quelleOeffnen(quelleSeqId);
    select([clipId]);
    // A clip is pinned in the draft only if one was pinned before; otherwise the selection alone
    // decides.
    if (shortsStore.getState().quelleClipId) setShortsEntwurf({ quelleClipId: clipId });
  } else zurQuelle();
  // Range and ticked proposals are reset together with the switch to content, and this happens
  // before the start, so that the new run does not begin with leftovers in the draft. The promise
  // is not awaited; progress arrives through the job.
  setShortsEntwurf({ ...OHNE_BEREICH, hlAuswahl: [], hlInhalt: true });
  void shortsLaufStarten();
}

/**
 * Changes the draft only: the finished run stays as it is and no new one starts. As `hlInhalt` is
 * then false, the button that called this disappears.
 */
function einfacherWaehlen(): void {
  setShortsEntwurf({ hlInhalt: false });
  editorStore.getState().setStatus('Die nächsten Shorts werden nur nach der Lautstärke ausgewählt.');
}

function Analysekasten({ auftrag, laeuft }: { auftrag: ShortsAuftrag; laeuft: boolean }) {
  const { verfahren, fehlend, rueckfall, hinweise } = auftrag.analyse;
  const nachInhaltWaehlen = useShortsEntwurf(({ hlInhalt }) => hlInhalt);
  // A choice by hand counts like one by content: the box is not a warning, and the buttons for
  // trying again are left out, as nothing fell back.
  const nachInhalt = verfahren === 'inhalt' || verfahren === 'vonHand';
  return (
    <Kasten art={nachInhalt ? 'ok' : 'warnung'} titel={VERFAHREN_NAME[verfahren]}>
      {fehlend.length > 0 && <p>Gefehlt hat: {fehlend.join(', ')}</p>}
      {rueckfall && <p>Zurückgefallen auf: {rueckfall}</p>}
      {hinweise.map((hinweis) => (
        <p key={hinweis}>{hinweis}</p>
      ))}
      {!nachInhalt && !laeuft && (
        <div className={styles.knoepfe}>
          <Knopf
            groesse="klein"
            tipp="Wählt noch einmal nach dem Inhalt aus"
            onClick={() => nochmal(auftrag)}
          >
            Noch einmal versuchen
          </Knopf>
          {nachInhaltWaehlen && (
            <Knopf groesse="klein" onClick={einfacherWaehlen}>
              Einfachere Vorschläge verwenden
            </Knopf>
          )}
          <Knopf groesse="klein" onClick={() => editorStore.getState().setBereich('schnitt')}>
            Von Hand schneiden
          </Knopf>
        </div>
      )}
    </Kasten>
  );
}

function Shortzeile({ auftrag, short }: { auftrag: ShortsAuftrag; short: Shortzustand }) {
  const { nummer, von, bis, art, zeilen, grund, warum, textWarnung } = short;
  // Zero or missing lines read "fertig", one reads "1 Zeile", five read "5 Zeilen". The value is
  // used for `vollstaendig` only.
  const fertig = zeilen ? `${zeilen} ${zeilen === 1 ? 'Zeile' : 'Zeilen'}` : 'fertig';
  // One warning with a proposal is enough for the button. It also needs `seqId`, since the texts
  // are changed on the short's own timeline.
  const holbar = textWarnung.some(({ vorschlag }) => vorschlag);
  return (
    <li className={styles.stand}>
      <div className={styles.standkopf}>
        <strong>{nummer}</strong>
        <span>
          {minSek(von)}–{minSek(bis)}
        </span>
        <span className={styles.marke} data-art={art}>
          {art === 'vollstaendig' ? fertig : SHORTSTAND_NAMEN[art]}
        </span>
      </div>
      {(grund || warum) && <p>{grund || warum}</p>}
      <StellenWarum auftrag={auftrag} von={von} bis={bis} />
      {textWarnung.length > 0 && (
        <Hinweis art="warnung">
          {textWarnung.length === 1
            ? textWarnung[0]!.text
            : `${textWarnung.length} Texte sitzen nicht im Hochformat.`}
        </Hinweis>
      )}
      {holbar && short.seqId && (
        <Knopf groesse="klein" onClick={() => texteInsBildHolen(short.seqId!, textWarnung)}>
          Texte ins Bild holen
        </Knopf>
      )}
    </li>
  );
}

/** Moves texts of a short to where phones leave them free. The open timeline stays open. */
function texteInsBildHolen(seqId: string, warnungen: Shortzustand['textWarnung']): void {
  // Warnings without a proposal give an empty array, which `flatMap` drops: of three warnings with
  // two proposals, two entries are passed on. They go in a single call, not one per text.
  editorStore.getState().shortTexteSetzen(
    seqId,
    warnungen.flatMap(({ clipId, vorschlag }) => (vorschlag ? { clipId, ...vorschlag } : [])),
  );
}
