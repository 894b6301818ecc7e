import type { Werkzeuggruppe } from './werkzeuge.ts';

/** Every automatic tool, in the order of its page. */
export const WERKZEUGE: readonly Werkzeuggruppe[] = [
  {
    titel: 'Rohschnitt',
    farbe: '#c8c8ce',
    werkzeuge: [
      {
        id: 'pausen',
        name: 'Pausen entfernen',
        stand: 'besser',
        kann: 'Findet Stellen, an denen niemand spricht, schneidet sie heraus und rückt den Rest zusammen. Gemessen wird am Grundrauschen deiner Aufnahme, nicht an einer festen Lautstärke.',
        weissNicht:
          'ob eine Pause Absicht war. Deshalb siehst du vorher, was wegfällt, und ein „Rückgängig" holt alles zurück.',
        wo: 'Schnitt → Auto-Schnitt · Regie → Video erstellen',
      },
      {
        id: 'fuellwoerter',
        name: 'Füllwörter',
        stand: 'besser',
        kann: 'Hört „äh", „ähm" und „öhm" zwischen den Wörtern und schneidet sie weg. Dafür nutzt es die Spracherkennung.',
        weissNicht: 'ob ein „also" oder „genau" zum Satz gehört. Solche Wörter bleiben deshalb stehen.',
        wo: 'Schnitt → Auto-Schnitt · Regie → Video erstellen',
      },
      {
        id: 'takes',
        name: 'Doppelte Takes',
        stand: 'vorhanden',
        kann: 'Erkennt, wenn du denselben Satz mehrmals aufgenommen hast, und nimmt den saubersten Versuch. Verglichen werden Versprecher, Ton und Bildschärfe.',
        weissNicht: 'welcher Take besser wirkt. Sind zwei gleich gut, steht das dabei, und du entscheidest.',
        wo: 'Regie → Material prüfen · Regie → Video erstellen',
      },
      {
        id: 'stille',
        name: 'Stille am Rand',
        stand: 'vorhanden',
        kann: 'Nimmt die Stille vor dem ersten und nach dem letzten Wort einer Aufnahme weg. Ein wenig Luft bleibt stehen.',
        weissNicht: 'ob davor oder danach etwas zu sehen war, das du brauchst. Es hört nur auf den Ton.',
        wo: 'Regie → Video erstellen',
      },
      {
        id: 'schimpf',
        name: 'Schimpfwortfilter',
        stand: 'neu',
        kann: 'Sucht Schimpfwörter und deine eigenen Wörter im Gesprochenen und schaltet genau diese Stellen stumm. Das Bild bleibt.',
        weissNicht:
          'ob ein Wort beleidigend gemeint war. Du siehst jede Stelle, bevor sie stumm wird. Was die Spracherkennung nicht versteht, findet es nicht.',
        wo: 'Schnitt → Audio → Schimpfwortfilter',
      },
    ],
  },
  {
    titel: 'Material verstehen',
    farbe: '#5a5a63',
    werkzeuge: [
      {
        id: 'transkript',
        name: 'Transkript',
        stand: 'besser',
        kann: 'Schreibt auf deinem Rechner mit, was gesprochen wird, mit der Zeit jedes Wortes. Daraus entstehen Untertitel, und Schnitte fallen zwischen die Wörter.',
        weissNicht:
          'wie Namen geschrieben werden, und bei Musik oder Durcheinander verhört es sich. Verbessere die Zeilen, bevor du sie einsetzt.',
        wo: 'Untertitel · Regie → Video erstellen',
      },
      {
        id: 'wortschatz',
        name: 'Wörterbuch für Eigennamen',
        stand: 'neu',
        kann: 'Bringt falsch gehörte Produkt- und Eigennamen in die Schreibweise, die du einmal einträgst. Erkannt werden sie am Klang.',
        weissNicht:
          'welche Namen bei dir vorkommen. Was nicht im Wörterbuch steht, bleibt, wie es gehört wurde.',
        wo: 'Einstellungen → Wörterbuch',
      },
      {
        id: 'szenen',
        name: 'Szenen finden',
        stand: 'vorhanden',
        kann: 'Findet die Stellen, an denen sich das Bild auf einmal stark ändert, und trennt den Clip dort.',
        weissNicht:
          'wo eine Geschichte weitergeht. Ein Blitz oder ein schneller Schwenk kann wie ein Szenenwechsel aussehen; dann hilft eine höhere Schwelle.',
        wo: 'Schnitt → Auto-Schnitt → Szenenwechsel trennen',
      },
      {
        id: 'highlights',
        name: 'Gute Stellen',
        stand: 'besser',
        kann: 'Schlägt aus einem langen Video Stellen vor, die für sich allein verständlich sind. Gemessen werden Lautstärke und Stimme, auf Wunsch auch Sätze und Bild.',
        weissNicht:
          'was gut ankommt. Eine Vorhersage, ob ein Video viele Aufrufe bekommt, gibt es hier nicht.',
        wo: 'Shorts-Studio → Vorschläge · Regie → Aus langem Material',
      },
      {
        id: 'beats',
        name: 'Beat-Erkennung',
        stand: 'vorhanden',
        kann: 'Findet den Takt eines Liedes. Schnitte und Clips rasten dann auf den Beats ein, und als Marker siehst du sie auch über der Timeline.',
        weissNicht: 'wo Strophe und Refrain beginnen. Bei Musik ohne klaren Rhythmus findet es keinen Takt.',
        wo: 'Inspektor → Audio → Beat-Erkennung',
      },
      {
        id: 'bildguete',
        name: 'Schärfe und Belichtung',
        stand: 'vorhanden',
        kann: 'Misst, ob Aufnahmen unscharf, zu dunkel oder zu hell sind, und sagt es bei jedem Take dazu.',
        weissNicht:
          'ob das so gewollt war. Ein Abend darf dunkel sein und ein Hintergrund unscharf; nur deshalb wird nichts verworfen.',
        wo: 'Regie → Material prüfen',
      },
      {
        id: 'bildinhalt',
        name: 'Was ist im Bild',
        stand: 'vorhanden',
        kann: 'Sieht sich deine B-Rolls an und ordnet sie den Sätzen zu, in denen von ihnen die Rede ist.',
        weissNicht:
          'wie dein Produkt heißt oder aussieht. Es erkennt Dinge und Tätigkeiten, keine Marken und keine Personen.',
        wo: 'Regie → Material prüfen',
      },
      {
        id: 'lautheit',
        name: 'Lautheit nach EBU R128',
        stand: 'vorhanden',
        kann: 'Misst wie beim Rundfunk, wie laut deine Aufnahmen für das Ohr sind, und nennt die Lautstärke, bei der alle gleich laut wären.',
        weissNicht:
          'ob eine Aufnahme leise sein soll. Es ändert deshalb nichts von selbst; die Lautstärke stellst du am Clip ein.',
        wo: 'Regie → Material prüfen',
      },
    ],
  },
  {
    titel: 'Gestalten',
    farbe: '#e0913a',
    werkzeuge: [
      {
        id: 'untertitel',
        name: 'Untertitel',
        stand: 'besser',
        kann: 'Macht aus dem Gesprochenen fertige Untertitel in deinem Stil. Jede Zeile ist ein Clip, den du ändern, verschieben und kürzen kannst.',
        weissNicht: 'wer gerade spricht, und es übersetzt nicht. Ironie und Satzzeichen errät es nur.',
        wo: 'Untertitel',
      },
      {
        id: 'zooms',
        name: 'Zooms setzen',
        stand: 'neu',
        kann: 'Setzt beim Sprecher kleine Zooms auf betonte Stellen. Es sind gewöhnliche Keyframes, die du danach ändern oder löschen kannst.',
        weissNicht:
          'was im Bild wichtig ist. Es geht nach dem Gesagten und zoomt auf die Mitte, nicht auf einen Gegenstand.',
        wo: 'Regie → Video erstellen',
      },
      {
        id: 'autoframing',
        name: 'Bild nachführen',
        stand: 'besser',
        kann: 'Hält im Hochformat den Ausschnitt auf dem Motiv, das sich bewegt oder im Vordergrund steht, und lässt ihn sanft mitwandern.',
        weissNicht:
          'wer wichtig ist. Gesichter und Stimmen erkennt es nicht; wer still sitzt, wird leicht übersehen. Schieb den Ausschnitt dann von Hand.',
        wo: 'Shorts-Studio → Fenster automatisch setzen · Monitor → Format',
      },
      {
        id: 'freistellen',
        name: 'Freistellen',
        stand: 'vorhanden',
        kann: 'Entfernt den Hintergrund hinter einer Person oder einem Gegenstand, auch ohne Greenscreen.',
        weissNicht:
          'ob Haare, Glas und schnelle Hände sauber geworden sind. Sieh dir die Kante in den Prüfansichten an, bevor du exportierst.',
        wo: 'Inspektor → Video → Hintergrund',
      },
      {
        id: 'farbvorschlag',
        name: 'Farbvorschlag',
        stand: 'vorhanden',
        kann: 'Setzt Helligkeit und Kontrast, gleicht einen Farbstich aus, passt Aufnahmen aneinander an und schlägt Looks vor. Gemessen wird an mehreren Stellen des Clips.',
        weissNicht:
          'welche Stimmung du willst. Abendlicht lässt es vorsichtshalber warm; die Farbe deines Produkts kannst du schützen.',
        wo: 'Farbe → Werkzeuge',
      },
      {
        id: 'stabilisieren',
        name: 'Stabilisieren',
        stand: 'vorhanden',
        kann: 'Beruhigt verwackelte Aufnahmen. Das Original bleibt unverändert.',
        weissNicht:
          'ob du schwenken wolltest oder gewackelt hast. Das Bild wird etwas vergrößert, und was durch die Bewegung unscharf ist, bleibt es.',
        wo: 'Inspektor → Video → Stabilisieren',
      },
      {
        id: 'rauschen',
        name: 'Rauschminderung',
        stand: 'vorhanden',
        kann: 'Nimmt körniges Rauschen aus dunklen Bildern und Rauschen aus dem Ton. Beides wirkt beim Export; für das Bild gibt es vorher ein Prüfbild.',
        weissNicht: 'was Rauschen ist und was feine Struktur. Zu viel davon macht Haut und Stoff glatt.',
        wo: 'Farbe → Rauschminderung · Inspektor → Audio → Rauschen entfernen',
      },
    ],
  },
  {
    titel: 'Zusammenstellen',
    farbe: '#8c8c95',
    werkzeuge: [
      {
        id: 'regie',
        name: 'Video erstellen',
        stand: 'neu',
        kann: 'Baut aus deinen Aufnahmen fertige Werbung: mehrere Anzeigen mit Einstieg, Hauptteil, Abschluss, Szenen und Untertiteln. Du siehst sie an und wählst aus.',
        weissNicht:
          'ob eine Anzeige wirkt und ob stimmt, was darin gesagt wird. Sieh sie dir ganz an, bevor du sie veröffentlichst.',
        wo: 'Regie → Video erstellen',
      },
      {
        id: 'ordner',
        name: 'Regie-Ordner',
        stand: 'vorhanden',
        kann: 'Sortiert Aufnahmen in Hook, Mainpart, CTA und B-Rolls. Heißt ein Ordner auf deiner Festplatte so, landen seine Dateien beim Import von selbst dort.',
        weissNicht:
          'was in einer Datei zu sehen ist, solange sie nicht geprüft wurde. Zunächst zählt nur der Name des Ordners.',
        wo: 'Regie → Video erstellen',
      },
      {
        id: 'broll',
        name: 'Eigene B-Rolls',
        stand: 'vorhanden',
        kann: 'Blendet über dem Sprecher die Szene ein, die zum Satz passt. Genommen wird nur dein eigenes Material.',
        weissNicht:
          'ob Bild und Aussage wirklich zusammengehören. Passt nichts deutlich genug, bleibt der Sprecher im Bild.',
        wo: 'Regie → Video erstellen',
      },
      {
        id: 'lang',
        name: 'Langes Material',
        stand: 'neu',
        kann: 'Macht aus einer langen Aufnahme ein kurzes Video aus vollständigen, dicht gesprochenen Sätzen. Bei jedem steht, warum er dabei ist.',
        weissNicht: 'ob daraus eine Geschichte wird. Lies die Zeilen und schalte ab, was nicht passt.',
        wo: 'Regie → Aus langem Material',
      },
      {
        id: 'kapitel',
        name: 'Kapitel',
        stand: 'neu',
        kann: 'Teilt eine lange Aufnahme in Themen und schreibt die Zeitmarken so, wie YouTube sie in der Beschreibung erwartet.',
        weissNicht: 'wie ein gutes Kapitel heißt. Die Titel sind die häufigsten Wörter; schreib eigene.',
        wo: 'Regie → Aus langem Material',
      },
      {
        id: 'shorts',
        name: 'Shorts',
        stand: 'vorhanden',
        kann: 'Macht aus einem langen Video im Querformat mehrere kurze im Hochformat, auf Wunsch mit Untertiteln. Jeder wird eine eigene Zeitachse.',
        weissNicht: 'welcher davon gut läuft. Die Auswahl ist ein Vorschlag, den du ändern kannst.',
        wo: 'Shorts-Studio → Shorts erstellen',
      },
      {
        id: 'naht',
        name: 'Nahtprüfung',
        stand: 'vorhanden',
        kann: 'Vergleicht Lautstärke und Farbe der Aufnahmen, die aufeinander folgen sollen, und nennt, was beim Schnitt auffallen würde.',
        weissNicht: 'ob Kleidung, Licht und Ort zusammenpassen. Das siehst nur du.',
        wo: 'Regie → Material prüfen',
      },
      {
        id: 'ae',
        name: 'After-Effects-Brücke',
        stand: 'vorhanden',
        kann: 'Übergibt einen Clip samt passender Komposition an After Effects und holt das Ergebnis an seine Stelle zurück.',
        weissNicht: 'was du dort baust. After Effects selbst ist nicht dabei und muss installiert sein.',
        wo: 'Inspektor → Video → After Effects',
      },
    ],
  },
];
