/*
 * Runs chains of editor actions on a whole recorded talk and checks that its cameras and
 * microphones still play in step afterwards. Each row of the table names a recording day and a
 * function; the shared test builds a fresh store through `gespraech`, passes its helpers to that
 * function and then asks `ausDemTakt` about the project. The helpers find pieces by recording and
 * position at each use, because a cut or a deletion shifts the positions. The three tests at the
 * end look at one result each: a gap, an out point and the status line.
 */
import { expect, test } from 'vitest';
import { ausDemTakt, type Drehtag, drehtag } from '../../../tests/zufall/drehtag.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { neuerEditorStore } from '../store/store.ts';

/** A talk as it came from its cameras and microphones, with "Nachrücken", and short ways to do things with it. */
function gespraech(tag: Drehtag) {
  const store = neuerEditorStore();
  // This is the getter itself and not a state, so each `jetzt()` reads the store anew. A state
  // kept from before an action would still show the old project.
  const jetzt = store.getState;
  jetzt().loadProject(drehtag(tag), null);
  jetzt().aufnahmenMerken();
  // Switches "Nachrücken" on for the talk. As it is a toggle, a row that calls it once more works
  // without it from there on.
  jetzt().toggleRipple();
  /** The pieces of a recording, in order. */
  const stuecke = (assetId: string) =>
    jetzt()
      .project.clips.filter((clip) => clip.assetId === assetId)
      .sort((a, b) => a.start - b.start);
  return {
    jetzt,
    stuecke,
    // Cuts the last piece that begins before each time, and looks the pieces up again for every
    // time. With 30 and 60 the second cut therefore hits the piece that the first one made at 30.
    // A time at or before the first start cuts nothing.
    schneiden(assetId: string, ...zeiten: number[]) {
      for (const zeit of zeiten)
        for (const { id } of stuecke(assetId)
          .filter(({ start }) => start < zeit)
          .slice(-1))
          jetzt().splitClipAt(id, zeit);
    },
    // Uses only the id of the piece. A piece that is missing throws here, so a row can't pass
    // without having made its change.
    aendern: (clip: Clip | undefined, felder: Partial<Clip>) => jetzt().patchClip(clip!.id, felder),
  };
}

type Gespraech = ReturnType<typeof gespraech>;

/**
 * Pairs of a place from 0 to 1 in the clip and the tempo there. Both ends have tempo 1, so a piece
 * with this curve departs from a plain one only between them.
 */
const KURVE: Pick<Clip, 'speed' | 'tempoKurve'> = {
  speed: 1,
  tempoKurve: [
    [0, 1],
    [0.3, 1.8],
    [1, 1],
  ],
};

test.each<[string, Drehtag, (platz: Gespraech) => void]>([
  [
    'a piece of the first camera that lies above the second one gets a speed curve',
    'zwei Kameras und ein Rekorder',
    ({ jetzt, stuecke, schneiden, aendern }) => {
      schneiden('kamera1', 30, 60);
      // Piece 1 begins at 30 after the cuts, so asking for 30 changes its track and not its time.
      // `stuecke` looks at all tracks, which is why it is still piece 1 in the next step.
      jetzt().moveClip(stuecke('kamera1')[1]!.id, 'v2', 30);
      aendern(stuecke('kamera1')[1], KURVE);
    },
  ],
  [
    'a camera over another picture gets slower',
    'ein Anruf zu viert',
    ({ jetzt, stuecke, schneiden, aendern }) => {
      jetzt().addClip('schnittbild', 'v2', 90);
      // The picture at 90 already lies on `v2`, so the camera may land on a track above. The later
      // steps find it by its recording and don't depend on the track.
      jetzt().moveClip('gastgeberin', 'v2', 0);
      schneiden('gastgeberin', 90, 96);
      // The piece between 90 and 96 plays 6 s of its file, which at half speed take 12 s.
      aendern(stuecke('gastgeberin')[1], { speed: 0.5 });
    },
  ],
  [
    'a camera is pulled out beside microphones that go on with a speed curve',
    'ein Anruf zu viert',
    ({ jetzt, stuecke, schneiden, aendern }) => {
      schneiden('gastgeberin', 30, 60);
      jetzt().moveClip(stuecke('gastgeberin')[1]!.id, 'v2', 30);
      aendern(stuecke('gastgeberin')[1], KURVE);
      jetzt().kanteZiehen(stuecke('gastgeberin')[0]!.id, 'right', 4);
    },
  ],
  [
    'pauses go from the end of a recorder, beside a hidden camera and a song',
    'zwei Kameras und ein Rekorder',
    ({ jetzt, stuecke, schneiden }) => {
      // Switches "Nachrücken" off again, which `gespraech` had switched on.
      jetzt().toggleRipple();
      jetzt().trimClip('kamera2', 'right', -12);
      jetzt().trimClip('rekorder', 'right', -10);
      schneiden('kamera1', 108);
      schneiden('rekorder', 108);
      jetzt().patchTrack('v1', { hidden: true });
      jetzt().addTrack('audio');
      jetzt().addClip('lied', jetzt().project.tracks.at(-1)!.id, 60);
      jetzt().autoStueckeAnwenden(stuecke('rekorder')[1]!.id, [
        { von: 115, bis: 115.5 },
        { von: 116, bis: 117 },
      ]);
    },
  ],
  [
    'a photo gets shorter over a recorder that goes on on another track',
    'zwei Kameras und ein Rekorder',
    ({ jetzt, stuecke, schneiden }) => {
      jetzt().select(['kamera1', 'kamera2']);
      jetzt().deleteSelected();
      schneiden('rekorder', 60);
      jetzt().addTrack('audio');
      jetzt().moveClip(stuecke('rekorder')[1]!.id, jetzt().project.tracks.at(-1)!.id, 60);
      const foto = jetzt().addClip('foto', 'v1', 40)!;
      // Taken before the trim, since `trimmenBeenden` compares this length with the present one. A
      // clip read after the trim would show no difference, and nothing would close up.
      const [vorher] = stuecke('foto');
      jetzt().trimClip(foto, 'right', -1);
      jetzt().trimmenBeenden(vorher!, 'right');
    },
  ],
  [
    'a camera without its speed curve is pulled out, though that had hardly changed it',
    'zwei Kameras und ein Rekorder',
    ({ jetzt, stuecke, schneiden, aendern }) => {
      aendern(stuecke('kamera1')[0], {
        speed: 1,
        tempoKurve: [...KURVE.tempoKurve!.slice(0, 1), [0.3, 0.5], [1, 1]],
      });
      // The curve is taken only from the short piece before 1.6, while the rest of the camera
      // keeps its own.
      schneiden('kamera1', 1.6);
      aendern(stuecke('kamera1')[0], { speed: 1, tempoKurve: undefined });
      jetzt().kanteZiehen(stuecke('kamera1')[0]!.id, 'right', 6);
    },
  ],
  [
    'an edge is pulled out to where all others were moved a frame over it',
    'zwei Kameras und ein Rekorder',
    ({ jetzt, stuecke }) => {
      for (const zeit of [20, 40, 60]) {
        jetzt().setPlayhead(zeit);
        jetzt().splitAllAtPlayhead();
      }
      const mittlere = (von: number) => jetzt().project.clips.filter(({ start }) => start === von);
      jetzt().select(mittlere(40).map(({ id }) => id));
      // Closes the gap from 40 to 60, so what began at 60 now begins at 40, right behind the
      // pieces that begin at 20.
      jetzt().deleteSelected(true);
      // 0.035 s is slightly more than a frame of 1/30 s, so the pieces from 20 would end just
      // beyond 40, where the next ones begin.
      jetzt().moveClips(Object.fromEntries(mittlere(20).map(({ id }) => [id, 20])), 0.035);
      jetzt().kanteZiehen(stuecke('kamera1').at(-1)!.id, 'left', -4);
    },
  ],
  [
    'a photo over it goes with its gap, while both cameras are switched off',
    'zwei Kameras und ein Rekorder',
    ({ jetzt }) => {
      const foto = jetzt().addClip('foto', 'v2', 60)!;
      jetzt().select(['kamera1', 'kamera2']);
      jetzt().toggleDisabled(true);
      // Without this new selection the deletion would take both cameras instead of the photo.
      jetzt().select([foto]);
      jetzt().deleteSelected(true);
    },
  ],
  [
    'a photo gets shorter over a hidden camera that goes on behind the microphones',
    'ein Anruf zu viert',
    ({ jetzt, schneiden }) => {
      jetzt().toggleRipple();
      for (const gast of ['gast1', 'gast2', 'gast3']) {
        jetzt().trimClip(gast, 'right', -65);
        schneiden(gast, 50);
      }
      schneiden('gastgeberin', 50, 55);
      jetzt().patchTrack('v1', { hidden: true });
      const foto = jetzt().addClip('foto', 'v2', 50)!;
      // Needed before the photo is trimmed: `trimmenBeenden` closes nothing up while "Nachrücken"
      // is off.
      jetzt().toggleRipple();
      const clip = jetzt().project.clips.find(({ id }) => id === foto)!;
      jetzt().trimClip(foto, 'left', 1);
      jetzt().trimmenBeenden(clip, 'left');
    },
  ],
  [
    'a photo gets faster over hidden cameras, of which one goes on for longer before a gap',
    'zwei Kameras und ein Rekorder',
    ({ jetzt, stuecke, schneiden, aendern }) => {
      schneiden('kamera1', 50, 60);
      schneiden('rekorder', 50, 60);
      // Cut at 58 and not at 50, so this camera goes on for eight seconds longer than the other
      // recordings before its piece is deleted.
      schneiden('kamera2', 58, 60);
      jetzt().select(['kamera1', 'kamera2', 'rekorder'].map((id) => stuecke(id)[1]!.id));
      jetzt().deleteSelected();
      jetzt().addClip('foto', 'v2', 30);
      for (const spur of ['v1', 'v2']) jetzt().patchTrack(spur, { hidden: true });
      aendern(stuecke('foto')[0], { speed: 2 });
    },
  ],
  [
    'a photo goes from over hidden cameras before anybody has heard the files anew',
    'zwei Kameras und ein Rekorder',
    ({ jetzt, stuecke, schneiden }) => {
      schneiden('rekorder', 40, 100);
      jetzt().select([stuecke('rekorder')[1]!.id]);
      jetzt().deleteSelected();
      // The peaks go only now, after `aufnahmenMerken` has run in `gespraech` with them still
      // there.
      for (const id of ['kamera1', 'kamera2', 'rekorder']) jetzt().updateAsset(id, { peaks: undefined });
      for (const zeit of [20, 60]) jetzt().addClip('foto', 'v2', zeit);
      for (const spur of ['v1', 'v2']) jetzt().patchTrack(spur, { hidden: true });
      jetzt().select([stuecke('foto')[1]!.id]);
      jetzt().deleteSelected(true);
    },
  ],
])('a talk stays in step when %s', (_, tag, tun) => {
  const platz = gespraech(tag);
  tun(platz);
  // Null means that nothing parted. Otherwise the failure shows what `ausDemTakt` returned.
  expect(ausDemTakt(platz.jetzt().project)).toBeNull();
});

test('what is too short to stay between two cuts leaves no black', () => {
  const { jetzt, stuecke, schneiden } = gespraech('zwei Kameras und ein Rekorder');
  schneiden('kamera2', 10, 20);
  // The cuts of the two cameras lie 0.025 s apart, which is less than a frame of 1/30 s.
  schneiden('kamera1', 10.025, 20);
  jetzt().select([stuecke('kamera1')[0]!.id]);
  jetzt().deleteSelected();
  // After the first deletion, piece 0 is the one from 10.025 to 20. Taking it out with its gap
  // would leave a strip of 0.025 s from the second camera.
  jetzt().select([stuecke('kamera1')[0]!.id]);
  jetzt().deleteSelected(true);
  const [a, b] = stuecke('kamera2');
  expect(b!.start).toBeCloseTo(clipEnde(a!), 5);
});

test('what goes along at another tempo plays no more than its file has', () => {
  const { jetzt, stuecke, aendern } = gespraech('zwei Kameras und ein Rekorder');
  jetzt().setPlayhead(68);
  jetzt().trimToPlayhead('links');
  aendern(stuecke('kamera1')[0], KURVE);
  jetzt().addClip('schnittbild', 'v2', 63);
  // Keeps the first two points and raises only the end from 1 to 1.3, so the tempo changes towards
  // the end of the piece, where the picture may have to follow.
  aendern(stuecke('kamera1')[0], { speed: 1, tempoKurve: [...KURVE.tempoKurve!.slice(0, 2), [1, 1.3]] });
  expect(stuecke('schnittbild').at(-1)!.out).toBeLessThanOrEqual(6);
});

test('a locked camera is named that parts from the others only in the middle of a speed curve', () => {
  const { jetzt, stuecke, aendern } = gespraech('zwei Kameras und ein Rekorder');
  aendern(stuecke('kamera1')[0], KURVE);
  // Locked only after the first curve, so that the second change alone has to leave this track
  // behind.
  jetzt().patchTrack('v2', { locked: true });
  const gespiegelt: Clip['tempoKurve'] = KURVE.tempoKurve!.map(([stelle, tempo]) => [1 - stelle, tempo]);
  // Mirroring gives the places 1, 0.7 and 0, and `reverse` puts them back in rising order: tempo 1
  // at 0, 1.8 at 0.7 and 1 at 1. Both ends and the mean tempo stay the same, so only the middle
  // can part from the locked camera.
  aendern(stuecke('kamera1')[0], { speed: 1, tempoKurve: gespiegelt.reverse() });
  expect(jetzt().statusMessage).toContain('Nicht mitgerückt, weil gesperrt: V2');
});
