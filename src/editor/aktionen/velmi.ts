import {
  type Lernereignis,
  MERKMAL_VERSION,
  type VelmiModellFassung,
  type VelmiPaar,
} from '../../lib/projekt/lernen.ts';
import { modellTrainieren, type Trainingsergebnis } from '../../lib/regie/rangtraining.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Earlier versions of the ranking model that a project keeps. */
const MAX_FASSUNGEN = 5;

/** What the assistant has learned in this project. */
export function velmiAktionen({ lesen, melden, commit, nachtragen }: Schreibweg) {
  const velmiEreignisse = (): Lernereignis[] => lesen().project.velmiEreignisse ?? [];
  const velmiPaare = (): VelmiPaar[] => lesen().project.velmiPaare ?? [];
  const velmiModell = (): VelmiModellFassung | null => lesen().project.velmiModell ?? null;
  const velmiModellVerlauf = (): VelmiModellFassung[] => lesen().project.velmiModellVerlauf ?? [];

  /** Makes a version of the ranking model the active one; the one before goes to the front of the earlier ones. */
  function modellSetzen(neu: VelmiModellFassung) {
    const bisher = velmiModell();
    const fruehere = velmiModellVerlauf().filter(
      ({ version }) => version !== neu.version && version !== bisher?.version,
    );
    const verlauf = [...(bisher ? [bisher] : []), ...fruehere].slice(0, MAX_FASSUNGEN);
    commit((projekt) => {
      projekt.velmiModell = neu;
      projekt.velmiModellVerlauf = verlauf;
    });
  }

  return {
    velmiEreignisse,
    velmiPaare,
    velmiModell,
    velmiModellVerlauf,

    /** Remembers a sentence. That changes nothing which one could see, so it is no undo step. */
    velmiLernenAufnehmen(ereignis: Lernereignis) {
      nachtragen('velmiEreignisse', (alle = []) => [...alle, ereignis], true);
    },

    /** Keeps a training pair, if the user has confirmed it and its features are those of today. */
    velmiPaarAufnehmen(paar: VelmiPaar) {
      if (!paar.vomNutzerBestaetigt || paar.merkmalVersion !== MERKMAL_VERSION) return;
      commit((projekt) => {
        projekt.velmiPaare = [...(projekt.velmiPaare ?? []), paar];
      });
    },

    /** Learns from all examples; a better version becomes the active one. */
    velmiTrainieren(): Trainingsergebnis {
      const bereichId = lesen().project.name || 'projekt';
      const ergebnis = modellTrainieren(velmiModell(), velmiPaare(), bereichId, 'projekt');
      if (ergebnis.neu) modellSetzen(ergebnis.neu);
      return ergebnis;
    },

    /** Goes back to an earlier version of the ranking model, without a number to the last one. */
    velmiModellZurueck(version?: number): { ok: boolean; satz: string } {
      const verlauf = velmiModellVerlauf();
      if (!verlauf.length)
        return { ok: false, satz: 'Es gibt keine frühere Fassung, auf die man zurückgehen könnte.' };
      const ziel = version === undefined ? verlauf[0] : verlauf.find((eine) => eine.version === version);
      if (!ziel) return { ok: false, satz: 'Diese Fassung gibt es im Verlauf nicht (mehr).' };
      modellSetzen(ziel);
      const guete = Math.round(ziel.guete * 100);
      const satz = `Zurück auf Fassung ${ziel.version} (Güte ${guete} % auf den zurückgehaltenen Beispielen, aus ${ziel.ausPaaren} Paaren).`;
      melden(satz);
      return { ok: true, satz };
    },

    /** Forgets an example, and with it the model that learned from it. Tells whether there was one. */
    velmiBeispielVergessen(ereignisId: string): boolean {
      const ereignisse = velmiEreignisse().filter(({ id }) => id !== ereignisId);
      const paare = velmiPaare().filter(
        (paar) => paar.ereignisId !== ereignisId && paar.id !== `tp-${ereignisId}`,
      );
      const weg = ereignisse.length < velmiEreignisse().length || paare.length < velmiPaare().length;
      if (weg) {
        commit((projekt) => {
          Object.assign(projekt, { velmiEreignisse: ereignisse, velmiPaare: paare, velmiModellVerlauf: [] });
          delete projekt.velmiModell;
        });
      }
      melden(
        weg
          ? 'Das Beispiel ist weg. Die trainierte Fassung wurde mit entfernt — sie beruhte darauf. Ein neuer Trainingslauf baut sie ohne dieses Beispiel neu.'
          : 'Dieses Beispiel gibt es nicht (mehr).',
      );
      return weg;
    },

    /** Forgets what was trained; with `alles` also the examples behind it. */
    velmiZuruecksetzen(alles: boolean) {
      commit((projekt) => {
        delete projekt.velmiModell;
        projekt.velmiModellVerlauf = [];
        if (alles) Object.assign(projekt, { velmiPaare: [], velmiEreignisse: [] });
      });
      melden(
        alles
          ? 'Lernbeispiele und trainierte Gewichte entfernt.'
          : 'Trainierte Gewichte entfernt. Die Beispiele bleiben — ein neuer Trainingslauf baut daraus wieder eine Fassung.',
      );
    },
  };
}
