/*
 * Lays out the quick effects as tiles in a Katalog, each previewing its single effect on the
 * picture from useBildprobe. Dragging a tile carries the effect's id, while its small button calls
 * effektAufAuswahl, which switches the effect on the selected clips. The tab itself stores only
 * the chosen group.
 */
import { useState } from 'react';
import { EFFEKT_GRUPPEN, effektListe } from '../../../lib/effekte/looks.ts';
import { Katalog } from '../Katalog.tsx';
import { useEinzigerClip } from '../useEinzigerClip.ts';
import { effektAufAuswahl } from './aufauswahl.ts';
import { Lookkachel } from './Lookkachel.tsx';
import { useBildprobe } from './useBildprobe.ts';

const HINWEIS =
  'Zieh eine Kachel auf einen Clip in der Timeline. Ist ein Clip ausgewählt, legt das kleine + den Effekt direkt drauf (− nimmt ihn wieder ab).';

/** Quick effects for a clip's picture. */
export function EffekteReiter({ suche }: { suche: string }) {
  const bild = useBildprobe();
  // The selector answers true for whatever clip it is given, so this asks only whether there is
  // such a clip; no result becomes false.
  const gewaehlt = useEinzigerClip(() => true) ?? false;
  const effekte = useEinzigerClip((clip) => clip.effekte);
  const [gruppe, setGruppe] = useState<(typeof EFFEKT_GRUPPEN)[number]>(EFFEKT_GRUPPEN[0]);
  return (
    <Katalog
      gruppen={EFFEKT_GRUPPEN}
      gruppe={gruppe}
      setze={setGruppe}
      zeilen={effektListe}
      suche={suche}
      hinweis={HINWEIS}
      kachel={({ id, name }) => (
        <Lookkachel
          name={name}
          aussehen={{ effekte: [id] }}
          bild={bild}
          gewaehlt={gewaehlt}
          aktiv={effekte?.includes(id) ?? false}
          umschalten={() => effektAufAuswahl(id)}
          entfernen="Vom ausgewählten Clip entfernen"
          ziehdaten={{ kind: 'effekt', id }}
        />
      )}
    />
  );
}
