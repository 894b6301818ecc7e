/*
 * Renders the result of a material check as a stack of folding sections: spoken parts that could
 * not be read come first as warnings, then the seam, the takes per role, the script and the
 * scenes. Everything comes from the one `befund` prop; no state is held and no store is written.
 * The seam section is part of every report, while takes, script and scenes appear only where the
 * finding carries them. Each group of takes goes to `Abschnitt`, which sets the chosen take apart
 * and labels the others through `stand`.
 */
import { prozentText } from '../../../lib/anzeige/werte.ts';
import { eineStelle } from '../../../lib/anzeige/zahlen.ts';
import { BAUSTEIN_ROLLEN } from '../../../lib/regie/bausteine.ts';
import type { Takegruppe, TakeUrteil } from '../../../lib/regie/materialtypen.ts';
import { SZENEN_GRENZEN } from '../../../lib/regie/szenenlage.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import type { Materialbefund } from '../../regie/materialpruefen.ts';
import styles from './RegieOrdner.module.css';

/**
 * Caps only the rows drawn; the sentence in `szenen.satz` is shown as it comes, whatever the
 * number of rows.
 */
const SZENEN_GEZEIGT = 10;

/** What the check of the material has found. */
export function Materialbericht({ befund }: { befund: Materialbefund }) {
  const { ungehoert, naht, takes, skript, szenen } = befund;
  // Rows without an `assetId` are dropped before the cut, so they use up none of the ten places:
  // of 14 rows with 3 lacking one, 11 remain and 10 are drawn. A finding without scenes gives an
  // empty list.
  const zeilen = szenen?.zeilen.filter(({ assetId }) => assetId).slice(0, SZENEN_GEZEIGT) ?? [];
  return (
    <div className={styles.bericht}>
      {ungehoert.map((grund) => (
        <Hinweis key={grund} art="warnung">
          Was gesagt wird, ließ sich nicht lesen: {grund}
        </Hinweis>
      ))}
      <Klappe titel="Die Naht" start>
        {naht.meldungen.map((meldung) => (
          <Hinweis key={meldung}>{meldung}</Hinweis>
        ))}
        {naht.angleich.map(({ assetId, name, db }) => (
          <Hinweis key={assetId}>
            {db > 0 && '+'}
            {eineStelle(db)} dB {name}
          </Hinweis>
        ))}
        {!naht.meldungen.length && <Hinweis>Die Bausteine passen zusammen — nichts zu melden.</Hinweis>}
      </Klappe>
      {BAUSTEIN_ROLLEN.map(({ art, name }) => {
        // B-roll gets no section of takes, so its role becomes undefined and the check below skips
        // it. A role whose groups are missing goes the same way, but an empty array is truthy and
        // still shows its section, as "0 Abschnitte".
        const gruppen = art === 'broll' ? undefined : takes[art];
        return (
          gruppen && (
            <Klappe
              key={art}
              titel={name}
              kurz={`${gruppen.length} ${gruppen.length === 1 ? 'Abschnitt' : 'Abschnitte'}`}
              start
            >
              {gruppen.map((gruppe) => (
                <Abschnitt key={gruppe.wahl.assetId} gruppe={gruppe} />
              ))}
            </Klappe>
          )
        );
      })}
      {skript && (
        <Klappe titel="Skript" start>
          <Hinweis>{skript.satz}</Hinweis>
          {skript.zuordnungen.map(({ assetId, name, zeile, guete, satz }) => (
            <p key={assetId} className={styles.zeile} data-tipp={satz}>
              <b>{zeile ? `Z${zeile.nr}` : '—'}</b>
              <span>{name}</span>
              {zeile ? prozentText(guete) : 'ohne Zeile'}
            </p>
          ))}
        </Klappe>
      )}
      {szenen && (
        <Klappe titel="Sprecher oder Szene" start>
          <Hinweis>{szenen.satz}</Hinweis>
          {zeilen.map(({ von, bis, name, grund }) => (
            <p key={von} className={styles.zeile} data-tipp={grund}>
              <b>{eineStelle(von)} s</b>
              <span>{name}</span>
              {eineStelle(bis - von)} s
            </p>
          ))}
          {SZENEN_GRENZEN.map((grenze) => (
            <Hinweis key={grenze}>{grenze}</Hinweis>
          ))}
        </Klappe>
      )}
    </div>
  );
}

/**
 * Labels a take that was not chosen. Defects win over a tie: a take with one defect and
 * `gleichauf` set reads "Mangel".
 */
function stand({ maengel, gleichauf }: TakeUrteil): string {
  if (maengel.length) return 'Mangel';
  return gleichauf ? 'gleichauf' : 'nicht genommen';
}

/**
 * Shows the chosen take with its reason and findings, then the others in the order of `urteile`.
 * These are told apart by object identity, so `wahl` has to be the very object that lies in
 * `urteile`; an equal copy would show the chosen take again among the rejected. With three
 * verdicts the head row ends in "von 3", with one in "einzeln".
 */
function Abschnitt({ gruppe: { wahl, urteile, satz } }: { gruppe: Takegruppe }) {
  return (
    <div className={styles.abschnitt}>
      <p className={styles.zeile}>
        <b>{Math.round(wahl.punkte)}</b>
        <span>{wahl.name}</span>
        {urteile.length > 1 ? `von ${urteile.length}` : 'einzeln'}
      </p>
      <Hinweis>{satz}</Hinweis>
      {wahl.maengel.map((mangel) => (
        <Hinweis key={mangel} art="warnung">
          {mangel}
        </Hinweis>
      ))}
      {[...wahl.befunde, ...wahl.unbekannt].map((befund) => (
        <Hinweis key={befund}>{befund}</Hinweis>
      ))}
      {urteile
        .filter((urteil) => urteil !== wahl)
        .map((urteil) => (
          <p
            key={urteil.takeId}
            className={styles.zeile}
            data-tipp={[...urteil.maengel, ...urteil.befunde].join('\n')}
          >
            <b>{Math.round(urteil.punkte)}</b>
            <span>{urteil.name}</span>
            {stand(urteil)}
          </p>
        ))}
    </div>
  );
}
