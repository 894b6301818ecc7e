/*
 * Renders the app into the `root` element and does nothing when there is none.
 */
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { App } from '../rahmen/App.tsx';
import '../../ui/tokens.css';

const wurzel = document.getElementById('root');
if (wurzel)
  createRoot(wurzel).render(
    <StrictMode>
      <App />
    </StrictMode>,
  );
