// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { createPlayback, notStarted } from './playback'

test('a recording whose file names no duration is measured, and plays from its start', () => {
  const audio = document.createElement('audio')
  const duration = vi.spyOn(audio, 'duration', 'get').mockReturnValue(Number.POSITIVE_INFINITY)
  const shown = { ...notStarted }
  createPlayback(audio, (change) => Object.assign(shown, change))

  // An infinite duration starts the measuring: the element is paused and sent far ahead, and the
  // `timeupdate` from there must not move the shown position.
  audio.dispatchEvent(new Event('loadedmetadata'))
  audio.dispatchEvent(new Event('timeupdate'))
  expect(audio.currentTime).toBeGreaterThan(86_400)
  expect([audio.paused, shown.position]).toEqual([true, 0])

  // A finite duration ends the measuring, which rewinds to 0 and starts the delayed playing.
  duration.mockReturnValue(42)
  audio.dispatchEvent(new Event('durationchange'))
  expect([audio.paused, audio.currentTime, shown.duration]).toEqual([false, 0, 42])
})
