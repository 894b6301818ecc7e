/*
 * Shows the detailed export settings as rows and passes changes up through setze; it keeps no
 * choice of its own. The codec decides which rows there are: sound alone gets a sound format,
 * H.264 and H.265 get the picture rows plus quality, tempo and accelerator, and ProRes stops at a
 * bitrate that can't be changed. Guete and Rechenwerk draw their rows from the same wahl, and
 * Zeile ties a label to its control. A control calls setze with the fields it alters, and the next
 * render shows the result.
 */
import { type ReactNode, useId } from 'react';
import type { Beschleunigerstand } from '../../lib/export/beschleuniger.ts';
import {
  AUFLOESUNGEN,
  ausgabeformat,
  bildratenFuer,
  type Exportwahl,
  mitFormat,
} from '../../lib/export/wahl.ts';
import { guetewort } from '../../lib/export/worte.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { untertitelspuren } from '../../lib/untertitel/srt.ts';
import { spurKuerzel } from '../../lib/zeitachse/masse.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Feldzeile } from '../../ui/Feldzeile.tsx';
import { Haken } from '../../ui/Schalter.tsx';
import { Schieberegler } from '../../ui/Schieberegler.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import styles from './ExportDialog.module.css';

/**
 * `as const` keeps each wert a literal type instead of a plain string, which the fields of
 * Exportwahl need.
 */
const FORMATE = [
  { wert: 'h264', text: 'H.264' },
  { wert: 'h265', text: 'H.265' },
  { wert: 'prores', text: 'ProRes 422 HQ' },
  { wert: 'audio', text: 'Nur Audio' },
] as const;

const TONFORMATE = [
  { wert: 'm4a', text: 'AAC (.m4a)' },
  { wert: 'wav', text: 'WAV (unkomprimiert)' },
] as const;

const BITRATEN = [
  { wert: 'crf', text: 'Qualität' },
  { wert: 'vbr', text: 'VBR' },
  { wert: 'cbr', text: 'Konstant' },
] as const;

const TEMPOS = [
  { wert: 'veryfast', text: 'Sehr schnell — etwa doppelt so schnell' },
  { wert: 'fast', text: 'Schnell — etwa ein Zehntel schneller' },
  { wert: 'medium', text: 'Ausgewogen — die Voreinstellung' },
  { wert: 'slow', text: 'Beste Qualität — deutlich länger' },
] as const;

/**
 * 2160 reads "4K", while a value such as 1080 reads "1080p".
 */
const AUFLOESUNGSWERTE = AUFLOESUNGEN.map((wert) => ({ wert, text: wert === 2160 ? '4K' : `${wert}p` }));

/** The quality slider runs from small to good, the encoder's numbers the other way. */
const QUALITAET = { min: 14, max: 30 };
/**
 * Mirrors a value within the range: 18 becomes 14 + 30 - 18 = 26, and 26 becomes 18 again. Being
 * its own inverse, it serves both for showing crf and for reading the slider.
 */
const gespiegelt = (wert: number) => QUALITAET.min + QUALITAET.max - wert;

interface ErweitertProps {
  projekt: Projekt;
  wahl: Exportwahl;
  /**
   * Takes only the fields that change; the owner of wahl has to merge them into the rest.
   */
  setze: (teil: Partial<Exportwahl>) => void;
  /** Null until it is known what this machine has. */
  beschleuniger: Beschleunigerstand | null;
}

/** Everything that a preset decides by itself, for those who want it otherwise. */
export function Erweitert({ projekt, wahl, setze, beschleuniger }: ErweitertProps) {
  const { codec } = wahl;
  // ProRes counts as having a picture too, so its resolution and frame rate can be chosen, but the
  // bitrate row is locked and the quality rows below are left out.
  const mitBild = codec !== 'audio';
  // Without a subtitle track the .srt box doesn't show at all. With two or more, its text also
  // lists the tracks, since each gets a file of its own.
  const untertitel = untertitelspuren(projekt);
  /** What the film has when nobody chooses otherwise. */
  const vonSelbst = ausgabeformat({ ...wahl, aufloesung: 'auto', fps: 0 }, projekt.settings);
  return (
    <div className={styles.erweitert}>
      <Zeile name="Format">
        {(id) => (
          <Auswahl id={id} werte={FORMATE} wert={codec} setze={(codec) => setze(mitFormat(wahl, codec))} />
        )}
      </Zeile>
      {!mitBild && (
        <Zeile name="Tonformat">
          {(id) => <Auswahl id={id} werte={TONFORMATE} wert={wahl.ton} setze={(ton) => setze({ ton })} />}
        </Zeile>
      )}
      {mitBild && (
        <>
          <Zeile name="Auflösung">
            {(id) => (
              <Auswahl
                id={id}
                werte={[
                  { wert: 'auto' as const, text: `${vonSelbst.width}×${vonSelbst.height}` },
                  ...AUFLOESUNGSWERTE,
                ]}
                wert={wahl.aufloesung}
                setze={(aufloesung) => setze({ aufloesung })}
              />
            )}
          </Zeile>
          <Zeile name="Bildrate">
            {(id) => (
              <Auswahl
                id={id}
                werte={[0, ...bildratenFuer(projekt.settings)].map((wert) => ({
                  wert,
                  text: `${wert || vonSelbst.fps} fps`,
                }))}
                wert={wahl.fps}
                setze={(fps) => setze({ fps })}
              />
            )}
          </Zeile>
          <Zeile name="Bitrate">
            {() => (
              <Segmente
                name="Bitrate"
                werte={BITRATEN}
                wert={wahl.mode}
                setze={(mode) => setze({ mode })}
                aus={codec === 'prores'}
              />
            )}
          </Zeile>
        </>
      )}
      {(codec === 'h264' || codec === 'h265') && (
        <>
          <Guete {...{ wahl, setze }} />
          <Zeile name="Tempo">
            {(id) => (
              <Auswahl id={id} werte={TEMPOS} wert={wahl.preset} setze={(preset) => setze({ preset })} />
            )}
          </Zeile>
          <Rechenwerk {...{ wahl, setze, beschleuniger }} />
        </>
      )}
      {mitBild && untertitel.length > 0 && (
        <Haken an={wahl.srt} setze={(srt) => setze({ srt })} className={styles.haken}>
          Untertitel zusätzlich als .srt-Datei
          {untertitel.length > 1 &&
            `, eine je Spur: ${untertitel.map(({ spur }) => spurKuerzel(spur)).join(', ')}`}
        </Haken>
      )}
    </div>
  );
}

interface ZeileProps {
  name: string;
  hinweis?: string | undefined;
  /**
   * A function, because the id is only made inside Zeile and the control must carry the same one
   * as the label. The bitrate row ignores it and gives Segmente a name instead.
   */
  children: (id: string) => ReactNode;
}

function Zeile({ name, hinweis, children }: ZeileProps) {
  const id = useId();
  return (
    <Feldzeile name={name} fuer={id} hinweis={hinweis}>
      {children(id)}
    </Feldzeile>
  );
}

/**
 * Quality mode edits crf, the two other modes share mbit. Each slider sets only its own field, so
 * changing the mode and back finds the earlier value. The word beside the slider comes from the
 * real crf, not from the mirrored one.
 */
function Guete({ wahl, setze }: Pick<ErweitertProps, 'wahl' | 'setze'>) {
  const nachQualitaet = wahl.mode === 'crf';
  const name = nachQualitaet ? 'Qualität' : 'Mbit/s';
  return (
    <Zeile name={name}>
      {(id) => (
        <>
          {nachQualitaet ? (
            <Schieberegler
              id={id}
              {...QUALITAET}
              value={gespiegelt(wahl.crf)}
              onChange={(e) => setze({ crf: gespiegelt(Number(e.target.value)) })}
            />
          ) : (
            <Schieberegler
              id={id}
              min={2}
              max={80}
              value={wahl.mbit}
              onChange={(e) => setze({ mbit: Number(e.target.value) })}
            />
          )}
          <span className={styles.wert}>{nachQualitaet ? guetewort(wahl.crf) : wahl.mbit}</span>
        </>
      )}
    </Zeile>
  );
}

/**
 * Offers the processor and those accelerators that can encode the chosen codec. While
 * beschleuniger is null the list holds just the processor, is locked and gives no hint, because
 * nothing is known yet.
 */
function Rechenwerk({ wahl, setze, beschleuniger }: Omit<ErweitertProps, 'projekt'>) {
  const { codec, beschleunigung } = wahl;
  const passende = beschleuniger?.nutzbar.filter((einer) => einer.codec === codec) ?? [];
  // A name that isn't among the fitting ones finds nothing, and the select then stands on the
  // processor. That covers the empty name as well as an accelerator for another codec.
  const gewaehlt = passende.find(({ name }) => name === beschleunigung);
  // Matters only if passende is empty: with one accelerator for H.264 and the codec H.265, the
  // hint says that none is usable for this format, rather than none at all.
  const anderes = beschleuniger?.nutzbar.length ? ' (nicht für dieses Format)' : '';
  // The check for null keeps the hint from claiming that there is no acceleration before the
  // machine has been asked.
  const ohne =
    beschleuniger && !passende.length
      ? `Auf diesem Rechner ist keine Hardware-Beschleunigung nutzbar${anderes} — es wird auf dem Prozessor gerechnet. Das ist langsamer, aber die bessere Qualität je Dateigröße.`
      : undefined;
  // A chosen accelerator means that passende isn't empty, so the two hints can't both apply. If
  // some fit but the processor is chosen, there is no hint.
  const hinweis = gewaehlt
    ? `${gewaehlt.titel} rechnet deutlich schneller, liefert bei gleicher Dateigröße aber nicht ganz die Qualität des Prozessors. Bricht die Grafikkarte ab, läuft der Export von allein noch einmal auf dem Prozessor.`
    : ohne;
  return (
    <Zeile name="Rechnet auf" hinweis={hinweis}>
      {(id) => (
        <Auswahl
          id={id}
          werte={[
            { wert: '', text: 'Prozessor — beste Qualität' },
            ...passende.map(({ name, titel }) => ({ wert: name, text: `${titel} — schneller` })),
          ]}
          wert={gewaehlt?.name ?? ''}
          setze={(name) => setze({ beschleunigung: name })}
          aus={!passende.length}
        />
      )}
    </Zeile>
  );
}
