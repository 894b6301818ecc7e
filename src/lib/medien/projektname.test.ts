/*
 * Checks which part of a path names a project: the file, else its folder, else the day. Digits and
 * signs don't count, so “IMG_4101 (2)” comes down to “img”, which says nothing.
 */
import { expect, test } from 'vitest';
import { projektname } from './projektname.ts';

test.each([
  ['/home/ina/Videos/Hochzeit Ella.mp4', 'Hochzeit Ella'],
  ['/home/ina/Thermobecher/IMG_4101.MOV', 'Thermobecher'],
  ['/home/ina/Thermobecher/Hook/Hook_01.mp4', 'Thermobecher'],
  ['/home/ina/Videos/B-Rolls/IMG_0001.mp4', 'Video vom 2. Januar'],
  ['/home/ina/Downloads/IMG_4101 (2).MOV', 'Video vom 2. Januar'],
  ['/media/DCIM/100APPLE/VID_20260102_101500.mp4', 'Video vom 2. Januar'],
  ['C:\\Users\\Ina\\Desktop\\20260102.mp4', 'Video vom 2. Januar'],
])('a project that begins with %s is called “%s”', (pfad, name) => {
  // Months count from 0, so this is 2 January.
  expect(projektname(pfad, new Date(2026, 0, 2))).toBe(name);
});
