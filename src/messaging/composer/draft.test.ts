// @vitest-environment happy-dom

import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createDraft, type OutgoingMessage } from './draft'

const create = vi.fn()
const uploadFile = vi.fn()

beforeEach(() => {
  sessionStorage.clear()
  create.mockReset().mockResolvedValue({})
  uploadFile.mockReset().mockImplementation(async ({ name }) => ({ url: `/${name}`, name, mime: '', size: 1 }))
  standInApi({ tasks: { create }, uploadFile })
})

/** An answer that comes when the test says so. */
function lateAnswer() {
  const settle = { resolve: () => {}, fail: () => {} }
  const answer = new Promise<void>((resolve, reject) => {
    settle.resolve = () => resolve()
    settle.fail = () => reject(new Error('offline'))
  })
  return { answer, ...settle }
}

/** A composer that can be led from one conversation to another. */
function openDraft(scope: string) {
  const draft = createDraft()
  let leave = draft.open(scope)
  const goTo = (next: string) => {
    leave()
    leave = draft.open(next)
  }
  return { draft, goTo, text: () => draft.getState().text }
}

async function attach(draft: ReturnType<typeof createDraft>, name: string) {
  await draft.tray.add([new File(['a'], name)])
  await vi.waitFor(() => expect(draft.tray.getAttachments()[0]?.uploading).toBe(false))
}

it.each([
  ['blank text', '  \n', false],
  ['text', ' 안녕 ', true],
  ['too long a text', 'a'.repeat(20_001), false],
  ['a text that is only too long by a space', `${'a'.repeat(20_000)} `, true],
])('sends %s (%j): %s', async (_, text, isSent) => {
  const { draft } = openDraft('main:design')
  const onSend = vi.fn(async (_: OutgoingMessage) => {})
  draft.write(text)
  await draft.submit({ channelSlug: 'design', onSend })
  expect(onSend.mock.calls.map(([message]) => message)).toEqual(isSent ? [{ body: text.trim(), attachments: [] }] : [])
})

it('sends a file without a text, but nothing while a file is not ready', async () => {
  const { draft } = openDraft('main:design')
  const onSend = vi.fn(async (_: OutgoingMessage) => {})
  const target = { channelSlug: 'design', onSend }
  const { answer, resolve } = lateAnswer()
  uploadFile.mockReturnValueOnce(answer.then(() => ({ url: '/1', name: '도면.pdf', mime: '', size: 1 })))
  await draft.tray.add([new File(['a'], '도면.pdf')])
  await draft.submit(target)
  expect(onSend).not.toHaveBeenCalled()
  resolve()
  await vi.waitFor(() => expect(draft.tray.getAttachments()[0]?.uploading).toBe(false))
  await draft.submit(target)
  expect(onSend.mock.lastCall?.[0]).toMatchObject({ body: '', attachments: [{ name: '도면.pdf' }] })
})

it('gives text and files back as they were when nothing was sent', async () => {
  const { draft, text } = openDraft('main:design')
  const { answer, fail } = lateAnswer()
  await attach(draft, '도면.pdf')
  draft.write(' 도면입니다 ')
  const submitting = draft.submit({ channelSlug: 'design', onSend: () => answer })
  expect([text(), draft.tray.getAttachments(), draft.getState().isSending]).toEqual(['', [], true])
  fail()
  expect(await submitting).toBe(true)
  expect([text(), draft.getState().isSending]).toEqual([' 도면입니다 ', false])
  expect(draft.tray.getAttachments()).toHaveLength(1)
})

it('keeps what is typed with its conversation or thread', () => {
  const { draft, goTo, text } = openDraft('thread:1')
  draft.write('첫 스레드에')
  goTo('thread:2')
  expect(text()).toBe('')
  goTo('thread:1')
  expect(text()).toBe('첫 스레드에')
})

it('leaves another conversation alone when a send fails late, and keeps the text for its own', async () => {
  const { draft, goTo, text } = openDraft('main:design')
  const { answer, fail } = lateAnswer()
  draft.write('디자인 글')
  const submitting = draft.submit({ channelSlug: 'design', onSend: () => answer })
  goTo('main:sales')
  goTo('main:design')
  draft.write('그다음 글')
  goTo('main:sales')
  draft.write('영업 글')
  fail()
  expect(await submitting).toBe(false)
  expect(text()).toBe('영업 글')
  goTo('main:design')
  expect(text()).toBe('디자인 글\n그다음 글')
})

it('does not bring back a restored text that was sent meanwhile', async () => {
  const { draft, goTo, text } = openDraft('main:design')
  draft.write('한 번만')
  goTo('main:sales')
  goTo('main:design')
  await draft.submit({ channelSlug: 'design', onSend: async () => {} })
  goTo('main:sales')
  goTo('main:design')
  expect(text()).toBe('')
})

it.each([
  ['created', true, ''],
  ['not created', false, '/할일 전화'],
])('offers the command of a task that was %s while elsewhere again: %s', async (_, isCreated, left) => {
  const { draft, goTo, text } = openDraft('main:design')
  const { answer, resolve, fail } = lateAnswer()
  create.mockReturnValue(answer)
  const onSend = vi.fn(async (_: OutgoingMessage) => {})
  draft.write('/할일 전화')
  const submitting = draft.submit({ channelSlug: 'design', onSend })
  goTo('main:sales')
  draft.write('영업 글')
  if (isCreated) resolve()
  else fail()
  await submitting
  expect(text()).toBe('영업 글')
  expect(onSend).toHaveBeenCalledTimes(isCreated ? 1 : 0)
  goTo('main:design')
  expect(text()).toBe(left)
})

it('hands an approval command to the approval tool and keeps the files', async () => {
  const { draft, text } = openDraft('main:design')
  await attach(draft, '영수증.pdf')
  draft.write('/기안 다음주 연차')
  await draft.submit({ channelSlug: 'design', onSend: async () => {} })
  expect(text()).toBe('')
  expect(draft.tray.getAttachments()).toHaveLength(1)
  expect(useAppStore.getState()).toMatchObject({ currentPlugin: 'approval', pluginInitArg: { arg: { aiText: '다음주 연차' } } })
})

it.each([
  ['is taken away again, and what was typed meanwhile stays', '세 시에\n봐요', '봐요'],
  ['stays once the user has worked on it', '네 시에\n봐요', '네 시에\n봐요'],
])('takes text during a send; one that failed comes back in front, and at its late echo %s', async (_, written, left) => {
  const { draft, text } = openDraft('main:design')
  const late = lateAnswer()
  const onSend = vi.fn((_message: OutgoingMessage, _onLateEcho?: () => void) => late.answer)
  draft.write('세 시에')
  const sending = draft.submit({ channelSlug: 'design', onSend })
  expect(draft.getState()).toMatchObject({ isSending: true, isLocked: false })
  draft.write('봐요')
  await draft.submit({ channelSlug: 'design', onSend })
  late.fail()
  await sending
  expect(onSend).toHaveBeenCalledOnce()
  expect(text()).toBe('세 시에\n봐요')

  draft.write(written)
  onSend.mock.calls[0]?.[1]?.()
  expect(text()).toBe(left)
})
