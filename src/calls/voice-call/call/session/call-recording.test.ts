import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { CallRecording } from './call-recording'

/** Node records nothing. */
vi.mock('../../../engine/sound/call-recorder', () => ({
  CallRecorder: class {
    start = () => undefined
    addStream = () => undefined
    stop = async () => ({ blob: new Blob(['sound']), mime: 'audio/webm', durationSec: 5, bytes: 5 })
  },
}))

test('a call that ends while its recording is being saved waits for it, and saves it once', async () => {
  const uploads: ((attachment: object) => void)[] = []
  const uploadFile = () => new Promise<object>((resolve) => uploads.push(resolve))
  standInApi({ uploadFile, voiceCall: { createTranscript: async () => ({ id: 'transcript' }) } })
  const announce = vi.fn()
  const report = vi.fn()
  const describe = () => ({ room_id: 'room', peer_tags: [], peer_names: [], direction: 'outgoing' as const })
  const recording = new CallRecording({ announce, report, describe })

  recording.start([])
  recording.stop()
  recording.stop()
  const saved = recording.saved()
  await vi.waitUntil(() => uploads.length > 0)
  uploads[0]?.({ url: '/uploads/1', name: 'call.webm', mime: 'audio/webm', size: 5 })

  expect(await saved).toMatchObject({ attachment: { url: '/uploads/1' }, transcript_id: 'transcript' })
  expect(uploads).toHaveLength(1)
  expect(announce.mock.calls).toEqual([[true], [false]])
  expect(report).toHaveBeenLastCalledWith({ recordingNotice: null })
})
