// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { dropEndedRecordings, noteRecording, stopRecording } from './running-recordings'

afterEach(() => vi.useRealTimers())

/** Each camera's files by the time; one that is asked for and not there can't be read. */
function host(sizes: Record<string, () => number>) {
  const stopped: string[] = []
  const service = async (_name: string, method: string, request: { camera_name: string; rec_id: string }) => {
    if (method === 'record-stop') {
      stopped.push(request.rec_id)
      throw new Error('unknown recording')
    }
    const size = sizes[request.camera_name]
    if (!size) throw new Error('unreadable')
    return [
      { name: `${request.camera_name}_Main 1.mp4`, path: '1', size: size(), mtime: 0 },
      { name: `${request.camera_name}_Sub 1.mp4`, path: '2', size: Date.now(), mtime: 0 },
    ]
  }
  standInApi({ plugin: { service } })
  return stopped
}
const note = (camera: string) => noteRecording(`${camera}/main`, { rec_id: camera, camera, name: `${camera}_Main` })

test('at an opening only those recordings are forgotten whose own file no longer grows', async () => {
  vi.useFakeTimers()
  const stopped = host({ ended: () => 5, running: () => Date.now() })
  for (const camera of ['ended', 'running', 'unreadable']) note(camera)
  const dropped = dropEndedRecordings()
  await vi.advanceTimersByTimeAsync(60_000)
  await dropped
  expect(stopped).toEqual(['ended'])

  const refused = expect(stopRecording('running/main'), 'It goes on').rejects.toThrow('unknown recording')
  await vi.advanceTimersByTimeAsync(60_000)
  await refused
  await stopRecording('ended/main')
  expect(stopped).toEqual(['ended', 'running'])
})
