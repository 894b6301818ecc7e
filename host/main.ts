import { starten } from './start/ablauf.ts';
import { startfehler } from './start/startfehler.ts';

starten().catch(startfehler);
