/*
 * Checks how `Emitter` delivers: a listener that throws is logged and does not stop the next, and
 * changes to the listeners during an event count from the next event on.
 */
import { expect, test, vi } from 'vitest'
import { Emitter } from './emitter'

const emitter = () => new Emitter<{ said: [word: string]; other: [] }>()

test('everybody hears an event in their order, also after one of them has failed', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const heard: string[] = []
  const failure = new Error('deaf')
  const fail = () => {
    throw failure
  }
  const events = emitter()
    .on('said', fail)
    .on('said', (word) => heard.push(word))
  expect([events.emit('said', 'hello'), events.emit('other')]).toEqual([true, false])
  expect(heard).toEqual(['hello'])
  expect(warn.mock.calls).toEqual([['[emitter:said]', failure]])
})

test('who comes or goes during an event is heeded from the next one on', () => {
  const late = vi.fn()
  // `late` is added while 'one' is being delivered. `emit` walks a copy of the set, so `late`
  // hears 'two' first, and by then the one-time wrapper has removed itself.
  const once = vi.fn(() => void events.on('said', late))
  const events = emitter().once('said', once)
  for (const word of ['one', 'two']) events.emit('said', word)
  expect([once.mock.calls, late.mock.calls]).toEqual([[['one']], [['two']]])
  events.off('said', late)
  // The emptied set is still in the map, so false comes from its size.
  expect(events.emit('said', 'three')).toBe(false)
})
