import { aufgezaehlt, mitWort } from '../../lib/anzeige/zahlen.ts';
import { geltendeUebergaenge } from '../../lib/bild/uebergang.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { clipName } from '../../lib/clip/name.ts';
import { clipsErsetzen, clipsMitIds } from '../../lib/clip/patchen.ts';
import { clipStueck, type Quellbereich, SCHNITT_RAND } from '../../lib/clip/stuecke.ts';
import { anZeitenTeilen, liegtInnen, schnittKandidaten } from '../../lib/clip/teilen.ts';
import { trimmen } from '../../lib/clip/trimmen.ts';
import { hatAusgang } from '../../lib/keyframes/karte.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipDauer, clipEnde } from '../../lib/tempo/dauer.ts';
import { quelleZuClipZeit } from '../../lib/tempo/zeiten.ts';
import { bilderWeiter } from '../../lib/zeitachse/bildraster.ts';
import { type Behaltenes, nurBehalten } from '../../lib/zeitachse/nurbehalten.ts';
import { sperrText } from '../../lib/zeitachse/sperre.ts';
import { dauerSek, zeitMinSek } from '../../lib/zeitachse/zeittext.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { nachrueckenMelden } from './nachrueckmeldung.ts';

const NUR_ANDERES =
  'Der ausgewählte Clip liegt nicht unter der roten Linie. Klick den Clip an, der dort liegt, oder heb mit Esc die Auswahl auf.';

/** Seconds from a clip's edges within which a change of scene is no cut, and from those of its parts. */
const SZENEN_RAND = 0.25;
const SZENEN_TEILRAND = 0.05;

/** Seconds by which a transition may get shorter without anybody noticing. */
const UNMERKLICH = 0.01;

/** Names a transition that has less room now, since a cut came near it; empty when none has. */
function uebergangstext(vorher: Projekt, nachher: Projekt): string {
  const dauern = new Map(
    geltendeUebergaenge(vorher).map(({ uebergang, von, bis }) => [uebergang.id, bis - von]),
  );
  const kuerzerer = geltendeUebergaenge(nachher).find(
    ({ uebergang, von, bis }) => bis - von < (dauern.get(uebergang.id) ?? 0) - UNMERKLICH,
  );
  return kuerzerer
    ? ` Der Übergang daneben dauert jetzt nur noch ${dauerSek(kuerzerer.bis - kuerzerer.von, 2)}.`
    : '';
}

/** Cutting clips in two or more parts. */
export function schnittAktionen({ lesen, melden, warnen, waehlen, commitRegel }: Schreibweg) {
  /** Cuts clips at a time, and tells of it. */
  function teilen(clips: readonly Clip[], zeit: number, meldung: string) {
    const ids = clips.map(({ id }) => id);
    const vorher = lesen().project;
    const { projekt, rechte } = commitRegel((stand) =>
      anZeitenTeilen(stand, clipsMitIds(stand, ids), [zeit]),
    );
    waehlen(rechte.map(({ id }) => id));
    melden(meldung + uebergangstext(vorher, projekt));
  }

  /** Cuts a clip at a time of the timeline. */
  function splitClipAt(clipId: string, zeit: Sekunden<'film'>) {
    const clip = clipMitId(lesen().project.clips, clipId);
    if (!clip) return;
    if (!liegtInnen(clip, zeit, SCHNITT_RAND)) {
      melden('Zu nah am Rand des Clips.');
      return;
    }
    teilen([clip], zeit, 'Geschnitten.');
  }

  /** What a cut at the playhead meets. A film that plays is always between two frames: it is cut where the shown one begins. */
  function amAbspielkopf() {
    const { project, selectedClipIds, playhead, playing } = lesen();
    const zeit = playing ? bilderWeiter(playhead, 0, project.settings.fps) : playhead;
    return { project, selectedClipIds, playhead: zeit };
  }

  /** Whether clips lie under the playhead, though none of the selected ones. */
  function liegtNurAnderes(): boolean {
    const { project, playhead, selectedClipIds } = amAbspielkopf();
    return selectedClipIds.length > 0 && schnittKandidaten(project, [], playhead).length > 0;
  }

  /** Tells why nothing was cut if that is because of a lock or of the selection. */
  function hindernisMelden(): boolean {
    const { project, playhead, selectedClipIds } = amAbspielkopf();
    const [fester] = schnittKandidaten({ ...project, tracks: [] }, selectedClipIds, playhead);
    if (fester) warnen(sperrText(project.tracks.find(({ id }) => id === fester.trackId)!));
    else if (liegtNurAnderes()) melden(NUR_ANDERES);
    else return false;
    return true;
  }

  /** Cuts the selected clips under the playhead, or all of them without a selection. */
  function splitAtPlayhead() {
    const { project, playhead, selectedClipIds } = amAbspielkopf();
    const kandidaten = schnittKandidaten(project, selectedClipIds, playhead);
    if (kandidaten.length) {
      const namen = kandidaten.map((clip) => clipName(clip, project.assets[clip.assetId ?? '']));
      teilen(
        kandidaten,
        playhead,
        `${kandidaten.length} Clip(s) geschnitten: ${aufgezaehlt(namen, 3)}, bei ${zeitMinSek(playhead)}.`,
      );
      return;
    }
    if (hindernisMelden()) return;
    const amKopf = (zeit: number) => Math.abs(zeit - playhead) <= 0.05;
    melden(
      project.clips.some((clip) => amKopf(clip.start) || amKopf(clipEnde(clip)))
        ? 'Hier gibt es nichts zu schneiden — der Abspielkopf steht auf einer Clipkante. Schieb ihn in den Clip hinein (rote Linie im Zeitlineal ziehen) und drücke erneut Strg+B.'
        : 'Kein Clip an dieser Stelle. Zieh die rote Linie im Zeitlineal auf die Stelle, an der du schneiden willst.',
    );
  }

  /** Takes everything but these stretches out of clips; gives the number of pieces. */
  function stueckeAnwenden(behaltenes: Behaltenes, abstand = 0): number {
    const ergebnis = commitRegel((projekt) => nurBehalten(projekt, behaltenes, abstand));
    const { ganze, stuecke } = ergebnis;
    if (!ganze.length) {
      melden('Nichts zu schneiden.');
      return 0;
    }
    waehlen(stuecke.map(({ id }) => id));
    const dauer = (clips: readonly Clip[]) => clips.reduce((summe, clip) => summe + clipDauer(clip), 0);
    const gespart = dauer(ganze) - dauer(stuecke) - abstand * (stuecke.length - ganze.length);
    const was = stuecke.length
      ? `${mitWort(stuecke.length, 'Stück', 'Stücke')}, ${Math.max(0, gespart).toFixed(1)} s Pause entfernt.`
      : 'nichts übrig geblieben.';
    nachrueckenMelden({ melden, warnen }, ergebnis, `Auto-Schnitt: ${was}`);
    return stuecke.length;
  }

  return {
    splitClipAt,
    splitAtPlayhead,

    /** Cuts every clip under the playhead, whatever is selected. */
    splitAllAtPlayhead() {
      waehlen([]);
      splitAtPlayhead();
    },

    /** Removes what the clips under the playhead show before it or after it. */
    trimToPlayhead(seite: 'links' | 'rechts') {
      const { project, playhead, selectedClipIds } = amAbspielkopf();
      const kandidaten = schnittKandidaten(project, selectedClipIds, playhead);
      if (!kandidaten.length) {
        if (!hindernisMelden()) melden('Kein Clip an dieser Stelle.');
        return;
      }
      const ids = kandidaten.map(({ id }) => id);
      commitRegel((projekt) => {
        const reste = clipsMitIds(projekt, ids).map((clip) => {
          const schnitt = playhead - clip.start;
          // What comes in and goes out gets shorter, but keeps both.
          if (hatAusgang(clip))
            return seite === 'links'
              ? trimmen(clip, undefined, 'left', schnitt)
              : trimmen(clip, undefined, 'right', schnitt - clipDauer(clip));
          const [von, bis] = seite === 'links' ? [schnitt, undefined] : [0, schnitt];
          // Only this part is left of it: it keeps its paths whole.
          return clipStueck(clip, von, bis, Number.POSITIVE_INFINITY);
        });
        return { projekt: clipsErsetzen(projekt, reste) };
      });
      melden(seite === 'links' ? 'Linker Teil entfernt.' : 'Rechter Teil entfernt.');
    },

    /**
     * Takes everything but the given stretches of its file out of a clip, up to some seconds between them; gives the number
     * of pieces.
     */
    autoStueckeAnwenden: (clipId: string, bereiche: readonly Quellbereich[], abstand?: number): number =>
      stueckeAnwenden(new Map([[clipId, bereiche]]), abstand),

    /** The same for several clips at once. */
    autoStueckeFuerAlle: stueckeAnwenden,

    /** Cuts a clip at changes of scene, given in seconds of its file; gives the number of cuts. */
    autoSzenenTrennen(clipId: string, quellzeiten: readonly Sekunden<'datei'>[]): number {
      const { rechte } = commitRegel((projekt) => {
        const clip = clipMitId(projekt.clips, clipId);
        const schnitte: number[] = [];
        const zeiten = clip ? quellzeiten.map((zeit) => clip.start + quelleZuClipZeit(clip, zeit)) : [];
        for (const zeit of zeiten.sort((a, b) => b - a)) {
          const danach = schnitte.at(-1) ?? Number.POSITIVE_INFINITY;
          if (liegtInnen(clip!, zeit, SZENEN_RAND) && danach - zeit > SZENEN_TEILRAND) schnitte.push(zeit);
        }
        return schnitte.length ? anZeitenTeilen(projekt, [clip!], schnitte) : { projekt, rechte: [] };
      });
      if (!rechte.length) {
        melden('Keine Szenenwechsel im Clip gefunden.');
        return 0;
      }
      waehlen([rechte.at(-1)!.id]);
      melden(`${rechte.length} Szenenwechsel getrennt.`);
      return rechte.length;
    },
  };
}
