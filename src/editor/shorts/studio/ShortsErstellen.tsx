/*
 * Collects what the shorts are to be and starts the run that makes them. The inputs have no state
 * of their own: they read the shorts draft and write single fields back, so shortsLaufStarten
 * needs no arguments. Whether a run can start depends on useStudioquelle, while laeuft comes from
 * the parent. Quellwahl fixes or frees the clip to cut from, and Inhaltswahl holds the settings
 * for language and content.
 */
import { minSek } from '../../../lib/medien/text.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { aufnahmenVon } from '../../../lib/shorts/quelle.ts';
import { sprachListe } from '../../../lib/sprache/sprachliste.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Haken } from '../../../ui/Schalter.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { Textbereich } from '../../../ui/Textfeld.tsx';
import { dialogZeigen } from '../../dialoge.ts';
import { ModellStand } from '../../modellstand/ModellStand.tsx';
import { useEditor } from '../../store/useEditor.ts';
import { erstellenWort, vonHandGewaehlt } from '../abschnittwahl.ts';
import { setShortsEntwurf, useShortsEntwurf } from '../entwurf.ts';
import { Layoutwahl } from '../gestaltung/Layoutwahl.tsx';
import { ShortsPalette } from '../gestaltung/ShortsPalette.tsx';
import { shortsQuelleImProjekt } from '../quelle.ts';
import { shortsLaufStarten } from '../shortslauf.ts';
import { useStudioquelle } from '../useStudioquelle.ts';
import { ShortsFortschritt } from './ShortsFortschritt.tsx';
import styles from './Studio.module.css';
import { setStudio } from './stand.ts';

/**
 * Segmente compares strings, so numbers are turned into text here and back with Number when they
 * are set.
 */
const wahl = <T extends string | number>(wert: T, text: string, tipp?: string) => ({
  wert: String(wert),
  text,
  tipp,
});
/**
 * The draft keeps "frei" as the number 0, so it passes through the same conversion as the lengths.
 */
const LAENGEN_WAHL = [...[15, 30, 60, 90].map((s) => wahl(s, `${s} s`)), wahl(0, 'frei')];
const ANZAHL_WAHL = [1, 2, 3, 5, 8].map((n) => wahl(n, String(n)));
const FORMATE = [
  { name: '9:16', b: 1080, h: 1920 },
  { name: '4:5', b: 1080, h: 1350 },
  { name: '1:1', b: 1080, h: 1080 },
  { name: '16:9', b: 1920, h: 1080 },
];
/**
 * The value carries both sides, as in "1080x1350", and is built the same way from ziel for the
 * comparison; a size not in FORMATE matches no entry. The tip uses the multiplication sign instead
 * and is never parsed.
 */
const FORMAT_WAHL = FORMATE.map(({ name, b, h }) => wahl(`${b}x${h}`, name, `${b}×${h}`));
const SPRACHEN = sprachListe.map(({ id, name }) => ({ wert: id, text: name }));
const GUETEN = [
  { wert: 'schnell', text: 'Schnell', tipp: 'whisper-base – schnell, bei undeutlicher Sprache ungenauer' },
  { wert: 'genau', text: 'Genau', tipp: 'whisper-small – deutlich langsamer, dafür zuverlässiger' },
] as const;
/**
 * The list needs a value for its entry without a fixed clip, for which the draft keeps null.
 */
const AUTOMATISCH = '';

/** The first short of the run opens with the report of it, whatever was done in the last one. */
function erstellen(): void {
  // Set before the start, so the view is already right when the first short opens. Nothing here
  // waits for the run; the button follows laeuft and ShortsFortschritt shows the rest.
  setStudio({ aufgabe: 'ausschnitt' });
  void shortsLaufStarten();
}

/** What the shorts are to be, and the button that makes them. */
export function ShortsErstellen({ laeuft }: { laeuft: boolean }) {
  const entwurf = useShortsEntwurf((stand) => stand);
  const quelle = useStudioquelle();
  // An anzahl of 0 is displayed as 3. hlUntertitel also decides whether the quality setting is
  // shown at all.
  const { maxDauer, anzahl, ziel, hlInhalt, hlUntertitel } = entwurf;
  // As soon as parts are picked by hand, their number decides: the choice of "Anzahl" is locked
  // and a note explains why. Its value in the draft is not touched and holds again once nothing is
  // picked.
  const eigene = quelle ? vonHandGewaehlt(quelle).length : 0;
  return (
    <div className={styles.formular}>
      <Quellwahl />
      <Feldzeile name="Layout" oben>
        <Layoutwahl />
      </Feldzeile>
      <div className={styles.masse}>
        <Feldzeile name="Höchstens">
          <Segmente
            name="Höchstens"
            breit
            werte={LAENGEN_WAHL}
            wert={String(maxDauer)}
            setze={(wert) => setShortsEntwurf({ maxDauer: Number(wert) })}
          />
        </Feldzeile>
        <Feldzeile name="Anzahl" hinweis={eigene ? 'Es entsteht genau, was du ausgewählt hast.' : undefined}>
          <Segmente
            name="Anzahl"
            breit
            werte={ANZAHL_WAHL}
            wert={String(anzahl || 3)}
            setze={(wert) => setShortsEntwurf({ anzahl: Number(wert) })}
            aus={eigene > 0}
          />
        </Feldzeile>
        <Feldzeile name="Format">
          <Segmente
            name="Format"
            breit
            werte={FORMAT_WAHL}
            wert={`${ziel.b}x${ziel.h}`}
            setze={(wert) => {
              // "1080x1350" splits into 1080 and 1350. The defaults step in only for a missing
              // part, and also satisfy the type check for array elements.
              const [b = 1080, h = 1920] = wert.split('x').map(Number);
              setShortsEntwurf({ ziel: { b, h } });
            }}
          />
        </Feldzeile>
      </div>
      <div className={styles.zeile}>
        <Haken an={hlUntertitel} setze={(an) => setShortsEntwurf({ hlUntertitel: an })}>
          Untertitel gleich mitschreiben
        </Haken>
        <Knopf
          groesse="klein"
          tipp="Untertitel der offenen Zeitachse erzeugen"
          onClick={() => dialogZeigen('untertitel')}
        >
          Jetzt erzeugen
        </Knopf>
      </div>
      {hlUntertitel && (
        <Feldzeile name="Güte" oben>
          <Segmente
            name="Güte"
            breit
            werte={GUETEN}
            wert={entwurf.hlGuete}
            setze={(hlGuete) => setShortsEntwurf({ hlGuete })}
          />
        </Feldzeile>
      )}
      <Haken an={hlInhalt} setze={(an) => setShortsEntwurf({ hlInhalt: an })}>
        Inhalt verstehen statt nur Lautstärke
      </Haken>
      <div className={styles.machen}>
        <Knopf art="haupt" groesse="gross" disabled={laeuft || !quelle} onClick={erstellen}>
          {laeuft ? 'Läuft…' : erstellenWort(quelle)}
        </Knopf>
        {!quelle && !laeuft && <Hinweis>Zieh zuerst ein Video auf die Zeitachse.</Hinweis>}
      </div>
      <ShortsFortschritt />
      <Klappe titel="Sprache und Inhalt" kurz={SPRACHEN.find(({ wert }) => wert === entwurf.hlSprache)?.text}>
        <Inhaltswahl />
      </Klappe>
      <Klappe titel="Weitere Einstellungen" start>
        <div className={styles.innen}>
          <ShortsPalette />
        </div>
      </Klappe>
    </div>
  );
}

/**
 * The leeway takes up rounding between clip and file: with a duration of 12, a clip from 0 to
 * 11.97 counts as the whole file, while one ending at 11.90 is a part of it.
 */
const istGanzeDatei = (clip: Clip, { duration }: Medium) =>
  clip.in <= 0.01 && Math.abs(clip.out - duration) <= 0.05;

/**
 * Shows the clip the shorts are cut from and lets it be fixed. The chosen id and the clip in use
 * are kept apart: with the automatic entry quelleClipId is null, yet the note still names the clip
 * that was found.
 */
function Quellwahl() {
  const project = useEditor((stand) => stand.project);
  const quelleClipId = useShortsEntwurf((entwurf) => entwurf.quelleClipId);
  // The selector passes on only the id, a plain value that compares equal between store changes.
  // Returning the result object itself could cause a render at every change if it is built anew
  // each time.
  const clipId = useEditor((stand) => shortsQuelleImProjekt(stand, { quelleClipId }).clip?.id);
  // Asked for again at every render and not subscribed to. The values above trigger those renders:
  // the project, the fixed clip and the clip in use.
  const { herkunft, hinweis } = shortsQuelleImProjekt(undefined, { quelleClipId });
  const { assets, clips } = project;
  // Looked up in the clips of the same project the list is built from. Either clip or medium can
  // be missing, so the note checks both before it reads names and times. It gives the length as
  // out minus in, the stretch taken from the file, while the list uses clipDauer.
  const clip = clips.find(({ id }) => id === clipId);
  const medium = assets[clip?.assetId ?? ''];
  return (
    <div className={styles.masse}>
      <Feldzeile name="Quelle">
        <Auswahl
          name="Quelle für die Shorts"
          werte={[
            { wert: AUTOMATISCH, text: '— automatisch —' },
            ...aufnahmenVon(project).map((eine) => ({
              wert: eine.id,
              text: `${assets[eine.assetId!]?.name || 'unbenannt'} · ${minSek(clipDauer(eine))}`,
            })),
          ]}
          wert={quelleClipId ?? AUTOMATISCH}
          setze={(id) => setShortsEntwurf({ quelleClipId: id || null })}
        />
      </Feldzeile>
      <Hinweis>
        {clip && medium
          ? `${medium.name || 'unbenannt'} · ${minSek(clip.out - clip.in)} · Bereich ${minSek(clip.in)}–${minSek(clip.out)} · ${istGanzeDatei(clip, medium) ? 'ganze Originaldatei' : 'Ausschnitt aus der Sequenz'}`
          : 'keine Videoaufnahme im Projekt'}
        {herkunft === 'festgelegt' && '. Festgelegt — eine andere Auswahl im Schnitt ändert sie nicht.'}
      </Hinweis>
      {hinweis && clip && <Hinweis>{hinweis}</Hinweis>}
    </div>
  );
}

/**
 * Holds the spoken language, which is always shown, and the content settings, which appear only
 * with hlInhalt. Switching that off merely hides them: their values stay in the draft and are
 * there again when it is switched on.
 */
function Inhaltswahl() {
  // Each control writes just its own field. Without a stored language the selection shows "de",
  // but nothing is written to the draft until the user chooses.
  const { hlSprache, hlInhalt, hlAuftrag, hlSprachmodell, hlBild } = useShortsEntwurf((stand) => stand);
  return (
    <>
      <Feldzeile name="Gesprochene Sprache" oben>
        <Auswahl
          name="Gesprochene Sprache"
          werte={SPRACHEN}
          wert={hlSprache || 'de'}
          setze={(neue) => setShortsEntwurf({ hlSprache: neue })}
        />
      </Feldzeile>
      <ModellStand kurz />
      {hlInhalt && (
        <>
          <Hinweis>
            Velmo hört zu, zerlegt das Gesagte in Sätze und ganze Gedanken und prüft, ob eine Stelle ohne das
            Davor verständlich ist: worum es im Video geht, welche Begriffe eine Stelle voraussetzt, ob
            dieselbe Aussage schon einmal vorkam, und wie brauchbar das Bild dort ist. Beim ersten Mal wird
            dafür ein Satzmodell geladen (rund 120 MB). Gemessen werden Form, Zusammenhang und Vielfalt. Eine
            Viralitätsvorhersage gibt es nicht.
          </Hinweis>
          <Feldzeile name="Was soll herauskommen? (freiwillig)" oben>
            <Textbereich
              name="Was soll herauskommen?"
              rows={2}
              placeholder="z. B. Erkläre die Einrichtung der Uhr, Produkt sichtbar, ruhig."
              wert={hlAuftrag}
              setze={(neuer) => setShortsEntwurf({ hlAuftrag: neuer })}
            />
          </Feldzeile>
          <Hinweis>
            Dieser Satz ändert <b>keine</b> Einstellung — Anzahl, Länge, Format und Sprache bleiben, wie sie
            oben stehen. Er wird gebraucht, um je Stelle zu messen, wie nah sie an dem liegt, was du willst.
            Ohne Satz steht dort „nicht messbar" statt einer Zahl. Gemessen wird mit dem Satzmodell; ist es
            nicht geladen, bleibt der Bezug ebenfalls unbestimmt.
          </Hinweis>
          <Haken an={hlSprachmodell} setze={(an) => setShortsEntwurf({ hlSprachmodell: an })}>
            Zusätzlich ein Sprachmodell mitlesen lassen (rund 1 GB)
          </Haken>
          {hlSprachmodell && (
            <Hinweis>
              Ein örtlich laufendes Modell (rund 1 GB, wird beim ersten Mal geladen) sagt zu jeder Stelle, ob
              sie für sich allein verständlich ist. Es ist eine zusätzliche Stimme: sein Ja hebt keinen
              gemessenen Abzug auf. Vorher beantwortet es vier klare Prüffälle; trennt es die nicht, wird
              seine Stimme verworfen und das steht im Ergebnis. Ohne Grafikkarte dauert es mehrere Sekunden je
              Stelle. Es braucht <b>rund 4 GB freien Arbeitsspeicher</b> — gemessen: 3,6 GB für das Modell
              selbst, dazu was Vorschau und Spracherkennung schon halten. Ist weniger frei, sagt Velmo das und
              wählt ohne diese Stimme aus.
            </Hinweis>
          )}
          <Haken an={hlBild} setze={(an) => setShortsEntwurf({ hlBild: an })}>
            Bildinhalt benennen lassen (rund 150 MB)
          </Haken>
          <Hinweis>
            Schärfe, Belichtung und Einstellungswechsel werden immer mitgemessen. Mit diesem Haken kommt
            zusätzlich ein Bildmodell dazu (rund 150 MB), das benennt, WAS zu sehen ist — ein Sprecher, eine
            Folie, ein leeres Bild.
          </Hinweis>
        </>
      )}
    </>
  );
}
