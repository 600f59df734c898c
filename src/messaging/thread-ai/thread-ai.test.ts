/*
 * Checks what is asked of the assistant and what becomes of its answer, for summaries and drafts
 * side by side. A mocked chat call stands at the end of both paths, so the tests can read the
 * question from its last call and choose the reply. Before each test the mock, the host and the
 * channel list are set anew.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { AiAnswer, AiBridge } from '~/platform/bridge/namespaces/assistant'
import type { MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { draftThreadReply, summarizeThread } from './thread-ai'

/**
 * `fields` comes last, so a test can override the channel and the sender given here.
 */
const message = (body: string, fields: Partial<MessageRecord> = {}) =>
  createTemporaryMessage({ body, channel_slug: 'design', sender: { type: 'user', id: 'lee' }, ...fields }, null)
/**
 * With a title but no body, the parent shows how the requests differ: the summary says '(본문 없음)',
 * the draft uses the title.
 */
const parent = message('', { title: '화면이 꺼집니다' })
/**
 * Nine, one more than a draft's request takes in.
 */
const replies = [...Array(9).keys()].map((number) => message(`답 ${number}`))
const deleted = message('', { deleted_at: '2026-03-12T01:00:00Z' })

const chat = vi.fn<AiBridge['chat']>()
const question = () => chat.mock.lastCall?.[0].messages[0]?.content
beforeEach(() => {
  // The blanks around the text show who trims: the summary keeps them, the draft doesn't.
  chat.mockReset().mockResolvedValue({ ok: true, text: ' 초안 ', model: 'm' })
  // `threads` has no `aiReply`, which sends drafting down the path that builds its own request.
  standInApi({ ai: { chat }, threads: {} })
  useAppStore.setState({ channels: [{ slug: 'design', name: '디자인', visibility: 'public' }] })
})

it('sums up the whole thread without what was deleted', async () => {
  expect(await summarizeThread(parent, [...replies, deleted])).toEqual({ text: ' 초안 ' })
  expect(question()?.split('\n')).toEqual(['[원본 요청] lee: (본문 없음)', ...replies.map(({ body }) => `[답글] lee: ${body}`)])
})

it('asks for a reply with the channel, the latest replies and the user’s wish, where the server reads no threads', async () => {
  const { written, context } = await draftThreadReply(parent, [...replies, deleted], ' 짧게 ')
  expect(written).toEqual({ text: '초안' })
  // Counts all 9 undeleted replies, although the request itself carries 8.
  expect(context).toMatchObject({ channel_name: '디자인', retrieved_messages: 9, model: 'm' })
  const [channel, thread, wish] = question()?.split('\n\n') ?? []
  expect([channel, wish]).toEqual(['채널: 디자인\n채널 설명: 없음', '[추가 요청]\n짧게'])
  // `slice(1)` because '답 0', the oldest, falls out of the latest eight.
  expect(thread?.split('\n')).toEqual(['[원본 요청] lee: 화면이 꺼집니다', ...replies.slice(1).map(({ body }) => `[답글] lee: ${body}`)])
})

// Each row gives the assistant's answer, then the expected summary, then the expected draft. Blank
// text differs: the summary passes ' \n' on, while the draft trims it and reports an empty answer.
it.each<[AiAnswer | Error, object, object]>([
  [{ ok: true, text: ' \n' }, { text: ' \n' }, { text: '(빈 응답)' }],
  [{ ok: true }, { text: '(빈 응답)' }, { text: '(빈 응답)' }],
  [{ ok: false }, { error: 'AI 요약 실패' }, { error: 'AI 답변 생성에 실패했습니다.' }],
  [{ ok: false, error: '한도 초과' }, { error: '한도 초과' }, { error: '한도 초과' }],
  [
    new Error('fetch failed'),
    { error: '연결하지 못했습니다. 네트워크를 확인하거나 잠시 후 다시 시도해 주세요.' },
    { error: '연결 실패 — 네트워크 연결을 확인하세요.' },
  ],
])('tells what came of %j', async (answer, summary, draft) => {
  // A refusal arrives as a normal answer with `ok: false`; only a broken call rejects, and that
  // takes the catch branches.
  if (answer instanceof Error) chat.mockRejectedValue(answer)
  else chat.mockResolvedValue(answer)
  expect(await summarizeThread(parent, replies)).toEqual(summary)
  expect((await draftThreadReply(parent, replies, '')).written).toEqual(draft)
})
