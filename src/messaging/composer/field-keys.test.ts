/*
 * Checks what fieldKeyAction answers to a press, as a table for Enter and as a list for the
 * formatting letters. Both build their presses by changing one plain press, so a case states just
 * what matters to it.
 */
import { expect, it } from 'vitest'
import { fieldKeyAction } from './field-keys'
import type { SendKeyMode } from './send-key'

const plain = { shiftKey: false, ctrlKey: false, metaKey: false, isComposing: false, keyCode: 13 }
const enter = { ...plain, key: 'Enter', code: 'Enter' }
/**
 * Ctrl is held from the start. The key defaults to the capital letter, so the cases also cover
 * that capitals count like small letters.
 */
const letter = (code: string, key = code) => ({ ...plain, key, code: `Key${code}`, keyCode: 0, ctrlKey: true })

// The columns are a label, the change to a plain Enter, the mode, whether it is a touch device,
// and whether it sends. In the last row isComposing stays false, so the key code alone marks the
// press as part of the composition.
it.each<[string, Partial<typeof enter>, SendKeyMode, boolean, boolean]>([
  ['Enter', {}, 'enter', false, true],
  ['Shift+Enter', { shiftKey: true }, 'enter', false, false],
  ['Ctrl+Enter', { ctrlKey: true }, 'enter', false, true],
  ['Enter', {}, 'mod-enter', false, false],
  ['Cmd+Enter', { metaKey: true }, 'mod-enter', false, true],
  ['Enter on a phone', {}, 'enter', true, false],
  ['Ctrl+Enter on a phone', { ctrlKey: true }, 'enter', true, true],
  ['Enter while a syllable is composed', { isComposing: true }, 'enter', false, false],
  ['the Enter that ends a composition', { keyCode: 229 }, 'enter', false, false],
])('%s (%j) in mode "%s", touch %s, sends: %s', (_, change, mode, isTouch, sends) => {
  expect(fieldKeyAction({ ...enter, ...change }, mode, isTouch)).toBe(sends ? 'send' : null)
})

it('formats by letter, also while the keyboard is switched to Korean', () => {
  // "ㅠ" is no Latin letter, so the code "KeyB" decides and the press still makes bold text.
  const markers = [letter('B'), letter('B', 'ㅠ'), letter('I'), letter('E'), { ...letter('X'), shiftKey: true }].map((press) =>
    fieldKeyAction(press, 'enter', false),
  )
  expect(markers).toEqual(['**', '**', '*', '`', '~~'].map((wrapIn) => ({ wrapIn })))
  // Ctrl+X without Shift has to stay the browser's own cut.
  expect(fieldKeyAction(letter('X'), 'enter', false)).toBeNull()
  expect(fieldKeyAction({ ...letter('B'), ctrlKey: false }, 'enter', false)).toBeNull()
})
