/*
 * Checks how CallRecording queues its saves, with a fake recorder, a mocked room and uploads that
 * the test settles by hand. Each uploadFile call leaves a save and a refuse function in the
 * uploads list, so a test decides when and how that upload ends. Saves run one after the other, so
 * a second upload shows up only once the first has settled.
 */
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

function recordCall() {
  const uploads: { save(): void; refuse(reason: string): void }[] = []
  const uploadFile = () =>
    new Promise<object>((resolve, reject) =>
      uploads.push({
        save: () => resolve({ url: '/uploads/1', name: 'call.webm', mime: 'audio/webm', size: 5 }),
        refuse: (reason) => reject(new Error(reason)),
      }),
    )
  standInApi({ uploadFile, voiceCall: { createTranscript: async () => ({ id: 'transcript' }) } })
  const room = {
    announce: vi.fn(),
    report: vi.fn(),
    tellLost: vi.fn(),
    describe: () => ({ room_id: 'room', peer_tags: [], peer_names: [], direction: 'outgoing' as const }),
  }
  const recording = new CallRecording(room)
  const upload = async (place: number) => {
    // The upload starts some promise steps after stop(), so its place in the list has to be waited
    // for.
    await vi.waitUntil(() => uploads.length > place)
    return uploads[place]
  }
  return { room, recording, uploads, upload }
}

test('a call that ends while its recording is being saved waits for it, and saves it once', async () => {
  const { room, recording, uploads, upload } = recordCall()
  recording.start([])
  recording.stop()
  // The second stop finds no recorder and returns, hence one upload and one announce(false) below.
  recording.stop()
  // Asked for before the upload is answered, so it has to wait for the pending save.
  const saved = recording.saved()
  ;(await upload(0))?.save()

  expect(await saved).toMatchObject({ attachment: { url: '/uploads/1' }, transcript_id: 'transcript' })
  expect(uploads).toHaveLength(1)
  expect(room.announce.mock.calls).toEqual([[true], [false]])
  expect(room.report).toHaveBeenLastCalledWith({ recordingNotice: null })
})

test('a recording is told to be lost also while the next one runs, which is saved', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const { room, recording, upload } = recordCall()
  recording.start([])
  recording.stop()
  // Starts while the first save is still open.
  recording.start([])
  ;(await upload(0))?.refuse('full')
  // A failed save is reported without breaking the chain, so the second upload still gets its
  // turn.
  await vi.waitFor(() => expect(room.tellLost.mock.calls).toMatchObject([[{ reason: 'full' }]]))
  recording.stop()
  ;(await upload(1))?.save()
  expect(await recording.saved()).toMatchObject({ transcript_id: 'transcript' })
})
