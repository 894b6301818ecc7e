import { dirname, join } from 'node:path/posix';

/** Folders that lie on one level, and what they may import beside themselves. */
interface Schicht {
  /** `folder/*` means only the files directly in it. The most exact place counts. */
  orte: readonly string[];
  /** Other layers; its own name when its folders may use each other. */
  darf: readonly string[];
  /** Packages, and `node:` for what Node.js brings. */
  pakete?: readonly string[];
}

const editor = (...ordner: string[]) => ordner.map((name) => `src/editor/${name}`);
const host = (...ordner: string[]) => ordner.map((name) => `host/${name}`);

const FLAECHE = ['react', 'react-dom', 'zustand', 'lucide-react', '@base-ui/react'];
const LOGIK = ['werte', 'regeln'];
const SEITE = [...LOGIK, 'tabelle', 'bruecke', 'zeichnen', 'modelle'];
const EDITOR = [...SEITE, 'bedienteile', 'store', 'dienste', 'gemeinsames', 'tafeln', 'befehle'];
const HOST = [...LOGIK, 'tabelle', 'skripte', 'hostgrund', 'schalenrand'];
const WERKZEUG = [
  'node:',
  '@huggingface/transformers',
  '@napi-rs/keyring',
  'chardet',
  'devtools-protocol',
  'image-size',
  'ws',
  'x11',
  'yaml',
];

/**
 * Every folder of the program has its place here, lowest first, or it may not be there. So a new one begins with the
 * question of what may call it. `schichten.test.ts` holds all imports against this table.
 */
export const SCHICHTEN: Readonly<Record<string, Schicht>> = {
  // Page and host: single values and the records of a project, then rules on them.
  werte: { orte: ['src/lib/*', 'src/lib/projekt'], darf: ['werte'] },
  regeln: { orte: ['src/lib'], darf: LOGIK },
  tabelle: { orte: ['src/bruecke/tabelle.ts'], darf: LOGIK },

  // All pages.
  bruecke: { orte: ['src/bruecke'], darf: [...LOGIK, 'tabelle'] },
  zeichnen: { orte: ['src/zeichnen'], darf: LOGIK },
  bedienteile: {
    orte: ['src/ui'],
    darf: LOGIK,
    pakete: ['react', 'react-dom', 'lucide-react', '@base-ui/react', '@fontsource-variable/inter'],
  },
  // What pages want of the models, and the page that computes it: no other one may load a model.
  modelle: { orte: ['src/modelle'], darf: SEITE },
  rechner: { orte: ['src/rechner'], darf: SEITE, pakete: ['@huggingface/transformers', 'onnxruntime-web'] },
  kleineFenster: {
    orte: ['src/splash', 'src/meldung'],
    darf: [...LOGIK, 'bruecke', 'bedienteile'],
    pakete: ['react', 'react-dom', 'lucide-react'],
  },

  // The editor.
  store: {
    orte: editor('store', 'aktionen'),
    darf: [...LOGIK, 'store'],
    pakete: ['zustand', 'immer'],
  },
  // Work without a surface.
  dienste: {
    orte: editor(
      'export',
      'ki',
      'lauf',
      'medien',
      'programm',
      'projekt',
      'regie',
      'schriften',
      'selbsttest',
      'wiedergabe',
    ),
    darf: [...SEITE, 'store', 'dienste'],
    pakete: ['react', 'zustand'],
  },
  // What several panels show or take into the hand.
  gemeinsames: {
    orte: editor('animation', 'ansicht', 'eigenfilter', 'modellstand', 'regler', 'rollen', 'tempo', 'ziehen'),
    darf: [...SEITE, 'bedienteile', 'store', 'dienste', 'gemeinsames'],
    pakete: FLAECHE,
  },
  // Tables by which panels appear: the one way from panel to panel. Nothing else stays loose in the editor's folder.
  tafeln: {
    orte: editor(
      'clipabschnitte.ts',
      'dialoge.ts',
      'flaechen.ts',
      'haken.ts',
      'hakenwerte.ts',
      'modulhaken.ts',
      'seiten.ts',
    ),
    darf: [...EDITOR, 'panels', 'rahmen'],
    pakete: FLAECHE,
  },
  befehle: { orte: editor('befehle'), darf: EDITOR, pakete: FLAECHE },
  panels: {
    orte: editor(
      'aftereffects',
      'automatik',
      'bericht',
      'einstellungen',
      'exportdialog',
      'farbe',
      'handbuch',
      'inspektor',
      'kurven',
      'medienpool',
      'monitor',
      'quellmonitor',
      'regiebrett',
      'shorts',
      'start',
      'updates',
      'zeitachse',
    ),
    darf: EDITOR,
    pakete: FLAECHE,
  },
  rahmen: {
    orte: editor('rahmen', 'werkbank'),
    darf: [...EDITOR, 'panels', 'rahmen'],
    pakete: FLAECHE,
  },

  // The host.
  skripte: { orte: ['skripte'], darf: [] },
  hostgrund: {
    orte: host('*', 'ablage', 'auftraege', 'dateien'),
    darf: HOST,
    pakete: WERKZEUG,
  },
  // All that the rest of the host knows of the desktop shell, which knows nothing of the program.
  schalenrand: { orte: host('schale/schale.ts'), darf: LOGIK },
  schale: { orte: host('schale'), darf: [...LOGIK, 'skripte', 'hostgrund', 'schalenrand'], pakete: WERKZEUG },
  hostdienste: {
    orte: host(
      'aftereffects',
      'bericht',
      'bibliothek',
      'einstellungen',
      'export',
      'medien',
      'modelle',
      'netz',
      'projekte',
      'rechner',
      'schriften',
      'updates',
    ),
    darf: [...HOST, 'hostdienste'],
    pakete: WERKZEUG,
  },
  anfragen: { orte: host('anfragen', 'hub'), darf: [...HOST, 'hostdienste', 'anfragen'], pakete: WERKZEUG },
  start: {
    orte: host('main.ts', 'start'),
    darf: [...HOST, 'schale', 'hostdienste', 'anfragen', 'start'],
    pakete: WERKZEUG,
  },
};

const PLAETZE = new Map(
  Object.entries(SCHICHTEN).flatMap(([name, { orte }]) => orte.map((ort) => [ort, name] as const)),
);

/** The place in the table that a file belongs to. */
function platzVon(datei: string): { ort: string; schicht: string } | undefined {
  const ordner = datei.split('/').slice(0, -1);
  const orte = [
    datei,
    `${ordner.join('/')}/*`,
    ...ordner.map((_, i) => ordner.slice(0, ordner.length - i).join('/')),
  ];
  for (const ort of orte) {
    const schicht = PLAETZE.get(ort);
    if (schicht) return { ort, schicht };
  }
  return undefined;
}

const ohnePlatz = (datei: string) =>
  `${datei}: its folder has no place in tests/aufbau/schichten.ts. What may call it, and what does it need?`;

/** Why a file may not import what it names, a path from its own folder or a package; null when it may. */
export function einwand(datei: string, angabe: string): string | null {
  const von = platzVon(datei);
  if (!von) return ohnePlatz(datei);
  const { darf, pakete = [] } = SCHICHTEN[von.schicht]!;
  if (!angabe.startsWith('.')) {
    const frei = pakete.some((paket) => `${angabe}/`.startsWith(paket.endsWith(':') ? paket : `${paket}/`));
    return frei ? null : `${datei} (${von.schicht}) may not use the package ${angabe}`;
  }
  const ziel = join(dirname(datei), angabe);
  const nach = platzVon(ziel);
  if (!nach) return ohnePlatz(ziel);
  if (von.ort === nach.ort || darf.includes(nach.schicht)) return null;
  return `${datei} (${von.schicht}) may not import ${ziel} (${nach.schicht})`;
}
