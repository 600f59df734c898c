import { afterEach, expect, test, vi } from 'vitest'
import type { UploadInput } from '~/platform/bridge/core'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { type CallRecording, readCallRecording } from '~/platform/bridge/tool-records/call-recordings'
import { processRecording } from './process-recording'
import { canTranscribeAgain, recordingTitle, searchRecordings } from './recording-list'

/**
 * Throws when the reader rejects the fields, so a bad sample fails here and not as a puzzling
 * result later.
 */
const recording = (fields: object): CallRecording => {
  const read = readCallRecording({ id: '1', ...fields })
  if (!read) throw new Error('This is no recording.')
  return read
}

// The first name wins, then the first tag, then a fixed word. Three names give the first and "외
// 2명" for the other two.
test.each([
  [{ peer_names: ['박하린', '한지우', '이도윤'] }, '박하린 외 2명'],
  [{ peer_names: [], peer_tags: ['harin.park'] }, 'harin.park'],
  [{}, '통화'],
])('a recording with %j is called "%s"', (fields, title) => {
  const { name, others } = recordingTitle(recording(fields))
  expect(name + others).toBe(title)
})

// The two failed cases differ only in their provider, which is what marks a recording as
// audio-only. A done one is offered again only without segments and preview text.
test.each([
  [{ status: 'failed', provider: 'x' }, true],
  [{ status: 'failed', provider: 'desktop-fallback' }, false],
  [{ status: 'done' }, true],
  [{ status: 'done', text_preview: '네' }, false],
  [{ status: 'done', has_segments: true }, false],
  [{ status: 'processing' }, false],
])('with %j it can be transcribed again: %s', (fields, offered) => {
  expect(canTranscribeAgain(recording(fields))).toBe(offered)
})

test('recordings are found by names and words, not by tags', () => {
  const all = [recording({ id: 'a', peer_names: ['Emma'], peer_tags: ['x'] }), recording({ id: 'b', text_preview: '견적서 확인' })]
  const found = (query: string) => searchRecordings(all, query).map(({ id }) => id)
  // ' emma ' needs both trimming and case folding to match, while 'x' occurs in a tag alone and so
  // finds nothing.
  expect([found(' emma '), found('견적'), found('x'), found('')]).toEqual([['a'], ['b'], [], ['a', 'b']])
})

const call = { room_id: 'room', channel_slug: 'seongsu', peer_tags: ['harin.park'], peer_names: ['박하린'], direction: 'incoming' as const }
/**
 * The byte count stays at 5, so the duration alone decides what is too short.
 */
const sound = (durationSec: number, mime = 'audio/ogg') => ({ blob: new Blob(['sound']), mime, durationSec, bytes: 5 })

afterEach(() => void vi.useRealTimers())

test('a recording is uploaded under its time, and kept when no transcript can be had', async () => {
  // A set clock makes the UTC time in the file's name predictable.
  vi.useFakeTimers({ now: new Date('2026-03-04T05:06:07Z') })
  vi.spyOn(console, 'warn').mockReturnValue()
  const uploadFile = vi.fn(async (file: UploadInput) => ({
    url: '/uploads/1',
    size: 5,
    ...('name' in file && { name: file.name, mime: file.mime }),
  }))
  // The first request fails and later ones succeed, so the same sound gives a null id once and
  // then a real one.
  const createTranscript = vi.fn().mockRejectedValueOnce(new Error('no')).mockResolvedValue({ id: 'transcript' })
  standInApi({ uploadFile, voiceCall: { createTranscript } })

  const attachment = { url: '/uploads/1', name: '통화녹음_2026-03-04-05-06-07.ogg', mime: 'audio/ogg', size: 5 }
  expect(await processRecording(sound(2), call)).toEqual({ kind: 'saved', recording: { attachment, transcript_id: null } })
  expect(await processRecording(sound(2), call)).toMatchObject({ recording: { transcript_id: 'transcript' } })
  expect(await processRecording(sound(0), call)).toEqual({ kind: 'too-short' })
  // Two uploads for three recordings: the one of 0 s never got that far.
  expect(uploadFile).toHaveBeenCalledTimes(2)

  uploadFile.mockRejectedValue(new Error('업로드 네트워크 오류'))
  expect(await processRecording(sound(2), call)).toEqual({ kind: 'failed', reason: '업로드 네트워크 오류' })
})
