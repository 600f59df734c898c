/*
 * Pins what counts as one extension: case, outer blanks and a missing dot are mended, while a
 * second dot, an inner blank, a thirteenth character or no text at all is refused.
 */
import { expect, test } from 'vitest'
import { normalizeExtension } from './extension'

test.each([
  [' .DOCM ', '.docm'],
  ['7z', '.7z'],
  ['tar.gz', undefined],
  ['abcdefghijklm', undefined],
  ['do cm', undefined],
  ['', undefined],
])('"%s" is taken as %s', (typed, extension) => expect(normalizeExtension(typed)).toBe(extension))
