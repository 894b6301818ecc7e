/*
 * Builds the right-click menu of the timeline from the clicked element and the store's current
 * state. Markers are tried first, then track heads, then clips, and a click that matches nothing
 * gives an empty list. Rows are plain data whose handlers run later: labels and the values to set
 * are fixed when the menu is built, while the changes go through store actions. Some rows pass the
 * ids of their clips, others call actions that work on the selection.
 */
import { clipMitId } from '../../lib/clip/finden.ts';
import { clipsMitIds } from '../../lib/clip/patchen.ts';
import type { Clip, Projekt, Spur } from '../../lib/projekt/typen.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { filmEndeUnter } from '../../lib/zeitachse/filmende.ts';
import { spurKuerzel } from '../../lib/zeitachse/masse.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import type { MenueEintrag } from '../../ui/Menue.tsx';
import { editorStore } from '../store/store.ts';
import type { Achse } from './achse.ts';
import { spurEntfernen } from './spurentfernen.ts';
import { spieltMit, tempoSetzen } from './tempo.ts';

const clipZahl = (anzahl: number) => (anzahl === 1 ? '1 Clip' : `${anzahl} Clips`);

/** The rows of the menu for what was clicked on the timeline; none where there is nothing to do. */
export function achsenmenue({ menueClip }: Achse, element: Element): MenueEintrag[] {
  const { project, selectedClipIds, removeMarker } = editorStore.getState();
  const markerId = element.closest('[data-marker]')?.getAttribute('data-marker');
  if (markerId) return [{ text: 'Marker entfernen', gefahr: true, tun: () => removeMarker(markerId) }];
  const spurId = element.closest('[data-spurkopf]')?.getAttribute('data-spurkopf');
  const spur = project.tracks.find(({ id }) => id === spurId);
  if (spur) return spurMenue(project, spur);
  // Inside an element marked data-clipwahl the first selected clip is meant; on the lanes it is
  // the clip remembered in menueClip. Anywhere else no id remains and the menu stays empty.
  const gemeint = element.closest('[data-clipwahl]')
    ? selectedClipIds[0]
    : element.closest('[data-bahnen]') && menueClip;
  const clip = clipMitId(project.clips, gemeint ?? '');
  if (!clip) return [];
  const gewaehlte = clipsMitIds(project, selectedClipIds);
  // A click on a selected clip speaks for the whole selection; a click on one outside it gives a
  // menu headed by that clip alone.
  return clipMenue(project, clip, gewaehlte.includes(clip) ? gewaehlte : [clip]);
}

function spurMenue({ tracks, clips }: Projekt, spur: Spur): MenueEintrag[] {
  const { addTrack, patchTrack, select } = editorStore.getState();
  const ihre = clips.filter(({ trackId }) => trackId === spur.id);
  const video = spur.kind === 'video';
  // The filter counts the clicked track too, so fewer than two means that it is the only one of
  // its kind.
  const letzte = tracks.filter(({ kind }) => kind === spur.kind).length < 2;
  // Makes a handler that patches only the given fields. The new value is worked out when the menu
  // is built, from the track as it was then.
  const schalten = (felder: Partial<Spur>) => () => patchTrack(spur.id, felder);
  return [
    {
      art: 'titel',
      text: `Spur ${spurKuerzel(spur)} · ${ihre.length ? clipZahl(ihre.length) : 'leer'}`,
    },
    { text: video ? 'Videospur hinzufügen' : 'Audiospur hinzufügen', tun: () => addTrack(spur.kind) },
    ...(ihre.length
      ? [{ text: 'Alle Clips dieser Spur auswählen', tun: () => select(ihre.map(({ id }) => id)) }]
      : []),
    { art: 'trenner' },
    { text: spur.muted ? 'Ton wieder an' : 'Stumm schalten', tun: schalten({ muted: !spur.muted }) },
    ...(video
      ? [{ text: spur.hidden ? 'Wieder einblenden' : 'Ausblenden', tun: schalten({ hidden: !spur.hidden }) }]
      : []),
    { text: spur.locked ? 'Entsperren' : 'Sperren', tun: schalten({ locked: !spur.locked }) },
    { art: 'trenner' },
    {
      text: `Spur ${spurKuerzel(spur)} entfernen${ihre.length ? ` (mit ${clipZahl(ihre.length)})` : ''}`,
      gefahr: true,
      aus: letzte,
      tipp: letzte ? 'Die letzte Spur dieser Art bleibt' : undefined,
      // spurEntfernen counts tracks and clips again from the state at the click and asks the user
      // itself; the greyed row only shows the rule beforehand.
      tun: () => void spurEntfernen(spur.id),
    },
    ...(letzte
      ? [{ art: 'titel', text: `Die letzte ${video ? 'Video' : 'Audio'}spur bleibt bestehen.` } as const]
      : []),
  ];
}

const TEMPI = [0.5, 1, 2];

/** All rows are about all chosen clips, as the head says; those that offer a choice show what the clicked one has. */
function clipMenue(projekt: Projekt, clip: Clip, clips: readonly Clip[]): MenueEintrag[] {
  const stand = editorStore.getState();
  const medium = projekt.assets[clip.assetId ?? ''];
  const mehrere = clips.length > 1;
  // A clip that already lies on an audio track has nothing to separate. If no clip remains after
  // this filter, both sound rows are left out.
  const tonspuren = new Set(projekt.tracks.filter(({ kind }) => kind === 'audio').map(({ id }) => id));
  const mitTon = clips.filter(
    ({ type, assetId, trackId }) =>
      type === 'media' && projekt.assets[assetId ?? '']?.hasAudio && !tonspuren.has(trackId),
  );
  // Counts as muted only if every clip with sound is. With one muted and one audible clip the row
  // reads 'Ton stummschalten' and mutes both.
  const stumm = mitTon.every(({ muted }) => muted);
  // A step is shown as chosen only when all clips play at it: speeds 2 and 2 give '2', while 1 and
  // 2 give no choice.
  const tempo = TEMPI.find((eines) => clips.every((einer) => spieltMit(einer, eines)));
  return [
    {
      art: 'titel',
      text: mehrere ? clipZahl(clips.length) : clip.type === 'text' ? 'Titel' : (medium?.name ?? 'Clip'),
    },
    { text: 'Am Abspielkopf teilen', kuerzel: 'Strg+B', tun: stand.splitAtPlayhead },
    { text: 'Duplizieren', kuerzel: 'Strg+D', tun: stand.duplicateSelected },
    { text: 'Kopieren', kuerzel: 'Strg+C', tun: () => stand.copySelected(false) },
    ...(medium?.kind === 'image' && !mehrere ? bildEintraege(projekt, clip) : []),
    ...(mitTon.length
      ? ([
          { art: 'trenner' },
          {
            text: 'Audio abtrennen',
            kuerzel: mehrere ? 'eigene Spuren' : 'eigene Spur',
            // Only the clips with sound of their own are passed, so titles, stills and clips on
            // audio tracks in the selection are left out.
            tun: () => stand.audioTrennen(...mitTon.map(({ id }) => id)),
          },
          {
            text: stumm ? 'Ton wieder anschalten' : 'Ton stummschalten',
            tun: () => stand.setStumm(!stumm),
          },
        ] satisfies MenueEintrag[])
      : []),
    { art: 'trenner' },
    { art: 'titel', text: 'Tempo' },
    {
      art: 'wahl',
      wert: String(tempo ?? ''),
      werte: TEMPI.map((eines) => ({
        wert: String(eines),
        text: `${String(eines).replace('.', ',')}×`,
      })),
      // The menu deals in strings, so '0.5' becomes the number 0.5 here. tempoSetzen bundles
      // several clips into one step.
      setze: (wert) =>
        tempoSetzen(
          clips.map(({ id }) => id),
          Number(wert),
        ),
    },
    { art: 'trenner' },
    {
      text: clip.disabled ? 'Wieder anschalten' : 'Ausschalten',
      kuerzel: 'V',
      // The clicked clip decides the target value for all. If it is on and another is already off,
      // everything ends up off.
      tun: () => stand.toggleDisabled(!clip.disabled),
    },
    { text: 'Löschen', kuerzel: 'Entf', tun: () => stand.deleteSelected(stand.rippleEdit) },
    {
      text: 'Löschen und Lücke schließen',
      kuerzel: 'Umschalt+Entf',
      // Closes the gap whatever the ripple setting says; the row above follows that setting.
      tun: () => stand.deleteSelected(true),
    },
  ];
}

/** A still can last as long as the film under it, or to the end of everything. */
function bildEintraege(projekt: Projekt, bild: Clip): MenueEintrag[] {
  // An end of null leaves the row in place but without an action or a duration, so that its tip
  // can say why.
  const bis = (text: string, ende: number | null, tipp?: string): MenueEintrag => ({
    text,
    tipp,
    kuerzel: ende === null ? undefined : dauerSek(ende),
    tun: ende === null ? undefined : () => editorStore.getState().bildBisZeit(bild.id, ende),
  });
  // Gives null when no film lies under the still, which switches both the row and its tip.
  const filmEnde = filmEndeUnter(projekt, bild);
  return [
    { art: 'trenner' },
    bis(
      'Bis Videoende verlängern',
      filmEnde,
      filmEnde === null
        ? 'Unter diesem Bild liegt kein Video'
        : 'Das Bild bis zum Ende des darunter liegenden Videos stehen lassen',
    ),
    bis('Bis Ende der Zeitachse verlängern', letztesEnde(projekt.clips)),
  ];
}
