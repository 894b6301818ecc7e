/*
 * Draws one file of the project as a list item whose large button takes click, double click, drag
 * and keys, with smaller buttons beside it for removing the file and for finding it again. What it
 * shows comes from the medium passed in and from yes-or-no answers drawn from the editor store and
 * the stores of missing and copyless files. The card holds no state of its own and hands its id or
 * medium to functions elsewhere. Because it is memoised, it renders again only when its medium is
 * replaced or one of those answers flips.
 */
import { FolderSearch, X } from 'lucide-react';
import { type KeyboardEvent, memo } from 'react';
import { useStore } from 'zustand';
import { eingangsFilter } from '../../lib/farbe/eingang.ts';
import { bildangaben, minSek } from '../../lib/medien/text.ts';
import type { Medienart, Medium } from '../../lib/projekt/typen.ts';
import { tonbalken } from '../../lib/zeitachse/tonbalken.ts';
import { istBenutzt } from '../../lib/zeitachse/verwendung.ts';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { klassen } from '../../ui/klassen.ts';
import { Tonbild } from '../../ui/Tonbild.tsx';
import { quelleZeigen, quellmarkenStore } from '../ansicht/quelle.ts';
import { kopielosStore } from '../medien/aufbereiten.ts';
import { medienEntfernen } from '../medien/entfernen.ts';
import { fehlendesSuchen } from '../medien/fehlende.ts';
import { fehlendeStore } from '../medien/fehlendestore.ts';
import { useEditor } from '../store/useEditor.ts';
import { ziehenStarten } from '../ziehen/halter.ts';
import { hintenAnhaengen } from './anhaengen.ts';
import styles from './MediaCard.module.css';

/**
 * Videos have no entry on purpose: the badge then falls through to HDR, and the placeholder to a
 * dash.
 */
const ARTNAMEN: Partial<Record<Medienart, string>> = { image: 'Bild', audio: 'Ton' };

const GEMISCHT =
  'Links und rechts klingt jeder für sich. Damit man mit einem Ohr alles hört, kommen beide auf beide Seiten.';

/** Letters at the end of a name that stay in sight: there, takes differ. */
const NAMENSENDE = 9;

/** One file of the project: a click shows it, a double click adds it to the timeline, a drag puts it anywhere. */
export const MediaCard = memo(function MediaCard({ medium }: { medium: Medium }) {
  const { id, name, kind, duration } = medium;
  // Comparing inside the selector gives a boolean, so choosing another file renders just the card
  // that loses the mark and the one that gains it, not the whole list.
  const gezeigt = useEditor((stand) => stand.sourceAssetId === id);
  const benutzt = useEditor((stand) => istBenutzt(stand.project, id));
  const fehlt = useStore(fehlendeStore, ({ ids }) => ids.has(id));
  // Suppresses the waiting dots: a video listed here has no proxy either, but its card doesn't
  // announce one.
  const kopielos = useStore(kopielosStore, ({ ids }) => ids.has(id));
  const einzeln = medium.seiten === 'getrennt';
  // Empty parts are dropped before joining, so no stray dot is left when one of them is missing.
  const angaben = [bildangaben(medium), einzeln && 'L + R gemischt'].filter(Boolean).join(' · ');
  const hinweis = 'Klick zeigt die Vorschau, Doppelklick hängt den Clip hinten an, Entf entfernt';
  // The name of the kind wins over HDR: an HDR image says "Bild". A video without HDR gives a
  // falsy value, and no badge is drawn.
  const marke = ARTNAMEN[kind] ?? (medium.hdr && 'HDR');

  // For who walks here by keyboard; after a click the editor's own key knows what was chosen last.
  function taste(druck: KeyboardEvent) {
    // On the card that is shown the key passes through untouched, without preventDefault, and is
    // left to the editor's handler. Any other card removes its own file, not the shown one.
    if (gezeigt || (druck.key !== 'Delete' && druck.key !== 'Backspace')) return;
    druck.preventDefault();
    void medienEntfernen([id]);
  }

  // The name is split into two spans so that its end can stay visible: "Interview_Take_01.mp4"
  // becomes "Interview_Ta" and "ke_01.mp4". With nine characters or fewer the first span is empty
  // and the second holds the whole name. A double click fires its clicks first, so the file is
  // also shown before it is appended.
  return (
    <li className={styles.karte} data-medium={id} data-zeigerbereich="lib">
      <button
        type="button"
        className={styles.knopf}
        aria-label={name}
        aria-pressed={gezeigt}
        data-tipp={[name, angaben, einzeln && GEMISCHT, hinweis].filter(Boolean).join('\n')}
        draggable
        onDragStart={(zug) => {
          // The marked part in the store belongs to the file that is shown, so a drag of any other
          // card must not take it along. With null the spread below adds no key, and the payload
          // names the file alone.
          const teil = gezeigt ? quellmarkenStore.getState().teil : null;
          ziehenStarten(zug, { kind: 'asset', assetId: id, ...(teil && { teil }) });
        }}
        onClick={() => quelleZeigen(id)}
        onDoubleClick={() => hintenAnhaengen(medium)}
        onContextMenu={() => quelleZeigen(id)}
        onKeyDown={taste}
      >
        <span className={styles.bild}>
          <Vorschau medium={medium} />
          {benutzt && <span className={styles.benutzt} data-tipp="In der Timeline benutzt" />}
          {marke && <span className={styles.marke}>{marke}</span>}
          {fehlt && (
            <span className={styles.fehlt} data-tipp={`Nicht gefunden: ${medium.path}`}>
              Fehlt
            </span>
          )}
          {kind === 'video' && !medium.proxy && !kopielos && !fehlt && (
            <span
              className={styles.warten}
              data-tipp="Noch ohne Arbeitskopie – die Vorschau nutzt das Original"
            >
              …
            </span>
          )}
          <span className={styles.dauer}>{minSek(duration)}</span>
        </span>
        <span className={styles.name}>
          <span className={styles.anfang}>{name.slice(0, -NAMENSENDE)}</span>
          <span>{name.slice(-NAMENSENDE)}</span>
        </span>
        <span className={styles.angaben}>{angaben}</span>
      </button>
      {fehlt && (
        <Knopf
          icon={FolderSearch}
          className={styles.suchen}
          tipp={`Liegt nicht mehr hier: ${medium.path}\nZeig Velmo, wo die Datei jetzt ist.`}
          onClick={() => fehlendesSuchen(medium)}
        >
          Suchen…
        </Knopf>
      )}
      <IconKnopf
        icon={X}
        groesse="klein"
        className={styles.weg}
        tabIndex={-1}
        tipp="Aus dem Projekt entfernen"
        onClick={() => medienEntfernen([id])}
      />
    </li>
  );
});

/**
 * A thumbnail wins for every kind, sound included. Without one, sound gets bars from its peaks and
 * the rest a word or a dash.
 */
function Vorschau({ medium: { thumb, kind, peaks, width, height, farbe } }: { medium: Medium }) {
  // Strictly taller than wide: 1080 × 1920 counts as upright, a square doesn't.
  const foto = klassen(styles.foto, height > width && styles.hochkant);
  if (thumb)
    return (
      <img
        className={foto}
        src={thumb}
        alt=""
        decoding="async"
        draggable={false}
        style={{ filter: eingangsFilter(farbe) }}
      />
    );
  if (kind !== 'audio') return <span className={styles.ersatz}>{ARTNAMEN[kind] ?? '—'}</span>;
  return <Tonbild balken={tonbalken(peaks)} className={styles.balken} />;
}
