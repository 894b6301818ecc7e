import { feldnamen } from '../../lib/datensatz.ts';
import { editorStore } from '../store/store.ts';
import { BEFEHLE, type Befehlswort, befehl } from './befehle.ts';
import { kuerzelText } from './taste.ts';

/** One line of the shortcut table: what to press, and what it does. */
export interface Kuerzelzeile {
  tasten: string;
  text: string;
}

/** Commands that belong together; their keys come from the registry, joined by `zwischen`. */
interface Befehlszeile {
  befehle: readonly Befehlswort[];
  text: string;
  zwischen?: string;
}

/** What the hand does with the mouse has no command. */
type Vorlage = Befehlszeile | Kuerzelzeile;

const TAFEL: readonly { titel: string; zeilen: readonly Vorlage[] }[] = [
  {
    titel: 'Wiedergabe',
    zeilen: [
      { befehle: ['abspielen'], text: 'Abspielen / Anhalten' },
      { befehle: ['bildZurueck', 'bildVor'], text: 'Ein Bild zurück / vor', zwischen: ' ' },
      { befehle: ['sekundeZurueck', 'sekundeVor'], text: 'Eine Sekunde zurück / vor', zwischen: ' ' },
      { befehle: ['anfang', 'ende'], text: 'Zum Anfang / Ende' },
      { befehle: ['schnittZurueck', 'schnittVor'], text: 'Zum vorigen / nächsten Schnitt' },
      { befehle: ['zurueck', 'anhalten', 'vor'], text: 'Zurück · Halt · Vor' },
    ],
  },
  {
    titel: 'Schneiden',
    zeilen: [
      { befehle: ['split'], text: 'Am Abspielkopf teilen' },
      { befehle: ['alleTeilen'], text: 'Alle Spuren teilen' },
      { befehle: ['trennmodus', 'auswahlwerkzeug'], text: 'Rasierklinge · Auswahl' },
      { befehle: ['linksWeg', 'rechtsWeg'], text: 'Links · rechts wegschneiden' },
      { befehle: ['delete'], text: 'Auswahl löschen' },
      { befehle: ['ripple'], text: 'Löschen und Lücke schließen' },
      { befehle: ['auto'], text: 'Auto-Schnitt' },
    ],
  },
  {
    titel: 'Auswahl',
    zeilen: [
      { tasten: 'Ziehen im Leerraum', text: 'Mehrere Clips auswählen' },
      { befehle: ['alles'], text: 'Alles auswählen' },
      { befehle: ['allesLinks', 'allesRechts'], text: 'Alles links / rechts auswählen' },
      { befehle: ['abbrechen'], text: 'Auswahl aufheben' },
      { befehle: ['kopieren', 'ausschneiden', 'einfuegen'], text: 'Kopieren / Ausschneiden / Einfügen' },
      { befehle: ['duplizieren'], text: 'Duplizieren' },
      { befehle: ['abschalten'], text: 'Clip ab- und anschalten' },
    ],
  },
  {
    titel: 'Sonstiges',
    zeilen: [
      { befehle: ['undo'], text: 'Rückgängig' },
      { befehle: ['redo'], text: 'Wiederherstellen' },
      { befehle: ['import'], text: 'Medien importieren' },
      { befehle: ['export'], text: 'Exportieren' },
      { befehle: ['update'], text: 'Nach Update suchen' },
      { befehle: ['groesser', 'kleiner'], text: 'Timeline zoomen' },
      { tasten: 'Mausrad über einem Regler', text: 'Wert verstellen' },
      { befehle: ['marker'], text: 'Marker setzen' },
      { befehle: ['keyframe'], text: 'Keyframe an dieser Stelle setzen' },
    ],
  },
];

/** The label of a command's key with blanks around the plus signs; null when it has none. */
function beschriftung(wort: Befehlswort): string[] | null {
  const { tasten } = befehl(wort);
  const taste = tasten?.find(({ still }) => !still);
  if (!taste) return null;
  const { umschalt, alt, strg } = taste;
  const allein = kuerzelText({ taste: taste.taste });
  return [strg && 'Strg', alt && 'Alt', umschalt && 'Umschalt', allein].filter((teil) => !!teil) as string[];
}

/** Keys with the same modifiers name them once: "Strg + C / X / V". */
function zeile(vorlage: Vorlage): Kuerzelzeile[] {
  if ('tasten' in vorlage) return [vorlage];
  const { befehle, text, zwischen = ' / ' } = vorlage;
  const teile = befehle.map(beschriftung).filter((einer) => einer !== null);
  const [erster] = teile;
  if (!erster) return [];
  const tasten = [...erster.slice(0, -1), teile.map((einer) => einer.at(-1)).join(zwischen)].join(' + ');
  return [{ tasten, text }];
}

/** Commands of the menu whose keys stand in none of the blocks. */
function uebrige(): Kuerzelzeile[] {
  const genannt = new Set(
    TAFEL.flatMap(({ zeilen }) => zeilen.flatMap((vorlage) => ('befehle' in vorlage ? vorlage.befehle : []))),
  );
  return feldnamen(BEFEHLE)
    .filter((wort) => !genannt.has(wort))
    .flatMap((wort) => {
      const { name } = befehl(wort);
      const text = typeof name === 'function' ? name(editorStore.getState()) : name;
      return text ? zeile({ befehle: [wort], text: text.replace(/…$/, '') }) : [];
    });
}

/** All shortcuts in blocks; what doesn't exist yet has no line. */
export function kuerzelTafel(): { titel: string; zeilen: Kuerzelzeile[] }[] {
  return [
    ...TAFEL.map(({ titel, zeilen }) => ({ titel, zeilen: zeilen.flatMap(zeile) })),
    { titel: 'Im Menü', zeilen: uebrige() },
  ];
}
