/*
 * Turns a project into one xmeml string that other editing programs can open. `projektAlsXml`
 * makes a fresh `Schreiber` for each document; its `dokument` goes through the tracks, has their
 * clips split into pieces of constant speed and writes each piece as a clipitem with its file and
 * filters. The writer remembers which files it has described and how many ids it has given out, so
 * pieces must be built in the order in which they stand in the text. Elements are plain strings
 * that are nested without escaping: free text has to pass through `xmlText` first.
 */
import { inStuecke } from '../clip/rampenstuecke.ts';
import type { Clip, Medium, Projekt, Spur } from '../projekt/typen.ts';
import { clipDauer, letztesEnde } from '../tempo/dauer.ts';

/** The cut of a timeline for other editing programs, which read FCP7 XML (xmeml, version 5). */

/** Images have no length of their own. */
const BILD_SEKUNDEN = 3600;

/**
 * The quote is here because the same escaping serves attribute values.
 */
const ZEICHEN: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
/** What no XML may hold, such as the line break of a word processor in a title that was pasted. */
const VERBOTEN = /[^\t\n\r\u{20}-\u{D7FF}\u{E000}-\u{FFFD}\u{10000}-\u{10FFFF}]/gu;
/**
 * Forbidden characters go first, one space for each. Thanks to the `u` flag a whole emoji counts
 * as one character and stays, while a lone surrogate is replaced. The markup characters are
 * replaced in a single pass, so the ampersand of a new entity isn't escaped again.
 */
const xmlText = (text: string) =>
  text.replace(VERBOTEN, ' ').replace(/[&<>"]/g, (zeichen) => ZEICHEN[zeichen]!);

/** An element with its content; a list of them is written one after another. */
function element(name: string, inhalt: string | number | readonly string[] = '', attribute = ''): string {
  // Content goes in as it is, since it is mostly finished elements; escaping here would destroy
  // them.
  const text = typeof inhalt === 'object' ? inhalt.join('') : String(inhalt);
  return `<${name}${attribute}>${text}</${name}>`;
}
/**
 * Starts with a space, so that it can directly follow the element's name or another attribute.
 */
const attribut = (name: string, wert: string) => ` ${name}="${xmlText(wert)}"`;
const wahr = (wert: boolean) => (wert ? 'TRUE' : 'FALSE');

/** Address of a file as those programs write it: the colon of a drive is escaped too. */
export function pfadUrl(pfad: string): string {
  const teile = pfad.replaceAll('\\', '/').split('/');
  // Split before encoding, or the slashes would be escaped too. Only a first part like `C:` counts
  // as a drive: `C:\x y\a.mp4` becomes `C%3a/x%20y/a.mp4`.
  const ort = teile.map((teil, i) =>
    i === 0 && /^[a-z]:$/i.test(teil) ? `${teil[0]}%3a` : encodeURIComponent(teil),
  );
  const text = ort.join('/');
  // A path from the root brings its own slash, one with a drive gets it here.
  return `file://localhost${text.startsWith('/') ? '' : '/'}${text}`;
}

/** Television rates, which are counted in 1001sts. */
const NTSC = [23.976, 29.97, 59.94];

/**
 * One parameter of an effect; `grenzen` are its lowest and highest value, left out for switches.
 */
interface Wert {
  id: string;
  name: string;
  wert: string | number;
  grenzen?: readonly [number, number];
}

/**
 * Builds a filter around one effect. `kategorie` is written as category and as type, and
 * `attribute` goes to the first parameter only.
 */
function effekt(
  name: string,
  id: string,
  kategorie: string,
  mediatype: 'video' | 'audio',
  werte: readonly Wert[],
  attribute = '',
): string {
  const parameter = werte.map(({ id, name, wert, grenzen }, i) =>
    element(
      'parameter',
      [
        element('parameterid', id),
        element('name', name),
        ...(grenzen ? [element('valuemin', grenzen[0]), element('valuemax', grenzen[1])] : []),
        element('value', wert),
      ],
      i === 0 ? attribute : '',
    ),
  );
  const kopf = [
    element('name', name),
    element('effectid', id),
    element('effectcategory', kategorie),
    element('effecttype', kategorie),
    element('mediatype', mediatype),
  ];
  return element('filter', element('effect', [...kopf, ...parameter]));
}

/**
 * Speed is in percent here: a clip at 2 gets 200.0000.
 */
const tempoFilter = (tempo: number, mediatype: 'video' | 'audio') =>
  effekt(
    'Time Remap',
    'timeremap',
    'motion',
    mediatype,
    [
      { id: 'speed', name: 'speed', wert: (tempo * 100).toFixed(4), grenzen: [-100_000, 100_000] },
      { id: 'reverse', name: 'reverse', wert: 'FALSE' },
      { id: 'frameblending', name: 'frameblending', wert: 'FALSE' },
    ],
    attribut('authoringApp', 'PremierePro'),
  );

/** Writes one document; what it has said of a file isn't said again. */
class Schreiber {
  /**
   * Ids of the media whose file element has already been written in full.
   */
  private readonly bekannt = new Set<string>();
  private nummer = 0;
  private readonly r: number;
  private readonly rate: string;

  constructor(private readonly projekt: Projekt) {
    // A rate of 0 would put everything on frame 0, so 30 takes its place.
    this.r = projekt.settings.fps || 30;
    // The tolerance accepts 29.97 as well as 30000/1001. Both give a timebase of 30 with ntsc
    // TRUE, while 30 itself gives FALSE.
    const ntsc = NTSC.some((rate) => Math.abs(this.r - rate) < 0.01);
    this.rate = element('rate', [element('timebase', Math.round(this.r)), element('ntsc', wahr(ntsc))]);
  }

  /**
   * Times are rounded from the start of the timeline, not as lengths, so a clip that begins where
   * another ends gets the same frame and no gap opens.
   */
  private readonly frames = (sekunden: number) => Math.round(sekunden * this.r);

  /**
   * A still at 30 frames a second gets 108000 frames, so that it can be drawn out.
   */
  private laenge({ kind, duration }: Medium): string {
    return element('duration', this.frames(kind === 'image' ? BILD_SEKUNDEN : duration || 0));
  }

  private ton(medium?: Medium): string {
    return element('samplecharacteristics', [
      element('depth', 16),
      element('samplerate', (medium ?? this.projekt.settings).sampleRate || 48_000),
    ]);
  }

  /**
   * The first call for a medium returns its full description, later ones an empty element with the
   * same id. A reader thus needs the first call's text to come first.
   */
  private datei(medium: Medium): string {
    const id = attribut('id', `file-${medium.id}`);
    if (this.bekannt.has(medium.id)) return `<file${id}/>`;
    this.bekannt.add(medium.id);
    // The project's size steps in unless both measures are known.
    const { width, height } = medium.width && medium.height ? medium : this.projekt.settings;
    const bild = element('samplecharacteristics', [
      this.rate,
      element('width', width),
      element('height', height),
    ]);
    // A missing `hasVideo` counts as having a picture, a missing `hasAudio` as having no sound.
    const inhalt = [
      ...(medium.hasVideo !== false && medium.kind !== 'audio' ? [element('video', bild)] : []),
      ...(medium.hasAudio ? [element('audio', [this.ton(medium), element('channelcount', 2)])] : []),
    ];
    const kopf = [element('name', xmlText(medium.name)), element('pathurl', xmlText(pfadUrl(medium.path)))];
    return element('file', [...kopf, this.rate, this.laenge(medium), element('media', inhalt)], id);
  }

  /** The next item's id. */
  private id(): string {
    this.nummer += 1;
    return `clipitem-${this.nummer}`;
  }

  /**
   * Writes one piece as picture or as sound. `verbunden` holds the ids of all linked items,
   * including its own.
   */
  private stueck(
    clip: Clip,
    medium: Medium,
    art: 'video' | 'audio',
    id: string,
    verbunden: readonly string[],
  ): string {
    const start = this.frames(clip.start);
    // At least one frame long: at 30 frames a second, 0.01 s from second 1 would round to 30 and
    // 30, and becomes 30 to 31.
    const ende = Math.max(start + 1, this.frames(clip.start + clipDauer(clip)));
    // In and out count in the source, start and end on the timeline. A still has no position in
    // its source, so it runs from 0 for its length on the timeline.
    const von = medium.kind === 'image' ? 0 : this.frames(clip.in);
    const bis = medium.kind === 'image' ? ende - start : Math.max(von + 1, this.frames(clip.out));
    const { speed = 1, opacity = 1, volume = 1 } = clip;
    // Values close to the default write no filter; the `false` they leave is taken out at the end.
    // Speed applies to picture and sound alike, opacity only to the picture, volume only to the
    // sound.
    const filter = [
      Math.abs(speed - 1) >= 0.0001 && tempoFilter(speed, art),
      art === 'video' &&
        opacity < 0.999 &&
        effekt('Opacity', 'opacity', 'motion', 'video', [
          { id: 'opacity', name: 'Opacity', wert: Math.round(opacity * 100), grenzen: [0, 100] },
        ]),
      art === 'audio' &&
        Math.abs(volume - 1) >= 0.001 &&
        effekt('Audio Levels', 'audiolevels', 'audiolevels', 'audio', [
          { id: 'level', name: 'Level', wert: volume.toFixed(4), grenzen: [0.00003, 31.6228] },
        ]),
    ].filter((text) => text !== false);
    const spur = [element('mediatype', 'audio'), element('trackindex', 1)];
    return element(
      'clipitem',
      [
        element('name', xmlText(medium.name)),
        // The sound of a muted video isn't written at all.
        element('enabled', wahr(!clip.disabled && !(art === 'audio' && clip.muted))),
        this.laenge(medium),
        this.rate,
        ...[element('start', start), element('end', ende), element('in', von), element('out', bis)],
        this.datei(medium),
        ...(art === 'audio' ? [element('sourcetrack', spur)] : []),
        ...filter,
        ...verbunden.map((ziel) => element('link', element('linkclipref', ziel))),
      ],
      attribut('id', id),
    );
  }

  /** Pieces of constant speed of a track's clips, with their files. */
  private stuecke({ id }: Spur): { clip: Clip; medium: Medium }[] {
    const { clips, assets } = this.projekt;
    // Sorted after the split, so the pieces of all clips stand in order of time. The project's own
    // array stays as it was.
    return clips
      .filter(({ trackId }) => trackId === id)
      .flatMap((clip) => {
        const medium = mediumVon(clip, assets);
        return medium ? inStuecke(clip).map((stueck) => ({ clip: stueck, medium })) : [];
      })
      .sort((a, b) => a.clip.start - b.clip.start);
  }

  dokument(): string {
    const { name, settings, tracks, clips, markers } = this.projekt;
    // `filter` returns a new array, so sorting doesn't reorder the project's tracks.
    const spuren = (art: Spur['kind']) =>
      tracks.filter(({ kind }) => kind === art).sort((a, b) => a.index - b.index);
    const spur = (inhalt: readonly string[], an: boolean) =>
      element('track', [...inhalt, element('enabled', wahr(an)), element('locked', 'FALSE')]);

    // The sound of a video is a second item, linked with its picture.
    const verbundene: string[] = [];
    const bilder = spuren('video').map((eine) => {
      const toene: string[] = [];
      const items = this.stuecke(eine).flatMap(({ clip, medium }) => {
        if (medium.kind === 'audio') return [];
        const id = this.id();
        if (medium.kind !== 'video' || !medium.hasAudio || clip.muted)
          return [this.stueck(clip, medium, 'video', id, [])];
        // Both ids are drawn before either item is written, because the picture already has to
        // name its sound.
        const ids = [id, this.id()] as const;
        const bild = this.stueck(clip, medium, 'video', id, ids);
        toene.push(this.stueck(clip, medium, 'audio', ids[1], ids));
        return [bild];
      });
      // Muting a video track turns off only this sound track; its pictures follow `hidden`.
      if (toene.length) verbundene.push(spur(toene, !eine.muted));
      return spur(items, !eine.hidden);
    });
    // Built after the video tracks, as it stands after them in the text: a file used in both is
    // then described at its first place.
    const toene = spuren('audio').map((eine) =>
      spur(
        this.stuecke(eine).map(({ clip, medium }) => this.stueck(clip, medium, 'audio', this.id(), [])),
        !eine.muted,
      ),
    );

    const bildformat = element('samplecharacteristics', [
      this.rate,
      ...[element('width', settings.width), element('height', settings.height)],
      ...[element('pixelaspectratio', 'square'), element('fielddominance', 'none')],
    ]);
    const zeitcode = [
      this.rate,
      ...[element('string', '00:00:00:00'), element('frame', 0), element('displayformat', 'NDF')],
    ];
    // Sound tracks taken from videos come before the project's own. Markers are points in time,
    // with -1 in place of an end.
    const sequenz = [
      element('name', xmlText(name || 'Velmo')),
      element('duration', this.frames(letztesEnde(clips))),
      this.rate,
      element('timecode', zeitcode),
      element('media', [
        element('video', [element('format', bildformat), ...bilder]),
        element('audio', [
          element('numOutputChannels', 2),
          element('format', this.ton()),
          ...verbundene,
          ...toene,
        ]),
      ]),
      ...markers.map(({ label, time }) =>
        element('marker', [
          element('name', xmlText(label ?? '')),
          element('in', this.frames(time)),
          element('out', -1),
        ]),
      ),
    ];
    const inhalt = element('sequence', sequenz, attribut('id', 'sequence-1'));
    return `<?xml version="1.0" encoding="UTF-8"?>\n<!DOCTYPE xmeml>\n${element('xmeml', inhalt, attribut('version', '5'))}\n`;
  }
}

/**
 * Undefined for titles and the like, and for an asset that the project doesn't hold. `stuecke`
 * drops such clips and `projektAlsXml` counts them, so both must keep using the same test.
 */
const mediumVon = ({ type, assetId }: Clip, assets: Projekt['assets']): Medium | undefined =>
  type === 'media' ? assets[assetId ?? ''] : undefined;

/** The open timeline as such a document, and how many of its clips other programs don't know. */
export function projektAlsXml(projekt: Projekt): { xml: string; ausgelassen: number } {
  // Clips whose track doesn't exist are not counted.
  const spuren = new Set(projekt.tracks.map(({ id }) => id));
  const ausgelassen = projekt.clips.filter(
    (clip) => spuren.has(clip.trackId) && !mediumVon(clip, projekt.assets),
  ).length;
  return { xml: new Schreiber(projekt).dokument(), ausgelassen };
}
