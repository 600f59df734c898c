/*
 * Makes the recordings that a world starts with, and the older ones it gains when it grows.
 * seedRecordings turns short descriptions of calls into kept recordings and puts a playable file
 * for each into world.files. By default it uses the fixed seeds; olderCalls builds a longer list
 * in the same form. All of them belong to one owner, so only that person gets to see them.
 */
import { readFile } from 'node:fs/promises'
import { dayMs, hourMs } from '~/foundation/dates/durations'
import type { CallTranscript } from '~/platform/bridge/tool-records/call-recordings'
import type { World } from '../../../world/world'
import { type KeptRecording, sampleNotice, sampleProvider } from './records'

const owner = 'jiwoo.han'
const sampleSeconds = 20

const spoken: CallTranscript['segments'] = [
  { start: 0, text: sampleNotice },
  { start: 0.3, text: '내일 성수 현장 화면 점검, 몇 시에 들어가면 될까요?' },
  { start: 5, text: '관리실이 아홉 시에 열어서, 아홉 시 반이면 충분해요.' },
  { start: 9.8, text: '좋아요. 전원 위치도 같이 볼게요.' },
  { start: 13, text: '네, 배치도는 채널에 올려 둘게요. 사다리는 제가 챙길게요.' },
  { start: 17.5, text: '고마워요, 내일 봐요.' },
]

/**
 * The given fields come last and win over the defaults, which is how one seed gets a provider of
 * its own.
 */
const transcript = (status: CallTranscript['status'], more: Partial<CallTranscript> = {}): CallTranscript => ({
  status,
  provider: sampleProvider,
  segments: [],
  text: '',
  ...more,
})

type RecordedCall = [peers: string[], ageMs: number, transcript: CallTranscript]

/** One recording in every state, which stays in it, so that each can be looked at. */
const seeds: RecordedCall[] = [
  [['minjun.choi'], 0.4 * hourMs, transcript('pending')],
  [['seoyeon.kim', 'jian.song'], 2 * hourMs, transcript('processing')],
  [['harin.park'], 5 * hourMs, transcript('done', { language: 'ko', segments: spoken, text: spoken.map(({ text }) => text).join('\n') })],
  [
    ['doyun.lee', 'hyunwoo.kang', 'eunjae.jo'],
    dayMs,
    transcript('done', { language: 'ko', text: `${sampleNotice}\n배포는 목요일로 미루고, 그 전에 회귀 목록을 한 번 더 봅니다.` }),
  ],
  [['subin.oh'], 2 * dayMs, transcript('done')],
  [['yujin.jung'], 4 * dayMs, transcript('failed', { error: '음성 구간을 찾지 못했습니다. (예시)' })],
  [['haneul.ryu'], 9 * dayMs, transcript('failed', { provider: 'desktop-fallback' })],
]

/** A call every three days, for as long as the company remembers. */
export function olderCalls(world: World): RecordedCall[] {
  const tags = [...world.people.keys()].filter((tag) => tag !== owner)
  // Place 0 is 10 days old and bears number 150; place 149 is 457 days old and bears number 1. The
  // youngest is thus older than the oldest fixed seed, at 9 days. The peers repeat once the tags
  // run out, and in a world with nobody else the owner stands in.
  return Array.from({ length: 150 }, (_, place) => [
    [tags[place % tags.length] ?? owner],
    (10 + place * 3) * dayMs,
    transcript('done', { language: 'ko', text: `${sampleNotice}\n정기 점검 ${150 - place}회차를 마쳤습니다.` }),
  ])
}

/**
 * firstPlace is the number of the first recording, so that a second batch can follow on from the
 * first. If a single peer is unknown, the map comes back empty and no file is stored.
 */
export async function seedRecordings(world: World, calls = seeds, firstPlace = 1): Promise<Map<string, KeptRecording>> {
  const recordings = new Map<string, KeptRecording>()
  // A test's small company has neither these people nor their calls.
  if (!calls.every(([peers]) => peers.every((tag) => world.people.has(tag)))) return recordings
  // Read once: the stored files all share these bytes, which is also why the seeds have the same
  // duration.
  const bytes = await readFile(new URL('./recorded-call.webm', import.meta.url))
  for (const [place, [peer_tags, ageMs, transcript]] of calls.entries()) {
    const number = firstPlace + place
    // Number 8 gives recording-8, the file recording-8.webm and a call id that ends in
    // 000000000008.
    const id = `recording-${number}`
    const key = `${id}.webm`
    // The key has to match the end of audio_url below, since deleting a recording finds its file
    // through that address.
    world.files.set(key, { key, name: `통화녹음_${number}.webm`, mime: 'audio/webm', bytes })
    recordings.set(id, {
      id,
      owner,
      call_id: `00000000-0000-4000-8000-${String(number).padStart(12, '0')}`,
      peer_tags,
      peer_names: peer_tags.map((tag) => world.people.get(tag)?.name ?? tag),
      duration_sec: sampleSeconds,
      audio_url: `/uploads/${key}`,
      createdAt: world.now() - ageMs,
      transcript,
    })
  }
  return recordings
}
