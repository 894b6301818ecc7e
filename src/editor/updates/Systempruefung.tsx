/*
 * Asks the host, on a click, whether its helper programs start, and lists the answer. A single
 * state value carries everything: null before the first check, 'laeuft' while waiting, then the
 * answer, good or failed. A rejected call is brought into the same shape as a failed answer, so
 * the rendering needs no case of its own for it.
 */
import { useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Programmbefund } from '../../lib/medien/typen.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Updateabschnitt } from './Updateabschnitt.tsx';
import styles from './Updates.module.css';

/**
 * Derived from the bridge's method, so the type follows changes there; NonNullable is needed
 * because the bridge can be absent.
 */
type Antwort = Awaited<ReturnType<NonNullable<typeof velmo>['systemPruefen']>>;

/** Tells whether the programs that Velmo needs really start. */
export function Systempruefung() {
  const [antwort, setAntwort] = useState<Antwort | 'laeuft' | null>(null);

  async function pruefen() {
    if (!velmo) return;
    setAntwort('laeuft');
    // The catch sits on the call itself, so a rejection replaces 'laeuft' as well; otherwise the
    // button would stay disabled.
    setAntwort(
      await velmo.systemPruefen().catch((fehler) => ({ ok: false as const, fehler: fehlerworte(fehler) })),
    );
  }

  return (
    <Updateabschnitt
      titel="Systemprüfung"
      knopf={
        <Knopf disabled={antwort === 'laeuft'} onClick={() => void pruefen()}>
          {antwort === 'laeuft' ? 'Prüft…' : 'Prüfen'}
        </Knopf>
      }
    >
      <Hinweis>
        Prüft, ob FFmpeg und FFprobe auf diesem Rechner starten. Ohne sie liest Velmo keine Datei ein.
      </Hinweis>
      {antwort && antwort !== 'laeuft' && !antwort.ok && <Hinweis art="fehler">{antwort.fehler}</Hinweis>}
      {antwort && antwort !== 'laeuft' && antwort.ok && (
        <dl className={styles.befund}>
          <dt>System</dt>
          <dd>
            {antwort.plattform} · {antwort.arch}
            {antwort.appVersion && ` · Velmo ${antwort.appVersion}`}
          </dd>
          {[antwort.ffmpeg, antwort.ffprobe].map((programm) => (
            <Programm key={programm.name} {...programm} />
          ))}
          <dt>Zwischenspeicher</dt>
          <dd data-gut={antwort.schreibbar}>
            <b>{antwort.schreibbar ? 'beschreibbar' : 'NICHT beschreibbar'}</b>
            <small>{antwort.cache}</small>
          </dd>
        </dl>
      )}
    </Updateabschnitt>
  );
}

/**
 * Parts that are missing are filtered out before joining, so they leave no stray separators.
 */
const Programm = ({ name, startet, fassung, pfad, rechte, da, fehler }: Programmbefund) => (
  <>
    <dt>{name}</dt>
    <dd data-gut={startet}>
      <b>{startet ? `startet · ${fassung ?? ''}` : 'startet NICHT'}</b>
      <small>
        {[pfad, rechte && `Rechte ${rechte}`, !da && 'Datei fehlt'].filter(Boolean).join(' · ')}
        {fehler && `\n${fehler}`}
      </small>
    </dd>
  </>
);
