// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { forgetEndedRecordings, noteRecording, runningRecordings } from './running-recordings'
import { stopRecording } from './stop-recordings'

test('recordings are forgotten when the application starts anew, not when its window is loaded again', () => {
  noteRecording('gate/main', 'before')
  forgetEndedRecordings()
  expect(runningRecordings()).toEqual({})
  noteRecording('gate/main', 'now')
  forgetEndedRecordings()
  expect(runningRecordings()).toEqual({ 'gate/main': 'now' })
})

test('a recording that the host fails to stop can be stopped at the next try', async () => {
  noteRecording('gate/main', 'now')
  standInApi({ plugin: { service: () => Promise.reject(new Error('busy')) } })
  await expect(stopRecording('gate/main')).rejects.toThrow('busy')
  standInApi({ plugin: { service: async () => undefined } })
  await stopRecording('gate/main')
  expect(runningRecordings()).toEqual({})
})
