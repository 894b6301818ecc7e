import type { Anleitungsgruppe } from './anleitungen.ts';

/** Everything that the program can do, in the order of the page. A function that comes brings its explanation along. */
export const ANLEITUNGEN: readonly Anleitungsgruppe[] = [
  {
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
        text: 'Oben wechselst du zwischen Schnitt, Farbe und Audio. Das Projekt bleibt dasselbe, nur die Werkzeuge daneben ändern sich.',
      },
      {
        titel: 'Fenster einrichten',
        text: 'Zieh an den Fugen zwischen den Bereichen. Umschalt+1 klappt die linke Spalte zu, Umschalt+2 die rechte, Umschalt+M beide — dann hat das Bild die ganze Breite.',
      },
      {
        titel: 'Speichern',
        text: 'Velmo speichert von selbst, alle paar Sekunden und beim Schließen. Strg+S speichert sofort, Strg+Umschalt+S unter einem anderen Namen. Neben dem Projekt liegt immer die vorige Fassung als Sicherung. Hat inzwischen ein anderer Rechner die Datei geändert, bleibt sie, wie sie ist, und deine Fassung bekommt eine eigene daneben.',
      },
    ],
  },
  {
    gruppe: 'Medien & Ordner',
    eintraege: [
      {
        titel: 'Dateien und ganze Ordner holen',
        text: 'Zieh Videos, Töne und Bilder in das Fenster oder drück Strg+I. Auch ganze Ordner gehen. Deine Dateien bleiben, wo sie sind — das Projekt merkt sich nur den Weg dorthin. Eine Projektdatei, die du hineinziehst, öffnet ihr Projekt.',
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
        titel: 'Bibliothek: deine Ordner für alle Projekte',
        text: 'Velmo sieht deine Ordner durch und sortiert sie nach Musik, Geräuschen, Videos und mehr. Ein Rechtsklick sortiert eine Datei um, das Kreuz nimmt einen Ordner wieder heraus.',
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
        titel: 'Arbeitskopien',
        text: 'Beim Import legt Velmo von jedem Video eine kleine Kopie an und spielt in der Vorschau nur diese ab. Exportiert wird immer das Original. Den Platz dafür begrenzt du unter „Einstellungen › Ablage".',
      },
    ],
  },
  {
    gruppe: 'Schneiden',
    eintraege: [
      {
        titel: 'Clips auf die Timeline legen',
        text: 'Zieh eine Datei aus dem Medien-Pool auf eine Spur. Beim Ziehen siehst du, wo der Clip landet; er rastet an anderen Clips und am Abspielkopf ein. N schaltet das Einrasten ab.',
      },
      {
        titel: 'Teilen',
        text: 'Strg+B teilt am Abspielkopf, Strg+Umschalt+B auf allen Spuren. Mit B nimmst du die Rasierklinge und schneidest dort, wo du klickst; A bringt die Auswahl zurück.',
      },
      {
        titel: 'Kürzen und verlängern',
        text: 'Zieh am Anfang oder Ende eines Clips; der Monitor zeigt dabei sein Bild an dieser Kante. Q schneidet alles links vom Abspielkopf weg, W alles rechts davon.',
      },
      {
        titel: 'Löschen und Lücken schließen',
        text: 'Entf löscht die Auswahl. Mit Umschalt+Entf rückt nach, was auf denselben Spuren dahinter liegt; Titel, Sticker und Untertitel gehen mit dem Film mit. Soll das immer so sein, auch wenn ein Clip langsamer oder schneller läuft, schalte in der Leiste über der Timeline „Nachrücken" ein.',
      },
      {
        titel: 'Auto-Schnitt',
        text: 'Strg+Umschalt+A sucht in einem Clip die Sprechpausen und auf Wunsch auch „äh“ und „ähm“. Du siehst vorher, was wegfällt; ein „Rückgängig" holt alles zurück. Szenenwechsel trennt er auch.',
      },
      {
        titel: 'Das Kontextmenü',
        text: 'Ein Rechtsklick auf einen Clip zeigt, was mit ihm geht: teilen, duplizieren, Ton abtrennen, Tempo, ausschalten. Bilder lassen sich dort bis zum Ende des Videos verlängern.',
      },
      {
        titel: 'Spuren',
        text: 'Leg Clips übereinander: Was oben liegt, verdeckt, was darunter ist. Ein Rechtsklick auf den Spurkopf fügt Spuren hinzu, schaltet sie stumm, blendet sie aus, sperrt oder entfernt sie.',
      },
      {
        titel: 'Übergänge',
        text: 'Zieh im Reiter „Übergänge" eine Kachel auf den Schnitt zwischen zwei Clips. Ein Klick auf die Marke, die dort entsteht, zeigt rechts Art und Länge; Entf nimmt ihn wieder weg.',
      },
      {
        titel: 'Marker',
        text: 'M setzt einen Marker am Abspielkopf — für Stellen, die du wiederfinden willst.',
      },
      {
        titel: 'Zoomen',
        text: 'Strg und das Mausrad zoomen dort, wo der Zeiger steht. Umschalt+Z passt den ganzen Film ein, Alt+Z nur die Auswahl.',
      },
      {
        titel: 'Mehrere Zeitachsen',
        text: 'Ein Projekt kann mehrere Zeitachsen haben. Über der Timeline blätterst du zwischen ihnen.',
      },
      {
        titel: 'KI-Befehl',
        text: 'Schreib in einem Satz, was passieren soll, etwa „Entferne alle Pausen und mach es 9:16". Velmo zeigt, was es verstanden hat, und arbeitet es Schritt für Schritt ab. Gemeint sind die ausgewählten Clips, sonst alle.',
      },
    ],
  },
  {
    gruppe: 'Animation & VFX (Kurven, Masken, Matten)',
    eintraege: [
      {
        titel: 'Keyframes und Kurven',
        text: 'Ein Keyframe hält einen Wert zu einer Zeit fest; dazwischen bewegt er sich. Umschalt+K setzt Keyframes am Abspielkopf. Im Kurven-Editor über der Timeline formst du, wie schnell es an- und ausläuft.',
      },
      {
        titel: 'Effektkette',
        text: 'Im Inspektor fügst du unter „Effektkette" mit „+" Effekte hinzu, etwa Glühen, Glitch oder Verpixeln. Sie wirken in der Reihenfolge der Liste. Dafür braucht dein Rechner eine Grafikkarte.',
      },
      {
        titel: 'Bewegte Vorlagen',
        text: 'Im Reiter „Vorlagen" findest du Bauchbinden und andere kleine Animationen. Schreib deine Texte hinein und setz sie am Abspielkopf ein. Danach sind es normale Clips, die du einzeln ändern kannst.',
      },
      {
        titel: 'Drehpunkt',
        text: 'Ein Clip dreht und wächst um seinen Drehpunkt. In der Profi-Ansicht verschiebst du ihn im Monitor, genauer geht es unter „Mehr zur Lage".',
      },
      {
        titel: 'Masken',
        text: 'Eine Maske zeigt nur einen Teil des Clips. Leg sie im Inspektor unter „Masken" an und zieh ihre Punkte im Monitor zurecht.',
      },
      {
        titel: 'Spurmatten',
        text: 'Mit einer Spurmatte ist ein Clip nur dort zu sehen, wo auf der Spur darüber etwas liegt — zum Beispiel ein Video in der Form eines Titels.',
      },
    ],
  },
  {
    gruppe: 'Updates & Technik',
    eintraege: [
      {
        titel: 'Updates aus dem Netz',
        text: 'Klick auf der Startseite auf „Updates" oder auf die Glocke oben. Velmo sieht nach, ob es eine neuere Fassung gibt, lädt sie und spielt sie ein. Deine Projekte und Einstellungen bleiben.',
      },
      {
        titel: 'Wo die Update-Datei liegt',
        text: 'Geladene Updates liegen in deinem Downloads-Ordner unter „Velmo-Updates". Sie bleiben dort auch nach dem Einspielen; läuft die neue Fassung, kannst du sie löschen.',
      },
      {
        titel: 'Prüfsumme',
        text: 'Velmo vergleicht jede geladene Datei mit der Größe und der Prüfsumme, die ihre Quelle nennt. Stimmt etwas nicht, wird die Datei verworfen, und deine Fassung bleibt, wie sie ist.',
      },
      {
        titel: 'Update aus einer Datei',
        text: 'Strg+U sucht in deinen Downloads nach einer neueren Fassung. Liegt sie woanders, wähl den Ordner oder die Datei selbst aus. Bevor etwas ausgetauscht wird, speichert Velmo dein Projekt.',
      },
      {
        titel: 'Systemprüfung',
        text: '„Prüfen" unten im Fenster „Updates aus dem Netz" zeigt, ob FFmpeg startet und der Zwischenspeicher beschreibbar ist. Genauer misst der Selbsttest unter „Einstellungen › Leistung"; sein Ergebnis kannst du als Textdatei sichern und einem Bericht beilegen.',
      },
      {
        titel: 'Updates aus einem GitHub-Release',
        text: 'Findet Velmo auf seiner eigenen Seite nichts, sieht es im GitHub-Repository nach, das du im Fenster „Updates aus dem Netz" eingetragen hast.',
      },
      {
        titel: 'KI-Modelle',
        text: 'Spracherkennung und Freistellen rechnen auf deinem Rechner, jedes mit einem eigenen Modell. Was fehlt, holt Velmo beim ersten Gebrauch aus dem Netz. Unter „Einstellungen › Leistung" siehst du, welche da sind, und wählst ihren Ordner, zum Beispiel auf einem größeren Laufwerk.',
      },
      {
        titel: 'Grafikkarte oder Prozessor',
        text: 'Unter „Einstellungen › Leistung" legst du fest, worauf die Farben der Vorschau und worauf die KI-Modelle rechnen. „Automatisch" nimmt, was auf deinem Rechner schneller ist. Macht deine Grafikkarte Ärger, stell auf „Immer Prozessor"; das gilt sofort.',
      },
      {
        titel: 'Wenn die Grafikkarte mittendrin ausfällt',
        text: 'Antwortet sie während einer Berechnung nicht mehr, macht Velmo auf dem Prozessor weiter. Das dauert länger, aber nichts geht verloren.',
      },
      {
        titel: 'Wo die KI-Modelle liegen',
        text: 'Den Ordner siehst und änderst du unter „Einstellungen › Leistung". Fehlt dort ein Modell, holt Velmo es beim ersten Gebrauch einmalig aus dem Netz; danach geht es ohne Internet.',
      },
    ],
  },
  {
    gruppe: 'Clip bearbeiten (Inspector)',
    eintraege: [
      {
        titel: 'Größe und Lage',
        text: 'Klick einen Clip an und fass ihn im Monitor an: verschieben, an den Ecken vergrößern, drehen. Hilfslinien fangen ihn in der Mitte und an den Rändern. Esc nimmt den Zug zurück.',
      },
      {
        titel: 'Werte mit Keyframes',
        text: 'Die Raute neben einem Regler setzt einen Keyframe. Danach schreibt jede Änderung an einer anderen Stelle einen weiteren.',
      },
      {
        titel: 'Regler',
        text: 'Zieh am Regler, dreh das Mausrad darüber oder tipp den Wert ein. Mit Umschalt geht es in größeren Schritten.',
      },
      {
        titel: 'Stabilisieren',
        text: 'Beruhigt verwackelte Aufnahmen. Es entsteht eine neue Datei, das Original bleibt unverändert; „Original nutzen" holt es zurück.',
      },
      {
        titel: 'Schnelle Effekte und Mischmodi',
        text: 'Schnelle Effekte ziehst du aus dem Reiter „Effekte" auf den Clip. Der Mischmodus in der Effektkette bestimmt, wie sich der Clip mit dem Bild darunter verbindet.',
      },
      {
        titel: 'Filter',
        text: 'Ein Filter gibt dem Bild eine fertige Stimmung. Zieh eine Kachel aus dem Reiter „Filter" auf einen Clip oder klick auf ihr „+", wenn er ausgewählt ist.',
      },
      {
        titel: 'Mehrere Clips auf einmal anpassen',
        text: 'Wähl die Clips aus und öffne links den Reiter „Anpassung". Helligkeit, Kontrast und Farben gelten dann für alle zusammen.',
      },
      {
        titel: 'Animation',
        text: 'Im Reiter „Animation" links siehst du jede Bewegung in einer Probe. Ein Klick gibt sie dem gewählten Clip, zum Einblenden, Ausblenden oder für die ganze Dauer.',
      },
      {
        titel: 'Hintergrund entfernen',
        text: 'Im Inspektor unter „Hintergrund" wählst du, was stehen bleibt: eine Person, ein Gegenstand oder alles vor einem einfarbigen Grund. „Freistellen" probiert es am Bild unter dem Abspielkopf und schaltet es ein, wenn es taugt.',
      },
      {
        titel: 'Greenscreen',
        text: 'Im Inspektor unter „Hintergrund" nimmst du eine einfarbige Fläche hinter einer Person weg. Die Farbe wählst du mit der Pipette im Monitor.',
      },
    ],
  },
  {
    gruppe: 'Tempo',
    eintraege: [
      {
        titel: 'Geschwindigkeit',
        text: 'Im Reiter „Tempo" wird ein Clip schneller oder langsamer. Du kannst auch sagen, wie lange er dauern soll.',
      },
      {
        titel: 'Tempokurven',
        text: 'Mit einer Kurve wechselt das Tempo innerhalb des Clips — erst schnell, dann Zeitlupe. Keyframes bleiben dabei an ihrem Bild.',
      },
    ],
  },
  {
    gruppe: 'Ton',
    eintraege: [
      {
        titel: 'Lautstärke und Blenden',
        text: 'Im Reiter „Audio" stellst du Lautstärke, Einblenden und Ausblenden ein. Strg+Komma macht die Auswahl leiser, Strg+Punkt lauter.',
      },
      {
        titel: 'Equalizer',
        text: 'Hebt oder senkt Tiefen, Mitten und Höhen. Du hörst es sofort, und im Export klingt es genauso.',
      },
      {
        titel: 'Kompressor',
        text: 'Macht leise Stellen lauter und laute leiser, damit eine Stimme gleichmäßig klingt.',
      },
      {
        titel: 'Ton abtrennen',
        text: 'Ein Rechtsklick auf den Clip und „Audio abtrennen" legt den Ton auf eine eigene Spur. Das Video darüber wird stumm.',
      },
      {
        titel: 'Musik leiser, wenn gesprochen wird',
        text: 'Schalte das beim Musikclip ein. Sobald auf einer anderen Spur Ton läuft, geht er weich herunter und danach wieder hoch (Ducking).',
      },
      {
        titel: 'Schimpfwörter stummschalten',
        text: 'Wähle die Clips aus und klick im Reiter „Audio" auf „Stellen suchen". Eigene Wörter kommen mit Komma dazu, „blöd*" findet auch „blöde". Stumm wird über Keyframes auf der Lautstärke, die du verschieben und löschen kannst.',
      },
      {
        titel: 'Im Takt schneiden',
        text: '„Beat-Erkennung" im Reiter „Audio" des Inspektors findet den Takt der Musik. Danach rasten Schnitte und Clips darauf ein, und du kannst auf jeden Schlag einen Marker setzen.',
      },
      {
        titel: 'Rauschen entfernen',
        text: 'Nimmt gleichmäßiges Rauschen aus dem Ton. Das wirkt beim Export; in der Vorschau hörst du den Originalton.',
      },
    ],
  },
  {
    gruppe: 'Farbe (Color Orbel)',
    eintraege: [
      {
        titel: 'Mit einem Klick natürlicher',
        text: '„Natürlich verbessern" im Arbeitsbereich Farbe misst das Bild und setzt Tonwerte und Weißabgleich. Abendlicht und Nacht bleiben, was sie sind.',
      },
      {
        titel: 'Aufnahmen angleichen',
        text: 'Bringt einen Clip an die Farben eines anderen heran, damit beide in dieselbe Szene passen.',
      },
      {
        titel: 'Korrekturschritte',
        text: 'Eine Korrektur besteht aus Schritten, die nacheinander wirken. Jeden kannst du für sich ausschalten, ändern oder entfernen.',
      },
      {
        titel: 'Räder, Kurven und Zonen',
        text: 'In der Profi-Ansicht änderst du Tiefen, Mitten und Lichter mit Farbrädern, zeichnest Kurven und greifst einzelne Helligkeiten (HDR-Zonen) oder Farben (ColorSlice) heraus.',
      },
      {
        titel: 'Nur eine Farbe: der Qualifier',
        text: 'Der HSL-Qualifier wählt eine Farbe im Bild aus; der Schritt wirkt dann nur dort.',
      },
      {
        titel: 'Fenster und Tracker',
        text: 'Ein Fenster begrenzt einen Schritt auf einen Teil des Bildes. Der Tracker lässt es einem Gesicht oder Gegenstand folgen.',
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
        titel: 'Looks, LUTs und eigene Filter',
        text: 'Unter „LUTs & Looks" wählst du einen fertigen Look oder lädst eine .cube-Datei. Deine eigene Korrektur kannst du als Filter speichern; er steht dann in jedem Projekt bereit.',
      },
      {
        titel: 'Vorher und nachher',
        text: '„Original" zeigt das Bild ohne Korrektur, „Wischer" beide nebeneinander. Mit den Varianten A und B vergleichst du zwei Fassungen.',
      },
      {
        titel: 'Messgeräte',
        text: 'Vier Anzeigen messen das Bild im Monitor, während du Farben änderst. So siehst du, ob Lichter ausreißen oder ein Farbstich bleibt.',
      },
    ],
  },
  {
    gruppe: 'Titel & Untertitel',
    eintraege: [
      {
        titel: 'Textvorlagen',
        text: 'Klick im Reiter „Text" auf eine Vorlage, dann steht der Titel am Abspielkopf. Ist schon ein Titel ausgewählt, tauscht der Klick nur die Gestaltung; dein Text bleibt.',
      },
      {
        titel: 'Titel ändern',
        text: 'Ein Doppelklick auf einen Titel, im Monitor oder auf der Timeline, wählt seinen Text im Inspektor aus: Schreib einfach darüber. Schrift, Farbe, Kontur, Schatten und Balken stellst du darunter ein.',
      },
      {
        titel: 'Eigene Textvorlagen',
        text: '„Als Vorlage sichern" merkt sich die Gestaltung eines Titels für alle Projekte. Der Text selbst wird nicht mitgespeichert.',
      },
      {
        titel: 'Sticker',
        text: 'Emojis, Formen, Linien und Pfeile stehen im Reiter „Sticker". Ein Klick setzt sie am Abspielkopf ein; im Monitor ziehst du sie an ihren Platz.',
      },
      {
        titel: 'Eigene Schriften',
        text: 'Wähle bei der Schrift einen Ordner mit deinen Schriftdateien. Sie stehen dann in jedem Projekt bereit und sind auch im Export zu sehen.',
      },
      {
        titel: 'Untertitel aus dem Gesprochenen',
        text: 'Klick im Reiter „Untertitel" auf „Automatisch aus dem Gesprochenen". Velmo schreibt mit, du verbesserst die Zeilen, wählst den Stil und setzt sie ein; vorhandene Untertitel werden ersetzt. Namen, die es nicht kennt, trägst du unter „Einstellungen › Wörterbuch" ein.',
      },
      {
        titel: 'Untertitel aus einer Datei',
        text: 'Zieh eine SRT- oder VTT-Datei in das Fenster, oder lad sie im Reiter „Untertitel". Jede Zeile wird ein Clip, den du wie jeden anderen verschieben und kürzen kannst. Gestalte einen davon im Inspektor und klick dort auf „Aussehen für alle Untertitel".',
      },
      {
        titel: 'Untertitel selbst tippen',
        text: 'Schreib eine Zeile je Untertitel und klick auf „Untertitel erzeugen".',
      },
      {
        titel: 'Sichere Fläche',
        text: 'Bei Hochformat zeigt der Monitor auf Wunsch, wo TikTok und Reels ihre Knöpfe über das Bild legen. Halte Titel davon frei.',
      },
    ],
  },
  {
    gruppe: 'Export',
    eintraege: [
      {
        titel: 'Aus Quer wird Hochkant',
        text: '„Format" unter dem Monitor macht aus einem fertigen Schnitt ein anderes Format. Auf Wunsch sucht Velmo in jedem Clip das Motiv und legt den Ausschnitt darauf. Der bisherige Schnitt kann als eigene Zeitachse stehen bleiben.',
      },
      {
        titel: 'Exportieren',
        text: 'Strg+E, Vorlage wählen, Namen und Ordner prüfen, los. Der Film sieht genauso aus wie im Monitor.',
      },
      {
        titel: 'Mehrere Exporte nacheinander',
        text: 'Leg Exporte in die Warteschlange. Sie laufen einer nach dem anderen, während du weiterarbeitest.',
      },
      {
        titel: 'Erweiterte Einstellungen',
        text: 'Unter „Erweitert" wählst du Format, Auflösung, Bildrate, Qualität und ob der Prozessor oder die Grafikkarte rechnet.',
      },
      {
        titel: 'Warnung vor zu kleiner Auflösung',
        text: 'Liegt schärferes Material auf der Timeline, als der Export zeigen würde, sagt Velmo das vorher. Ein Klick stellt die passende Auflösung ein.',
      },
      {
        titel: 'Nur der Ton',
        text: 'Die Vorlage „Nur Audio" schreibt den Ton ohne Bild.',
      },
      {
        titel: 'XML für andere Schnittprogramme',
        text: 'Unter „Für andere Programme" gibst du den Schnitt als XML weiter. Titel und Aufkleber kennen andere Programme nicht; sie fehlen darin.',
      },
      {
        titel: 'Einen Clip in After Effects bearbeiten',
        text: 'Im Inspektor unter „Video › After Effects". Velmo legt den Clip mit einem Skript in einen Ordner, das in After Effects die passende Komposition baut. Was du dort in denselben Ordner renderst, holst du im selben Fenster zurück an seine Stelle.',
      },
      {
        titel: 'Tonspuren einzeln',
        text: 'Schreibt jede Tonspur als eigene WAV-Datei. Alle sind gleich lang, damit sie im Tonprogramm zusammenpassen.',
      },
    ],
  },
  {
    gruppe: 'Projekte & Sync',
    eintraege: [
      {
        titel: 'Projekt sammeln',
        text: '„Projekt sammeln" im Menü „Datei" kopiert das Projekt mit allen Medien in einen Ordner — für einen anderen Rechner oder zum Aufheben.',
      },
      {
        titel: 'Verschobene Medien',
        text: 'Liegt eine Datei nicht mehr an ihrem Platz, sucht Velmo sie beim Öffnen neben dem Projekt. Was fehlt, ist im Medien-Pool markiert: Klick dort auf „Suchen…" und zeig Velmo die Datei. Andere aus demselben Ordner findet es dann mit.',
      },
      {
        titel: 'Projektübersicht',
        text: 'Auf der Startseite stehen deine letzten Projekte. Ein Rechtsklick benennt sie um, verdoppelt sie oder legt sie in den Papierkorb; deine Videos bleiben dabei unangetastet.',
      },
    ],
  },
  {
    gruppe: 'Hilfe',
    eintraege: [
      {
        titel: 'Bericht senden',
        text: 'Etwas geht nicht oder fehlt dir? Unter „Bericht" beschreibst du es. Velmo legt einen Ordner mit allem an, was zur Suche hilft; verschickt wird nichts von selbst.',
      },
      {
        titel: 'Was ist neu?',
        text: 'Setz hier oben den Haken bei „nur Neues", dann siehst du, was mit der letzten Fassung dazugekommen ist.',
      },
      {
        titel: 'Neue Fassungen',
        text: 'Steht eine neue Fassung bereit, sagt es dir die Startseite, und die Glocke oben bekommt einen Punkt. Mit „Später" hast du Ruhe, bis die nächste kommt.',
      },
    ],
  },
];
