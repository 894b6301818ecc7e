/*
 * Starts the program and passes a rejected start to startfehler.
 */
import { programmStarten } from './start/ablauf.ts';
import { startfehler } from './start/startfehler.ts';

programmStarten().catch(startfehler);
