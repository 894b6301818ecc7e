import { eingefasst } from '../../../lib/clip/eingefasst.ts';
import { clipMitId, zeigtDatei } from '../../../lib/clip/finden.ts';
import { schrittSetzen } from '../../../lib/farbe/schritte.ts';
import type { Clip, Medium, Spur } from '../../../lib/projekt/typen.ts';
import { STICKER } from '../../../lib/sticker/tabelle.ts';
import { clipEnde } from '../../../lib/tempo/dauer.ts';
import { kachelStil } from '../../../lib/textvorlagen/kachelstil.ts';
import type { Naht } from '../../../lib/uebergaenge/naht.ts';
import { spurKuerzel } from '../../../lib/zeitachse/masse.ts';
import { titeltextSchreiben } from '../../ansicht/titeltext.ts';
import { gesperrtMelden } from '../../store/gesperrt.ts';
import { inEinemSchritt } from '../../store/schritt.ts';
import { editorStore } from '../../store/store.ts';
import type { Ziehdaten } from '../../ziehen/ziehdaten.ts';

/** Where a tile was dropped. */
interface Ablageort {
  spur: Spur;
  zeit: number;
  /** The clip whose tile received it. */
  clipId: string | null;
  naht: Naht | null;
}

/** Tiles that need no import first. */
type Fertiges = Exclude<Ziehdaten, { kind: 'datei' }>;
type Payload<K extends Ziehdaten['kind']> = Extract<Ziehdaten, { kind: K }>;

const melden = (text: string) => editorStore.getState().setStatus(text);

const NICHT_GETROFFEN = 'Dafür muss die Kachel auf einem Clip landen.';

/** The clip that a drop is meant for: the one under the pointer, else the one at that time of the track. */
function zielclip({ spur, zeit, clipId }: Ablageort): Clip | undefined {
  const { clips } = editorStore.getState().project;
  return (
    clipMitId(clips, clipId ?? '') ??
    clips.find(
      (clip) => clip.trackId === spur.id && zeit >= clip.start - 0.01 && zeit < clipEnde(clip) + 0.01,
    )
  );
}

/** Selects a new clip. It may have got a track out of sight; the time at which it lies stays in view. */
function neuenZeigen(clipId: string) {
  editorStore.getState().select([clipId]);
  requestAnimationFrame(() => {
    const clip = editorStore.getState().selectedClip();
    const bahn = clip && document.querySelector(`[data-bahn="${CSS.escape(clip.trackId)}"]`);
    bahn?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  });
}

const istBild = (clip: Clip | undefined) => zeigtDatei(editorStore.getState().project, clip);

/** Why a file lies on another kind of track than the one on which it was dropped. */
function andereSpurMelden(clipId: string, { name }: Medium, art: Spur['kind']) {
  const { clips, tracks } = editorStore.getState().project;
  const spurId = clipMitId(clips, clipId)?.trackId;
  const spur = tracks.find(({ id }) => id === spurId);
  if (spur && spur.kind !== art)
    melden(
      `„${name}" hat ${art === 'audio' ? 'keinen Ton' : 'kein Bild'} und liegt deshalb auf „${spurKuerzel(spur)}".`,
    );
}

function mediumAblegen({ assetId, teil }: Payload<'asset'>, { spur, zeit }: Ablageort) {
  const { project, addTrack, addClip, patchClips } = editorStore.getState();
  const medium = project.assets[assetId];
  const clipId = inEinemSchritt(() => {
    if (!project.tracks.some(({ id }) => id === spur.id)) addTrack(spur.kind, spur);
    const stueck = teil && { in: teil.von, out: teil.bis };
    const id = addClip(assetId, spur.id, zeit, stueck) ?? addClip(assetId, null, zeit, stueck);
    // Sound that is laid under a film neither begins nor ends with a crack.
    if (id && spur.kind === 'audio' && medium?.hasAudio)
      patchClips([{ id, patch: { fadeIn: 0.2, fadeOut: 0.2 } }]);
    return id;
  });
  if (clipId && medium) {
    neuenZeigen(clipId);
    andereSpurMelden(clipId, medium, spur.kind);
  } else melden('Diese Datei lässt sich nicht einfügen.');
}

/** What a drop does, by what was dropped. Each reports in the status line. */
const ABLAGEN: { [K in Fertiges['kind']]: (payload: Payload<K>, ort: Ablageort) => void } = {
  asset: mediumAblegen,
  transition: ({ type, assetId }, { spur, naht }) =>
    editorStore.getState().uebergangSetzen(spur.kind, naht, type, assetId),

  text({ preset }, { spur, zeit }) {
    if (spur.kind !== 'video') return melden('Text gehört auf eine Videospur.');
    const { project, eigeneTextvorlagen, addTextClip } = editorStore.getState();
    const stil = preset ? kachelStil(preset, eigeneTextvorlagen, project.settings) : undefined;
    neuenZeigen(addTextClip(spur.id, zeit, stil));
    titeltextSchreiben(true);
  },

  sticker({ preset }, { spur, zeit }) {
    if (spur.kind !== 'video') return melden('Aufkleber gehören auf eine Videospur.');
    const werte = STICKER.find(({ id }) => id === preset)?.werte;
    neuenZeigen(editorStore.getState().addStickerClip(spur.id, zeit, werte));
  },

  look({ id }, ort) {
    const clip = zielclip(ort);
    if (!istBild(clip)) return melden('Den Look auf einen Videoclip ziehen.');
    const { patchClip, select } = editorStore.getState();
    patchClip(
      clip.id,
      schrittSetzen(eingefasst(clip), ort.zeit - clip.start, 0, { look: id, lookStaerke: 1 }),
    );
    select([clip.id]);
    melden('Look übernommen.');
  },

  eigenfilter({ id }, ort) {
    const clip = zielclip(ort);
    if (!istBild(clip)) return melden('Den Filter auf einen Videoclip ziehen.');
    const { selectedClipIds, eigenenFilterAnwenden, select } = editorStore.getState();
    eigenenFilterAnwenden(selectedClipIds.includes(clip.id) ? selectedClipIds : [clip.id], id);
    select([clip.id]);
  },

  filter({ id }, ort) {
    const clip = zielclip(ort);
    if (!clip) return melden(NICHT_GETROFFEN);
    const { select, setzeFilter } = editorStore.getState();
    select([clip.id]);
    if (!istBild(clip)) return melden('Filter gehen nur auf Video und Bilder.');
    setzeFilter(clip.id, id);
    melden(`Filter auf „${clip.label || 'Clip'}" gelegt.`);
  },

  effekt({ id }, ort) {
    const clip = zielclip(ort);
    if (!clip) return melden(NICHT_GETROFFEN);
    const { select, schalteEffekt } = editorStore.getState();
    select([clip.id]);
    if (!istBild(clip)) return melden('Effekte gehen nur auf Video und Bilder.');
    schalteEffekt(clip.id, id);
    melden(`Effekt auf „${clip.label || 'Clip'}" umgeschaltet.`);
  },

  animation({ id, seite }, ort) {
    const { spur } = ort;
    const clip = zielclip(ort);
    if (!clip) return melden(NICHT_GETROFFEN);
    const { select, setzeAnimation } = editorStore.getState();
    select([clip.id]);
    if (spur.kind !== 'video') return melden('Animationen gehen nur auf das, was im Bild zu sehen ist.');
    setzeAnimation(clip.id, { [seite]: id });
    melden('Animation übernommen.');
  },
};

/** Tiles that bring a clip of their own: on a locked track it finds another place. */
const NEUE_CLIPS: ReadonlySet<string> = new Set(['asset', 'text', 'sticker']);

/** Lets a tile fall on the timeline. Kinds that no panel writes are ignored. */
export function ablegen(payload: Ziehdaten, ort: Ablageort): void {
  if (!NEUE_CLIPS.has(payload.kind) && gesperrtMelden({ trackId: ort.spur.id })) return;
  const tun = ABLAGEN[payload.kind as Fertiges['kind']] as
    | ((payload: Ziehdaten, ort: Ablageort) => void)
    | undefined;
  tun?.(payload, ort);
}
