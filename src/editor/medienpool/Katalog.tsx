import { SearchX } from 'lucide-react';
import { Fragment, type ReactNode } from 'react';
import { passtZurSuche } from '../../lib/medien/text.ts';
import { Kachelraster } from '../../ui/Bildkachel.tsx';
import { KategorieLeiste } from '../../ui/Chip.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';

interface Katalogzeile {
  id: string;
  name: string;
  gruppe: string;
}

interface KatalogProps<Z extends Katalogzeile> {
  gruppen: readonly Z['gruppe'][];
  zeilen: readonly Z[];
  /** The open group. */
  gruppe: Z['gruppe'];
  setze: (gruppe: Z['gruppe']) => void;
  /** How a group is called, where that is not its name. */
  gruppentext?: (gruppe: Z['gruppe']) => string;
  suche: string;
  kachel: (zeile: Z) => ReactNode;
  /** Stands over the tiles. */
  kopf?: ReactNode;
  /** Stands where the open group has no rows. */
  leer?: ReactNode;
  /** Least width of a tile in pixels. */
  ab?: number;
  hinweis?: string;
}

/** Ready-made things of one tab: a group of them, or from all groups those whose name is searched. */
export function Katalog<Z extends Katalogzeile>({
  gruppen,
  zeilen,
  gruppe,
  setze,
  gruppentext,
  suche,
  kachel,
  kopf,
  leer,
  ab,
  hinweis,
}: KatalogProps<Z>) {
  const gesucht = suche.trim();
  const gezeigte = zeilen.filter((zeile) =>
    gesucht ? passtZurSuche(zeile.name, gesucht) : zeile.gruppe === gruppe,
  );

  return (
    <>
      {!gesucht && <KategorieLeiste werte={gruppen} aktiv={gruppe} setze={setze} text={gruppentext} />}
      {kopf}
      {gezeigte.length > 0 && (
        <Kachelraster name={gruppentext?.(gruppe) ?? gruppe} ab={ab}>
          {gezeigte.map((zeile) => (
            <Fragment key={zeile.id}>{kachel(zeile)}</Fragment>
          ))}
        </Kachelraster>
      )}
      {gezeigte.length === 0 &&
        (gesucht ? (
          <Leerzustand icon={SearchX} titel="Nichts gefunden" text={`Kein Name hier enthält „${gesucht}".`} />
        ) : (
          leer
        ))}
      {hinweis && gezeigte.length > 0 && <Hinweis>{hinweis}</Hinweis>}
    </>
  );
}
