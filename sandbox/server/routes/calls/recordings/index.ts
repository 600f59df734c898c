/*
 * Serves the recordings of calls: listing, adding, transcribing and deleting them, over one map
 * per world that recordingsOf supplies. Routes for a single recording go through find, which hides
 * what belongs to others, and mostly through named, which turns a missing one into a 404. The
 * audio itself lies in world.files, so a recording can be added only after its file is there.
 * Transcripts are filled in later by transcribe, on the world's clock.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf, requiredText, textOf, textsOf } from '../../../request-fields'
import { withdrawMessage } from '../../../world/writing'
import { recordingsOf } from './home'
import { asListed, type KeptRecording, transcribe } from './records'

/**
 * Turns an address into its key in world.files: '/uploads/recording-3.webm' becomes
 * 'recording-3.webm'.
 */
const fileKeyOf = (address: string) => address.replace(/^\/uploads\//, '')

/** What the desktop host keeps of recorded calls. Only who recorded a call has its recording. */
export function routes({ app, world, asker, onGrowth }: Context): void {
  // Older calls are numbered on from the size of the map. With just the seven seeds in it they
  // begin at recording-8.
  onGrowth(async () => {
    const recordings = await recordingsOf(world)
    const { olderCalls, seedRecordings } = await import('./seed')
    for (const [id, recording] of await seedRecordings(world, olderCalls(world), recordings.size + 1)) recordings.set(id, recording)
  })
  // An unknown id and somebody else's recording both give undefined, so the caller can't tell them
  // apart.
  async function find(request: FastifyRequest): Promise<KeptRecording | undefined> {
    const recording = (await recordingsOf(world)).get(String(fieldsOf(request.params).id))
    return recording?.owner === asker(request).tag ? recording : undefined
  }
  async function named(request: FastifyRequest): Promise<KeptRecording> {
    const recording = await find(request)
    if (!recording) throw new Refusal(404, '녹음을 찾을 수 없습니다.')
    return recording
  }

  app.get('/api/v1/calls/recordings', async (request) => {
    const { tag } = asker(request)
    const own = [...(await recordingsOf(world)).values()].filter(({ owner }) => owner === tag)
    // Sorting in place is fine here, because filter has made a new array.
    const newestFirst = own.sort((one, other) => other.createdAt - one.createdAt)
    return { recordings: newestFirst.slice(0, limitOf(fieldsOf(request.query).limit, 100)).map(asListed) }
  })

  app.post('/api/v1/calls/recordings', async (request) => {
    const body = fieldsOf(request.body)
    const audio_url = requiredText(body, 'audio_url')
    if (!world.files.has(fileKeyOf(audio_url))) throw new Refusal(404, '녹음 파일을 찾을 수 없습니다.')
    const recording: KeptRecording = {
      id: randomUUID(),
      owner: asker(request).tag,
      call_id: requiredText(body, 'call_id'),
      peer_names: textsOf(body.peer_names),
      peer_tags: textsOf(body.peer_tags),
      duration_sec: Number(body.duration_sec) || 0,
      audio_url,
      createdAt: world.now(),
      transcript: { status: 'pending', provider: '', segments: [], text: '' },
    }
    ;(await recordingsOf(world)).set(recording.id, recording)
    // This only sets the transcript to pending and plans the rest, so the answer goes out before
    // there is any text.
    transcribe(world, recording)
    return { id: recording.id }
  })

  app.patch('/api/v1/calls/recordings/:id', async (request) => {
    const recording = await named(request)
    recording.messageId = textOf(fieldsOf(fieldsOf(request.body).message_ref).message_id)
    return {}
  })

  // Uses find rather than named: a missing recording is answered with a null transcript, not with
  // a 404.
  app.get('/api/v1/calls/recordings/:id/transcript', async (request) => ({ transcript: (await find(request))?.transcript ?? null }))

  app.post('/api/v1/calls/recordings/:id/transcript', async (request) => {
    transcribe(world, await named(request))
    return {}
  })

  app.delete('/api/v1/calls/recordings/:id', async (request) => {
    const { id, owner, audio_url, messageId = '' } = await named(request)
    const notice = world.messages.get(messageId)
    // The message id came from the client, so the message is withdrawn only if the recording's
    // owner sent it and it hasn't been deleted yet.
    if (notice?.from.id === owner && !notice.deletedAt) withdrawMessage(world, notice)
    world.files.delete(fileKeyOf(audio_url))
    ;(await recordingsOf(world)).delete(id)
    return {}
  })
}
