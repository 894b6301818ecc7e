/*
 * Plans ads from the recordings on the board and puts them into the project. `regieGenerieren`
 * collects the sources, sets reference ads aside, fetches models if need be, and hands `regieLauf`
 * the functions with which to measure, ask, translate and judge. Two signals run through all of
 * it: the run's own, which breaks the work off, and `halten`, with which the user ends it and
 * keeps what is finished. What comes back goes through `schreiben`, which decides whether it
 * replaces the ads that are there.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import type { Fortschritt } from '../../lib/arbeit.ts';
import { atempausen } from '../../lib/atempausen.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { kiFehlerRat } from '../../lib/ki/fehler.ts';
import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import type { Projekt, Wortschatzeintrag } from '../../lib/projekt/typen.ts';
import { REGIE_AUFTRAG_STANDARD } from '../../lib/regie/anzeigenplaner.ts';
import { BAUSTEIN_ROLLEN, bausteineVon, materialrolle } from '../../lib/regie/bausteine.ts';
import { BILDUNTERSCHRIFT_ANWEISUNG } from '../../lib/regie/bildfragen.ts';
import { quellAbdruck } from '../../lib/regie/materialstand.ts';
import type { Regiequelle } from '../../lib/regie/materialtypen.ts';
import {
  bisAusfall,
  frageModellBauen,
  type Modellzugang,
  neuerZaehler,
  uebersetzerBauen,
  zugangBereit,
  zugangVerbrauchText,
} from '../../lib/regie/modellzugang.ts';
import { rankerVon } from '../../lib/regie/rangmodell.ts';
import { referenzenAbtrennen, referenzMachbarkeit } from '../../lib/regie/referenz.ts';
import { type Regieergebnis, regieLauf } from '../../lib/regie/regielauf.ts';
import { regieUrteiler } from '../../lib/regie/regierichter.ts';
import { wortschatzMischen } from '../../lib/wortschatz/eintraege.ts';
import { satzEinbettungen } from '../../modelle/einbettung.ts';
import { oertlicherUrteiler, sprachmodellFragen } from '../../modelle/sprachurteil.ts';
import { modellQuelle } from '../../modelle/werk.ts';
import { kiAuftragStellen, kiStandLesen } from '../ki/kizugang.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { quellenAuffrischen } from '../medien/veraenderte.ts';
import { editorStore } from '../store/store.ts';
import { gewuenscht, type RegieEntwurf, regieStore, setRegieEntwurf } from './entwurf.ts';
import { materialMessen, szenenFragen } from './materialmessung.ts';
import { fehlendeFuerLauf, modelleLaden } from './modellbedarf.ts';

/** Where the run lives: it goes on while the board is closed. */
export const regiePlatz = laufplatz<Regieergebnis>();

/** Lets the user end a run and keep what is finished. */
let halt = new AbortController();
/**
 * Aborts the halt of the latest run but not the run's own signal, so `regieLauf` can still return
 * its finished drafts and they get written. The flag stays set until the next run clears it.
 */
export function regieAnhalten(): void {
  halt.abort();
  setRegieEntwurf({ adsAbbruch: true });
}

/** The recordings of all roles, in the order of the board. */
export function regieQuellen(projekt: Projekt): Regiequelle[] {
  const bausteine = bausteineVon(projekt);
  return BAUSTEIN_ROLLEN.flatMap(({ art }) =>
    bausteine[art].flatMap((assetId) => {
      // A role may still name a recording that the project no longer has; it is skipped.
      const medium = projekt.assets[assetId];
      if (!medium) return [];
      const { name, duration: dauer, hasAudio: hatTon, width, height } = medium;
      const quellStand = quellAbdruck(medium);
      const bild = { width, height };
      return { assetId, name, dauer, rolle: materialrolle(art), hatTon, quellStand, bildText: '', bild };
    }),
  );
}

/** What a reference ad says about the material. */
export function referenzSaetze(
  { referenzProfil: profil }: Pick<RegieEntwurf, 'referenzProfil'>,
  quellen: readonly Regiequelle[],
  zielDauer: number,
): string[] {
  // Without a measured reference there is nothing to add to the limits of the result.
  if (!profil) return [];
  const sprechende = quellen.filter(({ rolle }) => rolle !== 'broll');
  // Mean length of the recordings that are not b-roll: 10 s and 20 s give 15. With none of them
  // the divisor is 1, so the mean is 0 and not NaN.
  const mittel = sprechende.reduce((summe, { dauer }) => summe + dauer, 0) / (sprechende.length || 1);
  const { saetze, gebraucht, vorhanden } = referenzMachbarkeit(profil, sprechende.length, zielDauer, mittel);
  return [
    `Referenz „${profil.name}": ${profil.satz}`,
    ...(saetze.length
      ? saetze
      : [
          `Dein Material trägt diesen Rhythmus: ${gebraucht} Einstellungen gebraucht, ${vorhanden} Aufnahmen vorhanden.`,
        ]),
  ];
}

async function eigenerWortschatz(): Promise<Wortschatzeintrag[]> {
  // Without the bridge, or when the settings can't be read, the run goes on with an empty list of
  // the user's own words.
  const einstellungen = await velmo?.settingsGet().catch(() => null);
  return wortschatzMischen(einstellungen?.wortschatz ?? []);
}

export interface Generierwunsch {
  /** Ads of the board that stay, and from which the new ones shall differ. */
  neben?: readonly AdsPlan[];
  /** So many new ones, whatever is set for all. */
  anzahl?: number | undefined;
}

/** Plans ads from what lies in the roles. They replace those on the board once there is something to put in their place. */
export async function regieGenerieren({ neben = [], anzahl }: Generierwunsch = {}): Promise<void> {
  // `project` is the state at the start. It serves for the roles, the ads that were there and the
  // name; the sources for planning are read again later.
  const { project, setStatus, regieHistorie, velmiModell } = editorStore.getState();
  // A second start while a run is going does nothing, so it can't replace that run's `halt`.
  if (regiePlatz.getState().phase === 'laeuft') return;
  const { rest: quellen, raus } = referenzenAbtrennen(regieQuellen(project));
  if (!quellen.length) {
    setStatus('Noch kein Material in den Rollen.');
    return;
  }
  if (raus)
    setStatus(
      raus === 1
        ? 'Eine Referenz-Anzeige wurde nicht verbaut — sie wird nur gemessen.'
        : `${raus} Referenz-Anzeigen wurden nicht verbaut — sie werden nur gemessen.`,
    );
  // Taken once, before anything is awaited. Changes on the board during the run touch neither the
  // planning nor the wishes that are stored with its ads.
  const entwurf = regieStore.getState();
  const {
    adsAuftrag,
    adsSkript,
    adsZielDauer: zielDauer,
    adsToleranz,
    adsVariantenArt,
    adsHauptteilArt,
    art,
  } = entwurf;
  // A number in the call goes before the one on the board. If the result is 0, the order below
  // says 'auto'.
  const gewollt = anzahl ?? entwurf.adsAnzahl;
  // What was said about an ad that goes now is about no other one.
  const vergeben = neben.length ? (project.regieAds?.plaene ?? []) : [];
  // The run keeps its controller in a local name, because `halt` points to another one as soon as
  // a later run starts.
  const anhalter = new AbortController();
  halt = anhalter;
  const halten = anhalter.signal;
  setRegieEntwurf({ adsAbbruch: false, adsOnline: false, adsLaedt: false });

  const zaehler = neuerZaehler();
  const lauf = laufBeginnen<Regieergebnis>({
    was: 'Die Anzeigenplanung',
    jedeZeitachse: true,
    bereich: 'regie',
    platz: regiePlatz,
  });
  const ergebnis = await lauf.tun(async ({ signal, melden }) => {
    melden({ text: 'Material wird gelesen…', prozent: 2 });
    // Nothing of it goes on for a project that was left. The next run, which ends this one, has a halt of its own.
    signal.addEventListener('abort', () => anhalter.abort(), { once: true });
    // Must come before the sources are read for planning, since those are taken from the store
    // once more after it.
    await quellenAuffrischen(quellen.map(({ assetId }) => assetId));
    const da = await velmo?.modelleInfo().catch(() => null);
    // Models are fetched just when the bridge has told which ones are there and they come from the
    // net. In all other cases the list is empty and the run goes straight on.
    const fehlende = da && (await modellQuelle()).ausDemNetz ? fehlendeFuerLauf(quellen, da.modelle) : [];
    if (fehlende.length) {
      setRegieEntwurf({ adsLaedt: true });
      // Loading ends on either signal: when the run is broken off and when the user halts it.
      await modelleLaden(fehlende, { signal: AbortSignal.any([signal, halten]), melden });
      setRegieEntwurf({ adsLaedt: false });
      // How long that took says nothing of the rest.
      if (!signal.aborted) regiePlatz.setState({ seit: Date.now() });
    }

    // The step that `regieLauf` told last. A model's message is hung onto it and keeps its
    // percentage: with step A at 40, a message B is shown as "A · B" at 40. That is why `melden`
    // below stores each new step before passing it on.
    let stand: Fortschritt = { text: '', prozent: 0 };
    const wunsch = {
      signal: halten,
      /** What a model tells while it works for the step that was told last. */
      melden: ({ text }: Fortschritt) => melden({ ...stand, text: `${stand.text} · ${text}` }),
    };
    const zugang: Modellzugang = { stand: await kiStandLesen(), anfragen: kiAuftragStellen };
    setRegieEntwurf({ adsOnline: zugangBereit(zugang.stand) });
    // One object for all local judges. They share its count, and the callback of `kurz` can switch
    // `ersteNoch` off for all of them at once.
    const gemeinsam = { verbraucht: 0, ersteNoch: true };
    const kurz = bisAusfall(
      (frage) => sprachmodellFragen(frage, { hoechstensWorte: 14 }, wunsch),
      // The judges still find out why, but don't wait for it to load once more.
      () => {
        gemeinsam.ersteNoch = false;
      },
    );
    const urteile = regieUrteiler((richter) =>
      oertlicherUrteiler(richter, { gemeinsam, jeLauf: window.__velmoSprachZeit }, wunsch),
    );
    // Tells `materialMessen` which recordings need their picture measured.
    const brolls = new Set(quellen.filter(({ rolle }) => rolle === 'broll').map(({ assetId }) => assetId));
    // The sources are read anew, because refreshing may have changed them, and are then cut down
    // to those chosen at the start, so that reference ads stay out. `kennungAb` goes on after the
    // highest number in an existing plan id: with 3 and 7 in use it is 8. When no ads stay,
    // `vergeben` is empty and it is 1.
    return regieLauf({
      quellen: regieQuellen(editorStore.getState().project).filter(({ assetId }) =>
        quellen.some((quelle) => quelle.assetId === assetId),
      ),
      auftrag: {
        ...REGIE_AUFTRAG_STANDARD,
        text: adsAuftrag,
        zielDauer,
        toleranz: adsToleranz,
        variantenArt: adsVariantenArt,
        hauptteilArt: adsHauptteilArt,
        anzahl: gewollt > 0 ? gewollt : 'auto',
      },
      vorgabe: art,
      wortschatz: await eigenerWortschatz(),
      historie: regieHistorie(),
      bestehende: neben.map(({ plan }) => plan),
      kennungAb: 1 + Math.max(0, ...vergeben.map(({ plan }) => Number(plan.id.replace(/\D/g, '')) || 0)),
      skript: adsSkript,
      // A function set on `window` goes first; the real measuring starts if there is none or it
      // returns null or undefined. Both signals go along: `halt` is looked at between recordings,
      // `signal` breaks off within one.
      messen: (assetIds, melde, begriffe) =>
        window.__velmoRegieMessen?.(assetIds) ??
        materialMessen({ assetIds, brolls, begriffe, vorgabe: art, melde, halt: halten, signal }),
      frageModell: frageModellBauen(zugang, kurz, zaehler),
      uebersetzen: uebersetzerBauen(
        zugang,
        (satz) => window.__velmoRegieUebersetzen?.(satz) ?? kurz(`${BILDUNTERSCHRIFT_ANWEISUNG}\n\n${satz}`),
        zaehler,
      ),
      // Looks for a function on `window` first, in the same way as `messen`.
      szenenFragen: (ids, fragen) =>
        window.__velmoRegieSzenenFragen?.(ids, fragen) ?? szenenFragen(ids, fragen, wunsch),
      ranker: rankerVon(velmiModell(), project.name || 'projekt'),
      urteile,
      einbetten: (texte) => satzEinbettungen(texte, wunsch),
      melden: (neuer) => {
        stand = neuer;
        melden(neuer);
      },
      halt: halten,
      weiter: atempausen(),
    }).catch((grund) => {
      throw new Error(`Velmi konnte nicht planen: ${fehlerworte(grund)}`);
    });
  });
  // Without a result nothing is written, and the ads in the project stay as they are.
  if (ergebnis) schreiben(ergebnis);

  function schreiben({ ergebnis, plaene, hinweise, verdacht, abgebrochen }: Regieergebnis) {
    const verbrauch = zugangVerbrauchText(zaehler, kiFehlerRat);
    // The ads that stay come first, and the new ones are added behind them.
    const alle = [...neben, ...plaene];
    // A run that brings nothing leaves what was there, and one that the user ended has found out nothing.
    const bisherige = Boolean(project.regieAds?.plaene.length);
    // With no new ads, the project is left alone if it had some or if the user ended the run. A
    // first run that finished empty is still written, so that its reasons and limits can be read.
    if (!plaene.length && (bisherige || abgebrochen)) {
      // Names one reason in the status: the first rejected ad's, or else the first limit.
      const grund = ergebnis.verworfen[0]?.grund ?? ergebnis.grenzen[0] ?? '';
      const satz = abgebrochen ? 'Abgebrochen.' : `${ergebnis.kopf} ${grund}`.trim();
      setStatus(bisherige ? `${satz} Die bisherigen Anzeigen bleiben.` : satz);
      return;
    }
    // Stores `alle`, so kept ads are not lost, along with the wishes from the start of the run.
    lauf.schreiben(() => {
      editorStore.getState().regieAdsSichern(
        alle,
        {
          ...ergebnis,
          gewaehlt: alle.map(({ plan }) => plan),
          hinweise: [...hinweise, ...(verbrauch ? [`Velmi-AI: ${verbrauch}`] : [])],
          verdacht,
          grenzen: [...ergebnis.grenzen, ...referenzSaetze(entwurf, quellen, zielDauer)],
        },
        gewuenscht(entwurf),
      );
      // Counts the new ads alone; those in `neben` are not part of the number.
      setStatus(
        abgebrochen
          ? `Abgebrochen. ${plaene.length} fertige Entwürfe sind erhalten.`
          : plaene.length
            ? `${mitWort(plaene.length, 'Anzeige', 'Anzeigen')} zum Ansehen.`
            : ergebnis.kopf,
      );
    });
  }
}
