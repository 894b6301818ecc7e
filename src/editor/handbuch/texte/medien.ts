/*
 * Holds the handbook texts for the way into the program: first steps, importing media, and the
 * library with its import from the net. Each group is a constant of its own, and texte.ts puts the
 * three near the top of the page in this same order. The annotated type makes the compiler reject
 * a misspelt field, such as a wrong name for neu, which would otherwise silently cost an entry its
 * mark.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * As the first group in texte.ts it opens the page whenever no filter is set, so it introduces
 * words that later groups take for granted, such as the "Profi" view and the workspaces. Shortcuts
 * like Strg+S are written out as plain text here, while the tables at the foot of the page come
 * from kuerzelTafel(). A changed shortcut doesn't reach these sentences by itself and has to be
 * corrected by hand.
 */
export const ERSTE_SCHRITTE: Anleitungsgruppe = {
  gruppe: 'Erste Schritte',
  eintraege: [
    {
      titel: 'Neues Projekt und Format',
      text: 'Klick auf der Startseite auf „Neues Projekt" und wähle ein Format. Ziehst du stattdessen gleich Dateien auf die Startseite, richtet sich das Projekt nach dem ersten Video. Das übliche Format legst du unter „Einstellungen › Bearbeiten" fest.',
    },
    {
      titel: 'Vorlagen',
      text: 'Eine Vorlage ist ein fertig eingerichtetes Projekt, auf Wunsch mit einem Titel, den du nur noch überschreibst.',
    },
    {
      titel: 'Einfach und Profi',
      text: 'Der Knopf oben in der Leiste (oder Strg+M) schaltet um. „Profi" zeigt zusätzlich genaue Maße und Bildrate des Projekts und den Drehpunkt eines Clips im Monitor.',
    },
    {
      titel: 'Arbeitsbereiche',
      text: 'Oben wechselst du zwischen Schnitt, Farbe, Audio und Titel. Das Shorts-Studio und die Regie öffnest du auf der Startseite oder im Menü unter „Bearbeiten". Das Projekt bleibt dabei dasselbe.',
    },
    {
      titel: 'Fenster einrichten',
      text: 'Zieh an den Fugen zwischen den Bereichen. Umschalt+1 klappt die linke Spalte zu, Umschalt+2 die rechte, Umschalt+M beide — dann hat das Bild die ganze Breite.',
    },
    {
      titel: 'Speichern',
      text: 'Velmo speichert von selbst, alle paar Sekunden und beim Schließen. Strg+S speichert sofort, Strg+Umschalt+S unter einem anderen Namen.',
    },
    {
      titel: 'Das Projekt von gestern',
      text: 'Neben deinem Projekt liegt eine Sicherung: So war es, als du es geöffnet hast. Eine frühere mit „.vorige" im Namen bleibt mindestens einen Tag. Öffne sie mit Strg+O oder zieh sie ins Fenster. Daraus wird ein eigenes Projekt, und deins bleibt, wie es ist.',
    },
    {
      titel: 'Zu mehreren an einem Projekt',
      text: 'Hat jemand anders das Projekt gespeichert, während du es offen hast, fragt Velmo, ob du seine Fassung öffnen willst. Überschrieben wird nichts: Habt ihr beide etwas geändert, bekommt deine Fassung eine eigene Datei daneben. Ist das Netz weg, schneidest du weiter, und deine Änderungen warten auf deinem Rechner.',
    },
  ],
};

/**
 * One entry names the version it came with, 4.5.1. It carries the "neu" mark only as long as no
 * entry in the whole handbook names a higher one: once another says 4.6 or 4.10, neuesteFassung
 * returns that, and the mark here goes out although the field stays. Old version numbers can
 * therefore be left in place. The nine entries without the field are never marked. "Arbeitskopien"
 * makes the same promise about copies and originals as the export group, so both need the same
 * wording when that behaviour changes.
 */
export const MEDIEN: Anleitungsgruppe = {
  gruppe: 'Medien & Ordner',
  eintraege: [
    {
      titel: 'Dateien und ganze Ordner holen',
      text: 'Zieh Videos, Töne und Bilder in das Fenster oder drück Strg+I. Auch ganze Ordner gehen: Auf der Timeline wird gleich ein Film daraus, mit der Musik darunter. Deine Dateien bleiben, wo sie sind — das Projekt merkt sich nur den Weg dorthin. Eine Projektdatei, die du hineinziehst, öffnet ihr Projekt.',
    },
    {
      titel: 'Fotos vom Handy',
      text: 'Aus HEIC-Fotos macht Velmo beim Import JPEGs. Sie liegen bei deinen Videos, im Ordner Velmo unter Umgewandelt.',
    },
    {
      titel: 'Importierte Ordner bleiben Ordner',
      text: 'Was aus einem Ordner kommt, landet im Medien-Pool in einem Ordner mit demselben Namen.',
      neu: '4.5.1',
    },
    {
      titel: 'Ordner im Medien-Pool',
      text: 'Zieh Dateien auf einen Ordner, um sie einzusortieren. Ein Doppelklick benennt ihn um. Löschst du ihn, bleiben seine Dateien im Projekt.',
    },
    {
      titel: 'Nur Töne: der Reiter „Audio"',
      text: 'Hier stehen die Tondateien des Projekts und darunter dein Musikordner. Wähle ihn einmal aus, dann liegt deine Musik in jedem Projekt bereit.',
    },
    {
      titel: 'Medien entfernen',
      text: 'Ein Rechtsklick auf die Kachel und „Aus dem Projekt entfernen" nimmt die Datei samt ihren Clips heraus. Auf der Festplatte wird nichts gelöscht, und Strg+Z holt alles zurück.',
    },
    {
      titel: 'Eigene Übergänge',
      text: 'Videos mit durchsichtigem Hintergrund kannst du als Übergang benutzen: Rechtsklick auf die Datei, „Eigener Übergang". Sie steht dann auch im Reiter „Übergänge".',
    },
    {
      titel: 'Quellmonitor: nur einen Teil nehmen',
      text: 'Ein Klick auf eine Datei öffnet sie neben dem Monitor. Setz mit I den Anfang und mit O das Ende, dann kommt nur dieser Teil in die Timeline. Der Abspielkopf rückt hinter ihn, und der nächste schließt an.',
    },
    {
      titel: 'Hochkant und HDR',
      text: 'Aufnahmen vom Handy liegen von selbst richtig herum. HDR-Videos tragen eine Marke und werden in der Vorschau wie im Film in normale Farben umgerechnet. Wie Velmo eine Quelle liest, siehst und änderst du im Arbeitsbereich Farbe unter „Farbverwaltung".',
    },
    {
      titel: 'Arbeitskopien',
      text: 'Beim Import legt Velmo von jedem Video eine kleine Kopie an und spielt in der Vorschau nur diese ab. Exportiert wird immer das Original. Den Platz dafür begrenzt du unter „Einstellungen › Ablage".',
    },
  ],
};

/**
 * Two subjects share this group: the first five entries cover the library, the last four the
 * import from the net, running from what is needed over the steps to the limits and what happens
 * on a break. A search for "Netz" finds three of those four, because the entry on what the import
 * doesn't do never uses the word. The library entries say that files stay where they are, just as
 * the first entry of the media group does. The number of imports running at once is plain text and
 * has to follow the program.
 */
export const BIBLIOTHEK: Anleitungsgruppe = {
  gruppe: 'Medienbibliothek & Link-Import',
  eintraege: [
    {
      titel: 'Bibliothek: deine Ordner für alle Projekte',
      text: 'Im Reiter „Bibliothek" wählst du mit „+ Ordner" die Ordner aus, in denen deine Musik, Geräusche und Clips liegen. Danach stehen sie in jedem Projekt bereit.',
    },
    {
      titel: 'Wie die Bibliothek sortiert',
      text: 'Velmo ordnet jede Datei nach dem Namen ihres Ordners, ihrer Art und Länge ein, zum Beispiel als Musik, Soundeffekt oder Greenscreen. Ein Rechtsklick auf eine Datei sortiert sie anders ein; dabei bleibt es auch beim nächsten Durchsehen.',
    },
    {
      titel: 'Was die Bibliothek nicht errät',
      text: 'Sie hört und sieht sich deine Dateien nicht an. Ob ein Lied traurig ist oder wem es gehört, weiß sie nicht.',
    },
    {
      titel: 'Deine Dateien bleiben, wo sie sind',
      text: 'Die Bibliothek merkt sich nur, wo etwas liegt. Nimmst du einen Ordner mit dem Kreuz wieder heraus, wird auf der Festplatte nichts gelöscht.',
    },
    {
      titel: 'Aus der Bibliothek in das Projekt',
      text: 'Hör oder sieh dir eine Datei an und hol sie mit einem Klick in den Medien-Pool. Von dort ziehst du sie auf die Timeline.',
    },
    {
      titel: 'Videos aus dem Netz: was du brauchst',
      text: '„Aus dem Netz holen" im Reiter „Bibliothek" arbeitet mit dem kostenlosen Programm yt-dlp. Ist es noch nicht da, zeigst du Velmo die heruntergeladene Datei einmal mit „yt-dlp einrichten …".',
    },
    {
      titel: 'So holst du ein Video aus dem Netz',
      text: 'Füg die Adresse ein und klick auf „Prüfen": Du siehst, was dahinter liegt, bevor etwas geladen wird. Dann wählst du Video oder nur den Ton. Zwei Importe laufen gleichzeitig, während du weiterarbeitest.',
    },
    {
      titel: 'Was der Link-Import nicht tut',
      text: 'Er lädt nur, was ohne Anmeldung abrufbar ist, und umgeht keinen Kopierschutz. Ob du etwas verwenden darfst, musst du selbst wissen.',
    },
    {
      titel: 'Keine halben Dateien',
      text: 'Was aus dem Netz kommt, erscheint erst, wenn es ganz da und geprüft ist. Brichst du ab oder fällt das Netz aus, bleibt nichts Halbes liegen, und vorhandene Dateien werden nie überschrieben.',
    },
  ],
};
