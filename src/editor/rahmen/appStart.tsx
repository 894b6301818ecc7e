import '../../ui/tokens.css';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { velmo } from '../../bruecke/zugang.ts';
import { ALLE } from '../../lib/rechnen/auftrag.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { fehlerLogEinrichten } from '../bericht/fehlerlog.ts';
import { modulhakenSetzen } from '../modulhaken.ts';
import { App } from './App.tsx';
import { Auffang } from './Auffang.tsx';

fehlerLogEinrichten();
modulhakenSetzen();
// What the page asked for before it was loaded anew would compute on for nobody.
void velmo?.rechnerAbbrechen(ALLE).catch(() => {});
const wurzel = document.getElementById('root');
if (wurzel)
  createRoot(wurzel).render(
    <StrictMode>
      <Auffang ersatz={() => <Knopf onClick={() => location.reload()}>Velmo neu laden</Knopf>}>
        <App />
      </Auffang>
    </StrictMode>,
  );
