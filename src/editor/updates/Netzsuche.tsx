/*
 * Draws one way to a new version from the shared netzStore: the buttons for its steps, the offer
 * found, the load bar and the last message. Two of these can be on screen together, one for each
 * way. Offers are kept per way, but the running step, info and error exist once in the store, so
 * they are shown only by the way they belong to. A click calls a function of netz.ts, which
 * changes the store and thereby redraws this.
 */
import { useEffect, useRef } from 'react';
import { useStore } from 'zustand';
import type { Angebot } from '../../lib/updates/angebot.ts';
import { type Netzschritt, type Netzweg, netzknopf } from '../../lib/updates/netzstand.ts';
import { ladetext } from '../../lib/updates/worte.ts';
import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Kasten } from '../../ui/Kasten.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { anzeigeFassung } from '../programm/fassung.ts';
import { netzAbbrechen, netzEinspielen, netzLaden, netzPruefen, netzStore } from './netz.ts';
import styles from './Updates.module.css';

interface NetzsucheProps {
  weg: Netzweg;
  /** Goes on to the dialog for files on this computer. */
  ausDatei: () => void;
  /** Where to look: a repository, or the address of a manifest. */
  quelle: string;
  pruefwort: string;
  /** There is nowhere to look yet. */
  aus?: boolean;
}

/** One way to a new version, from the look for it to the running program. */
export function Netzsuche({ weg, ausDatei, quelle, pruefwort, aus = false }: NetzsucheProps) {
  const stand = useStore(netzStore);
  const angebot = stand.angebote[weg];
  // The order matters: the last button that remains after filtering is the one that stands out.
  // The word for loading is built even before there is an offer, hence the empty version as a
  // fallback.
  const schritte: [Netzschritt, string, () => void][] = [
    ['pruefen', pruefwort, () => void netzPruefen(weg, quelle)],
    ['laden', `${anzeigeFassung(angebot?.version ?? '')} laden`, () => void netzLaden(weg)],
    ['einspielen', 'Jetzt einspielen', () => void netzEinspielen(weg)],
  ];
  // netzknopf decides from the store whether a step has a button; null drops the step. The aus it
  // returns is called wartet below, because the prop of the same name blocks only the check.
  const knoepfe = schritte.flatMap(([schritt, wort, tun]) => {
    const knopf = netzknopf(stand, weg, schritt, wort);
    return knopf ? [{ ...knopf, schritt, tun }] : [];
  });
  // Without this test, both sections would show the shared message and load bar as their own.
  const zuletzt = stand.weg === weg;
  const laedt = zuletzt && stand.laeuft === 'laden';

  const ende = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever is new there has to be seen
  useEffect(() => {
    // 'nearest' doesn't move what is already in view, and zuletzt keeps the other section from
    // pulling the dialog towards itself. The load progress is left out of the dependencies, so its
    // ticks don't scroll.
    if (zuletzt) ende.current?.scrollIntoView({ block: 'nearest' });
  }, [zuletzt, stand.laeuft, stand.info, stand.fehler]);

  return (
    <>
      <div className={styles.knoepfe}>
        {knoepfe.map(({ schritt, wort, aus: wartet, tun }, i) => (
          <Knopf
            key={schritt}
            groesse="gross"
            // The step that comes next stands out.
            art={zuletzt && i === knoepfe.length - 1 ? 'haupt' : 'normal'}
            disabled={wartet || (aus && schritt === 'pruefen')}
            onClick={tun}
          >
            {wort}
          </Knopf>
        ))}
        {laedt && (
          <Knopf groesse="gross" onClick={netzAbbrechen}>
            Abbrechen
          </Knopf>
        )}
      </div>
      {angebot?.neuer && <Fund {...angebot} ausDatei={ausDatei} />}
      {laedt && <Ladebalken {...stand.ladestand} />}
      {zuletzt && stand.info && (
        <p className={styles.info} role="status">
          {stand.info}
        </p>
      )}
      {zuletzt && stand.fehler && <Hinweis art="fehler">{stand.fehler}</Hinweis>}
      <div ref={ende} className={styles.ende} />
    </>
  );
}

/**
 * Rendered only for an offer marked neuer. With nurAusDatei it explains the way by hand and leads
 * to the dialog for files.
 */
const Fund = ({
  version,
  jetzt,
  datum,
  datei,
  neues,
  warnungen,
  nurAusDatei,
  seite,
  ausDatei,
}: Angebot & Pick<NetzsucheProps, 'ausDatei'>) => (
  <Kasten art="neu" titel={`${anzeigeFassung(version)} ist da`}>
    <p>
      Du hast {anzeigeFassung(jetzt)}
      {datum && ` · vom ${datum}`}
    </p>
    {datei && <p>{datei}</p>}
    {neues.length > 0 && (
      <ul className={styles.neues}>
        {neues.map((zeile) => (
          <li key={zeile}>{zeile}</li>
        ))}
      </ul>
    )}
    {nurAusDatei && (
      <>
        <p>
          Dein Velmo läuft aus seinem Ordner. Lade die neue Fassung als ZIP herunter
          {seite && (
            <>
              {' '}
              (<span className={styles.seite}>{seite}</span>)
            </>
          )}{' '}
          und wähle sie mit „Aus Datei": Velmo tauscht dann seine Programmdateien aus, deine Projekte bleiben.
        </p>
        <Knopf onClick={ausDatei}>Aus Datei…</Knopf>
      </>
    )}
    {warnungen.map((warnung) => (
      <Hinweis key={warnung} art="warnung">
        {warnung}
      </Hinweis>
    ))}
  </Kasten>
);

/**
 * A total of 0 gives a share of 0 instead of a division by zero; 5 of 10 gives 0.5.
 */
const Ladebalken = (stand: { geladen: number; gesamt: number }) => (
  <Fortschrittsbalken anteil={stand.gesamt && stand.geladen / stand.gesamt} text={ladetext(stand)} />
);
