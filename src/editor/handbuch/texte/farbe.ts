/*
 * Holds the handbook texts on colour correction as one group, which texte.ts places between sound
 * and titles. The page prints title and text as plain strings, so markup written into them would
 * show up literally. Each entry can appear alone after a search, without its neighbours, and
 * therefore has to make sense by itself.
 */
import type { Anleitungsgruppe } from '../anleitungen.ts';

/**
 * The order goes from one-click help to the finer tools. "Korrekturschritte" explains the step
 * before the entries on the qualifier, windows and blurring speak of one, and "Fenster" comes
 * before "Tracker", which moves such a window; an entry put in between should keep that order. The
 * title "Tracker" also answers the first example in the placeholder of the search field: its text
 * doesn't contain the word, so a new title would have to keep it or the text take it over.
 */
export const FARBE: Anleitungsgruppe = {
  gruppe: 'Farbe (Color Orbel)',
  eintraege: [
    {
      titel: 'Mit einem Klick natürlicher',
      text: '„Natürlich verbessern" im Arbeitsbereich Farbe misst das Bild und setzt Tonwerte und Weißabgleich. Abendlicht und Nacht bleiben, was sie sind.',
    },
    {
      titel: 'Aufnahmen angleichen',
      text: 'Bringt einen Clip behutsam an die Farben eines anderen heran, damit beide in dieselbe Szene passen. Liegen die Aufnahmen weit auseinander, nimm „Color Match".',
    },
    {
      titel: 'Korrekturschritte',
      text: 'Eine Korrektur besteht aus Schritten, die nacheinander wirken. Jeden kannst du für sich ausschalten und ändern, alle nach dem ersten auch löschen.',
    },
    {
      titel: 'Farbräder und Kurven',
      text: 'In der Profi-Ansicht färbst du Tiefen, Mitten und Lichter mit Farbrädern und zeichnest Kurven für Helligkeit und einzelne Farben. Ein Doppelklick setzt ein Rad zurück.',
    },
    {
      titel: 'Einzelne Helligkeiten und Farben',
      text: 'Die HDR-Zonen ändern nur einen Helligkeitsbereich, zum Beispiel den Himmel. ColorSlice ändert nur eine Farbe und lässt graue Flächen in Ruhe.',
    },
    {
      titel: 'Nur eine Farbe: der Qualifier',
      text: 'Der HSL-Qualifier wählt eine Farbe im Bild aus; der Schritt wirkt dann nur dort.',
    },
    {
      titel: 'Fenster',
      text: 'Ein Fenster begrenzt einen Korrekturschritt auf einen Kreis oder ein Rechteck im Bild. Umgekehrt wirkt der Schritt überall außer dort.',
    },
    {
      titel: 'Tracker',
      text: '„Motiv verfolgen" lässt ein Fenster einem Gesicht oder Gegenstand folgen. Wo es nicht sicher zu finden war, deckt das Fenster mehr ab, und der Abschnitt nennt die Stellen: Sieh dort nach. Läuft das Fenster davon, zieh es an der Stelle zurecht und verfolge das Motiv von dort aus weiter.',
    },
    {
      titel: 'Weichzeichnen und Schärfen',
      text: 'Beides gibt es je Schritt, zusammen mit einem Fenster also auch nur für einen Teil des Bildes.',
    },
    {
      titel: 'Farben mit Keyframes',
      text: 'Auch eine Korrektur kann sich über den Clip verändern: Setz einen Farb-Keyframe, geh weiter und ändere die Werte.',
    },
    {
      titel: 'Looks und eigene Filter',
      text: 'Im Reiter „Looks" wählst du einen fertigen Look. Deine eigene Korrektur kannst du als Filter speichern; er steht dann in jedem Projekt bereit, und andere Programme bekommen ihn als .cube-Datei.',
    },
    {
      titel: 'Vorher und nachher',
      text: '„Original" zeigt das Bild ohne Korrektur, „Wischer" beide nebeneinander. Mit den Varianten A und B vergleichst du zwei Fassungen.',
    },
    {
      titel: 'Messgeräte',
      text: 'Vier Anzeigen messen das Bild im Monitor, während du Farben änderst. So siehst du, ob helle Stellen ausgefressen sind oder ein Farbstich bleibt.',
    },
  ],
};
