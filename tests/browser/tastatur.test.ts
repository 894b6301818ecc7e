/*
 * Makes a film by keys alone and finds its way by names and announcements. `bis` moves the focus
 * until `hier` reads the wanted name, `druecken` acts there, and `hoeren` waits for a status
 * message. The second test goes on in the project that the first leaves behind, with its film cut
 * at two seconds, so the order matters.
 */
import { expect, test } from 'vitest';
import { testbild } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

/** A film by keys alone, by somebody who only hears the page. */
const medien = medienFuerDatei();
const { seite, dialog } = await velmoFuerDatei();

/** What screen readers read of the element with the focus: its name, and that of its group. */
const hier = () =>
  seite.evaluate(() => {
    // A label wins over the text; an element with neither reads as an empty string.
    const name = (element: Element | null | undefined) =>
      element?.getAttribute('aria-label') ?? element?.textContent?.trim() ?? '';
    // The group stands in brackets behind the name. `bis('(Werkzeuge)')` can therefore stop at
    // whichever member of that toolbar gets the focus first.
    const gruppe = document.activeElement?.closest('[role=toolbar][aria-label], [role=tablist]');
    return `${name(document.activeElement)} (${gruppe?.getAttribute('aria-label') ?? ''})`;
  });

/** Presses a key until something with that name has the focus. */
async function bis(name: string, taste = 'Tab'): Promise<void> {
  const weg: string[] = [];
  for (let i = 0; i < 60; i++) {
    // The key is pressed before the first look, so an element that already has the focus counts
    // only once the focus returns to it. Sixty presses end a search that goes in circles, and the
    // error then lists the way taken.
    await seite.keyboard.press(taste);
    weg.push(await hier());
    if (weg.at(-1)!.includes(name)) return;
  }
  throw new Error(`„${name}" isn't reached by ${taste}, only: ${weg.join(', ')}`);
}

const druecken = async (...tasten: string[]) => {
  for (const taste of tasten) await seite.keyboard.press(taste);
};

/** Waits until the page says something of its own accord. */
const hoeren = (text: string) =>
  expect
    .poll(() => seite.getByRole('status').allTextContents(), { message: text })
    .toContainEqual(expect.stringContaining(text));

test('the way from the start page to a film with cuts, a transition and a title', async () => {
  const datei = medien.machen('Reise.mp4', ...testbild('160x90', 6), '-preset', 'ultrafast');
  await bis('Neues Projekt');
  await druecken('Enter');
  await seite.getByRole('dialog', { name: 'Welches Format?' }).waitFor();
  // No key moves the focus first, so the dialog itself must have put it on something that Enter
  // accepts.
  await druecken('Enter');
  await hoeren('Neues Projekt angelegt.');
  expect(await hier()).toContain('Projekt Unbenanntes Projekt');

  // The answer must be ready before the shortcut opens the file dialog.
  dialog.antworten('oeffnen', [datei]);
  await druecken('Control+i');
  await seite.getByRole('button', { name: 'Reise.mp4' }).waitFor();
  await bis('Reise.mp4');
  await druecken('Enter');
  await hoeren('Quellmonitor: Reise.mp4');
  await bis('(Datei abspielen und einfügen)');
  // Tab leads into a group and the arrow keys lead on inside it.
  await bis('Ganzes Video einfügen', 'ArrowRight');
  await druecken('Enter');
  await hoeren('eingefügt');

  await bis('Clip auswählen');
  // From the start, two steps of one second put the playhead at 0:02,0, where the cut below is
  // made.
  await druecken('Home', 'Shift+ArrowRight', 'Shift+ArrowRight');
  await hoeren('Abspielkopf bei 0:02,0');
  await druecken('Control+b');
  await hoeren('geschnitten: Reise.mp4, bei 0:02,0.');
  // The cut leaves 0–2 and 2–6. At the playhead on 2.0, Enter takes the later part.
  await druecken('Enter');
  await hoeren('Ausgewählt: Reise.mp4, 0:02,0 bis 0:06,0, auf Video 1');

  await bis('(Werkzeuge)', 'Shift+Tab');
  await bis('Übergänge', 'ArrowRight');
  await druecken('Enter');
  await bis('Blende');
  await bis('Blende: Auf den Schnitt am Abspielkopf legen', 'ArrowRight');
  await druecken('Enter');
  await hoeren('Übergang gesetzt (0,50 s)');
  await bis('Clip auswählen');
  // Clip and transition both lie at the playhead now, and the second Enter arrives at the
  // transition. At 0.50 s long and ending on the cut, it runs from 1.5 to 2.0.
  await druecken('Enter', 'Enter');
  await hoeren('Ausgewählt: Übergang, 0:01,5 bis 0:02,0, auf Video 1');

  await bis('(Werkzeuge)', 'Shift+Tab');
  await bis('Text', 'ArrowRight');
  await druecken('Enter');
  await bis('Leerer Text');
  await druecken('Enter');
  // Typed without a click, so the new text must have taken the focus by itself.
  await seite.keyboard.type('Unterwegs');
  await druecken('Escape');
  await seite.getByRole('list', { name: 'Clips auf Video 2' }).getByText('Unterwegs, 0:02,0').waitFor();
});

test('the Delete key takes what has the focus, not the file that was opened last', async () => {
  await bis('(Werkzeuge)', 'Shift+Tab');
  await druecken('Home', 'Enter');
  await bis('Reise.mp4');
  await druecken('Enter');
  await bis('Clip auswählen');
  await druecken('Home', 'Enter');
  await hoeren('Ausgewählt: Reise.mp4, 0:00,0 bis 0:02,0');
  // Goes back and opens the file once more, so that it is the latest thing opened while the clip
  // stays the target of the focus.
  await bis('Reise.mp4', 'Shift+Tab');
  await druecken('Enter');
  await bis('Clip auswählen');
  await druecken('Delete');
  await expect
    .poll(() =>
      seite.getByRole('list', { name: 'Clips auf Video 1' }).getByRole('listitem').allTextContents(),
    )
    .toEqual(['Reise.mp4, 0:02,0 bis 0:06,0']);
  expect(await seite.getByRole('dialog').count()).toBe(0);
});
