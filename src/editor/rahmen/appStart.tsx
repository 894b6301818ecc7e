/*
 * Sets up the page once, then mounts the app. Begleiter stands beside the Auffang, not in it, so
 * it stays mounted when Fensterersatz takes the place of App.
 */
import '../../ui/tokens.css';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { velmo } from '../../bruecke/zugang.ts';
import { ALLE } from '../../lib/rechnen/auftrag.ts';
import { fehlerLogEinrichten } from '../bericht/fehlerlog.ts';
import { modulhakenSetzen } from '../modulhaken.ts';
import { App } from './App.tsx';
import { Auffang } from './Auffang.tsx';
import { Begleiter } from './Begleiter.tsx';
import { Fensterersatz } from './Ersatz.tsx';

fehlerLogEinrichten();
modulhakenSetzen();
// What the page asked for before it was loaded anew would compute on for nobody.
void velmo?.rechnerAbbrechen(ALLE).catch(() => {});
const wurzel = document.getElementById('root');
// createRoot throws without an element, so a page that has no root draws nothing.
if (wurzel)
  createRoot(wurzel).render(
    <StrictMode>
      <Begleiter />
      <Auffang ersatz={() => <Fensterersatz />}>
        <App />
      </Auffang>
    </StrictMode>,
  );
