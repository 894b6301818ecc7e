import { neuerEditorStore } from '../src/editor/store/store.ts';
import type { Clip, Medium } from '../src/lib/projekt/typen.ts';
import { clipEnde } from '../src/lib/tempo/dauer.ts';

/**
 * A medium as an import leaves it; ten seconds long unless the test needs another. What the program finds out about a real
 * file is left to it: a wrong size would mean that somebody has changed that.
 */
export function medium(id: string, kind: 'video' | 'audio' | 'image', felder: Partial<Medium> = {}): Medium {
  return {
    id,
    path: `/medien/${id}`,
    name: id,
    kind,
    duration: 10,
    width: kind === 'audio' ? 0 : 1920,
    height: kind === 'audio' ? 0 : 1080,
    fps: kind === 'video' ? 25 : 0,
    hasAudio: kind !== 'image',
    hasVideo: kind === 'video',
    hasAlpha: false,
    sampleRate: 48000,
    sizeBytes: felder.path ? 0 : 1,
    inhaltAbdruck: felder.path ? '' : id,
    thumb: null,
    proxy: null,
    cacheV: 0,
    hdr: null,
    folderId: null,
    ...felder,
  };
}

/** An editor with a video, a sound and an image, and short ways to clips and what they look like. */
export function schnittplatz() {
  const store = neuerEditorStore();
  const a = store.getState();
  for (const kind of ['video', 'audio', 'image'] as const) a.addAsset(medium(kind, kind));

  const clip = (id: string) => store.getState().project.clips.find((einer) => einer.id === id)!;
  return {
    store,
    a,
    clip,
    /** Adds a clip of the video and gives it these fields. */
    legen(trackId: string, start: number, felder: Partial<Clip> = {}): string {
      const id = a.addClip('video', trackId, start)!;
      a.patchClip(id, { trackId, start, ...felder });
      return id;
    },
    /** Start, end and track of every clip, in order of their start. */
    lage: () =>
      store
        .getState()
        .project.clips.map((einer) => [einer.start, clipEnde(einer), einer.trackId] as const)
        .sort(([x], [y]) => x - y),
    status: () => store.getState().statusMessage,
    gewaehlt: () => store.getState().selectedClipIds,
  };
}
