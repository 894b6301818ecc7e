import '../../ui/tokens.css';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { fehlerLogEinrichten } from '../bericht/fehlerlog.ts';
import { modulhakenSetzen } from '../modulhaken.ts';
import { App } from './App.tsx';

fehlerLogEinrichten();
modulhakenSetzen();
const wurzel = document.getElementById('root');
if (wurzel)
  createRoot(wurzel).render(
    <StrictMode>
      <App />
    </StrictMode>,
  );
