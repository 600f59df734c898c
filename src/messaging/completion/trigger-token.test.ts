/*
 * Checks which marked word is found at a caret, and which part of the text a completion would
 * replace.
 */
import { expect, it } from 'vitest'
import { findTriggerToken } from './trigger-token'

/** "|" stands for the caret. */
it.each([
  ['/요청 @ki|', '@ki', '@ki'],
  ['/요청 @k|im 보고서', '@k', '@kim'],
  ['#|', '#', '#'],
  ['/할일 전화\n^내|', '^내', '^내'],
  ['/요청 kim@co|', null, null],
  ['/요청 @kim |', null, null],
  ['/요청 | @kim', null, null],
  ['/요청 @kim@co|', null, null],
])('finds in %j the mark and query %j, to replace %j', (marked, typed, word) => {
  const caret = marked.indexOf('|')
  const text = marked.replace('|', '')
  const token = findTriggerToken(text, caret)
  // Without a token both expressions are null, as the last four rows expect.
  expect(token && token.trigger + token.query).toBe(typed)
  expect(token && text.slice(token.tokenStart, token.tokenEnd)).toBe(word)
})
