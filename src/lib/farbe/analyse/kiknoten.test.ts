/*
 * Follows a computed correction step through its life in a clip: created, overwritten in place
 * while untouched, then left alone and joined by a second one after a change by hand. It runs with
 * and without colour keyframes, which must hold the same steps in the same order as the clip.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../../tests/schnittplatz.ts';
import { quellSignatur } from '../../clip/signatur.ts';
import { farbKfSetzen } from '../farbkeyframes.ts';
import { schrittSetzen } from '../schritte.ts';
import { bildMessen } from './bildmessung.ts';
import { kiKnotenBauen, kiKnotenEinsetzen, kiKnotenVeraltet } from './kiknoten.ts';
import { korrekturVorschlagen } from './vorschlag.ts';

const vorschlag = korrekturVorschlagen(
  bildMessen(new Uint8ClampedArray([90, 90, 90, 255, 150, 150, 150, 255])),
);

test.each([false, true])(
  'a tool computes its own step anew until a hand has changed it, with colour keyframes: %s',
  (mitKf) => {
    const { a, legen, clip } = schnittplatz();
    // The keyframes at 0 and 4 enclose the time 1 at which the step is put in.
    const farbKf = farbKfSetzen(farbKfSetzen([], 0, {}), 4, { grade: { sat: 0 } });
    const id = legen('v1', 0, mitKf ? { farbKf } : {});
    const rechnen = () => {
      const werkzeug = 'natuerlich-verbessern';
      // Taken from the clip as it is now, so that the step counts as current at the end.
      const quelle = quellSignatur(clip(id));
      const angaben = {
        vorschlag,
        werkzeug,
        name: 'Natürlich',
        konfiguration: {},
        quelle,
        revision: 1,
      } as const;
      const { felder, text } = kiKnotenEinsetzen(clip(id), 1, kiKnotenBauen(angaben));
      a.patchClip(id, felder);
      return text;
    };
    const ids = () => clip(id).gradeKnoten!.map((knoten) => knoten.id);

    expect(rechnen()).toBe('„Natürlich" wurde angelegt.');
    const [erster] = ids();
    expect(rechnen()).toBe('„Natürlich" wurde neu berechnet.');
    expect(ids()).toEqual([erster]);
    // Stands for the change by hand, after which `eigenerSchritt` must no longer find this step.
    a.patchClip(id, schrittSetzen(clip(id), 1, 1, { sat: 1.5 }));
    expect(rechnen()).toMatch(/als neuer Schritt angelegt/);
    // The tool now finds its second step and overwrites that one, so there are still two.
    expect(rechnen()).toBe('„Natürlich" wurde neu berechnet.');
    expect(ids()).toEqual([erster, expect.not.stringMatching(erster!)]);
    for (const kf of clip(id).farbKf ?? []) expect(kf.gradeKnoten.map((knoten) => knoten.id)).toEqual(ids());

    const knoten = clip(id).gradeKnoten![1]!;
    expect(kiKnotenVeraltet(clip(id), knoten)).toBe(false);
    // Another `in` is another range of the recording, which changes the signature.
    expect(kiKnotenVeraltet({ ...clip(id), in: 1 }, knoten)).toBe(true);
  },
);
