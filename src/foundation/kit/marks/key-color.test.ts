/*
 * Pins sample keys to their colours, so a changed hash or palette order fails.
 */
import { expect, it } from 'vitest'
import { colorForKey } from './key-color'

it.each([
  ['', 'bg-sky-500'],
  ['abc', 'bg-sky-500'],
  ['design', 'bg-orange-500'],
  ['영업팀 🎉', 'bg-teal-500'],
])('the key %j keeps its colour', (key, dot) => expect(colorForKey(key).dot).toBe(dot))
