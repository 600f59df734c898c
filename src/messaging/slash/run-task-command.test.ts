/*
 * Runs the task command from its text to the created task and the message to the conversation,
 * with the bridge calls and both callbacks mocked. The toasts are real and are read back as level
 * and message, so they are cleared before each test. The default mocks let the creation and the
 * message succeed and find no user.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { announceUserChange } from '~/foundation/store/user-change'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { runTaskCommand } from './run-task-command'

const create = vi.fn()
const searchUsers = vi.fn()
const onSend = vi.fn()
const onCreated = vi.fn()

beforeEach(() => {
  clearToasts()
  create.mockReset().mockResolvedValue({})
  searchUsers.mockReset().mockResolvedValue([])
  onSend.mockReset().mockResolvedValue(undefined)
  onCreated.mockReset()
  standInApi({ tasks: { create }, searchUsers })
})

const run = (command: string, conversationKey: string | null = 'design') => runTaskCommand(command, { conversationKey, onSend, onCreated })
const notices = () => getToasts().map(({ level, message }) => `${level}: ${message}`)
const people = (...tags: string[]) => tags.map((user_tag) => ({ user_tag }))

// Full tags, those with an @, push out short ones, so kimchi is dropped and one match is left.
// Among several full tags, the one whose short form equals the typed word wins.
it.each([
  ['the only match', people('kim@corp.kr', 'kimchi'), 'kim@corp.kr'],
  ['the exact one of several', people('kimberly@corp.kr', 'kim@corp.kr'), 'kim@corp.kr'],
  ['a short tag where there is no full one', people('kim'), 'kim'],
])('gives the task to %s', async (_, found, tag) => {
  searchUsers.mockResolvedValue(found)
  expect(await run('/요청 @kim 보고서 검토')).toBe(true)
  expect(create).toHaveBeenCalledWith({ title: '보고서 검토', assignee_tag: tag, channel_slug: 'design' })
  expect(onSend).toHaveBeenCalledWith({ body: `[요청] @${tag} → 보고서 검토`, attachments: [] })
  expect(notices()).toEqual([])
})

// With four matches the notice names the first three only.
it.each([
  ['nobody is found', people(), 'warn: "kim" 와 일치하는 사용자가 없습니다.'],
  [
    'several are found',
    people('kima@x', 'kimb@x', 'kimc@x', 'kimd@x'),
    'warn: "kim" 와 일치하는 사용자가 여럿 (kima@x, kimb@x, kimc@x…). 정확한 user_tag 를 입력해 주세요.',
  ],
])('creates nothing when %s', async (_, found, notice) => {
  searchUsers.mockResolvedValue(found)
  expect(await run('/요청 @kim 보고서')).toBe(false)
  expect(create).not.toHaveBeenCalled()
  expect(notices()).toEqual([notice])
})

it('keeps the name as typed when people cannot be searched', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // A failed search is no reason to refuse: the typed word goes on as the assignee.
  searchUsers.mockRejectedValue(new Error('HTTP 503'))
  await run('/요청 @kim 보고서')
  expect(create).toHaveBeenCalledWith(expect.objectContaining({ assignee_tag: 'kim' }))
})

it('tells the person of a direct conversation, whose key the task carries', async () => {
  await run('/할일 전화', 'dm:kim@corp.kr')
  expect(create).toHaveBeenCalledWith({ title: '전화', channel_slug: 'dm:kim@corp.kr' })
  expect(onSend).toHaveBeenCalledOnce()
})

// A message goes only to the conversation the command was typed in. A different channel in the
// command, or a null key, leads to a success notice instead.
it.each([
  ['/할일 전화 #sales', 'design', 'success: 할일 생성됨 — 본인에게: 전화 (#sales 채널 메시지는 수동으로 보내주세요)'],
  ['/할일 전화', null, 'success: 할일 생성됨 — 본인에게: 전화'],
])('tells nobody else about "%s" typed in %s', async (command, conversationKey, notice) => {
  expect(await run(command, conversationKey)).toBe(true)
  expect(onSend).not.toHaveBeenCalled()
  expect(notices()).toEqual([notice])
})

it('gives the text up once the task exists, and not before', async () => {
  create.mockRejectedValueOnce(new Error('한도 초과'))
  expect(await run('/할일 전화')).toBe(false)
  expect(onCreated).not.toHaveBeenCalled()
  expect(notices()).toEqual(['error: 할일 생성 실패: 한도 초과'])

  // The task exists by now, so a failed message still answers true; false would keep the text and
  // invite a second task. The earlier creation error is missing from the notices because the
  // successful creation took it back.
  onSend.mockRejectedValue(new Error('HTTP 500'))
  expect(await run('/할일 전화 걸기')).toBe(true)
  expect(onCreated).toHaveBeenCalled()
  expect(notices()).toEqual(['warn: 할일은 생성됐지만 채널 메시지 발송 실패: HTTP 500'])
})

// The number is how often create may have been called: 0 when the user changes during the lookup,
// 1 when it happens during the creation itself. In both cases neither a message nor a notice
// follows.
it.each([
  ['a name is looked up', searchUsers, 0],
  ['the task is created', create, 1],
])('does nothing more for whoever signs out while %s', async (_, request, created) => {
  searchUsers.mockResolvedValue(people('kim@corp.kr'))
  // Replaces the answer set above when the lookup is the request under test. The returned people
  // matter only there, as the result of create is not used.
  request.mockImplementation(async () => {
    announceUserChange()
    return people('kim@corp.kr')
  })
  await run('/요청 @kim 보고서')
  expect([create.mock.calls.length, onSend.mock.calls.length, notices()]).toEqual([created, 0, []])
})
