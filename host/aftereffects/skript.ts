/*
 * Generates the text of a script for After Effects from the data of one composition. The caller's
 * values enter the template through jsText or jsZahl, so they arrive as literals and not as code.
 * When it runs, the script checks that the source exists, opens an undo group, imports the film,
 * creates the composition around it and saves the project. The closing hint appears only if that
 * went through; an error gives a message instead, and the undo group is closed in both cases.
 */
import type { AeKomposition } from '../../src/lib/aftereffects/typen.ts';

const ZEICHEN: Record<string, string> = { '\n': '\\n', '\r': '\\r', '\t': '\\t' };

/** A text as the script writes it: pure ASCII, and no name can end it early. */
export function jsText(wert: string | null | undefined): string {
  const sicher = (wert ?? '')
    .replace(/["'\\]/g, '\\$&')
    .replace(
      /[^ -~]/g,
      (zeichen) => ZEICHEN[zeichen] ?? `\\u${zeichen.charCodeAt(0).toString(16).padStart(4, '0')}`,
    );
  return `"${sicher}"`;
}

/** A number as the script writes it, with three decimals at most. */
export const jsZahl = (wert: number, vorgabe: number): string =>
  Number.isFinite(wert) ? wert.toFixed(3).replace(/\.?0+$/, '') : String(vorgabe);

/**
 * Takes the place of an empty or absent hint; its umlaut is escaped by jsText like any other text.
 */
const FERTIG =
  'Die Komposition steht. Jetzt in After Effects arbeiten, danach rendern und in Velmo zurückholen.';

/**
 * The script (`Uebergabeskript`) that lays a film into a composition of its size, rate, length and start time. After
 * Effects reads the JavaScript of 1999: no `const`, no template texts.
 */
export function skriptBauen({
  quelle,
  projektDatei,
  kompName,
  breite,
  hoehe,
  fps,
  dauer,
  startFrame,
  hinweis,
}: AeKomposition & { projektDatei: string }): string {
  const erstellt = new Date().toISOString().slice(0, 19).replace('T', ' ');
  // Backslashes are doubled here so that one of them reaches the script, and the fixed texts avoid
  // umlauts to keep it ASCII. freieDatei counts from _2 until a name is free or belongs to the
  // open project; projektDatei must end in .aep, since the number goes in front of that ending.
  // speichern catches its own errors, so a failed save leaves the composition in place and still
  // counts as success. Width and height are rounded before jsZahl, where NaN turns into 1920 or
  // 1080.
  return `// Velmo, ${erstellt} UTC
// Dieses Skript legt nur an. Es rendert nichts und ueberschreibt nichts.
(function () {
  var quelle = ${jsText(quelle)};
  var projektDatei = ${jsText(projektDatei)};
  var fps = ${jsZahl(fps, 25)};
  var dauer = ${jsZahl(dauer, 1)};

  // A project that the user has worked on since an earlier hand-over stays as it is.
  function freieDatei() {
    var datei = new File(projektDatei);
    var offen = app.project.file;
    for (var n = 2; datei.exists && !(offen && offen.fsName === datei.fsName); n++) {
      datei = new File(projektDatei.replace(/\\.aep$/, "_" + n + ".aep"));
    }
    return datei;
  }

  function speichern() {
    if (!projektDatei) return;
    try {
      app.project.save(freieDatei());
    } catch (fehler) {
      alert("Velmo: Das Projekt liess sich nicht automatisch speichern.\\n" +
        "Bitte mit Datei > Speichern unter hier ablegen:\\n" + projektDatei +
        "\\n\\n(Grund: " + fehler + ")");
    }
  }

  function anlegen() {
    if (app.project && !app.project.file && app.project.numItems > 0) {
      if (!confirm("In After Effects ist ein ungesichertes Projekt offen.\\n" +
        "Soll Velmo hier trotzdem eine Komposition anlegen?")) return false;
    }
    var einfuhr = new ImportOptions(new File(quelle));
    if (einfuhr.canImportAs(ImportAsType.FOOTAGE)) einfuhr.importAs = ImportAsType.FOOTAGE;
    var material = app.project.importFile(einfuhr);
    var komp = app.project.items.addComp(
      ${jsText(kompName)}, ${jsZahl(Math.round(breite), 1920)}, ${jsZahl(Math.round(hoehe), 1080)}, 1.0, dauer, fps);
    try {
      komp.displayStartTime = ${jsZahl(startFrame, 0)} / fps;
    } catch (fehler) {}
    komp.workAreaStart = 0;
    komp.workAreaDuration = dauer;
    var ebene = komp.layers.add(material);
    ebene.startTime = 0;
    ebene.name = "Velmo Quelle";
    komp.openInViewer();
    speichern();
    return true;
  }

  if (!new File(quelle).exists) {
    alert("Velmo: Die uebergebene Datei liegt nicht da:\\n" + quelle);
    return;
  }
  var steht = false;
  app.beginUndoGroup("Velmo: Uebergabe");
  try {
    steht = anlegen();
  } catch (fehler) {
    alert("Velmo: Die Uebergabe ist schiefgegangen.\\n\\n" + fehler);
  }
  app.endUndoGroup();
  if (steht) alert(${jsText(hinweis || FERTIG)});
})();
`;
}
