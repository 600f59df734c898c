// @vitest-environment happy-dom

import { beforeEach, expect, it, vi } from 'vitest'
import { admitDrafts } from '~/foundation/drafts/drafts'
import { useAppStore } from '~/foundation/store/app-store'
import { announceUserChange } from '~/foundation/store/user-change'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { draftOf, type OutgoingMessage, type SendMessage } from './draft'

const create = vi.fn()
const uploadFile = vi.fn()

beforeEach(() => {
  // Empties the map of drafts, so a scope used by two tests gets a new Draft in each.
  announceUserChange()
  admitDrafts()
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
  // Copied after the executor has run, so the caller gets the real functions and not the
  // placeholders.
  return { answer, ...settle }
}

/** A field that can be led from one conversation to another. */
function openField(scope: string) {
  let draft = draftOf(scope)
  let leave = draft.open()
  const goTo = (next: string) => {
    // Leaving lets a draft out of the map unless it is sending or holds files; its text is read
    // from the stored draft when a field opens again.
    leave()
    draft = draftOf(next)
    leave = draft.open()
  }
  const submit = (onSend: SendMessage) => draft.submit({ conversationKey: 'design', onSend })
  const files = () => draft.tray.getAttachments().map(({ uploaded }) => uploaded?.name)
  // `add` returns nothing, so awaiting `attach` does not wait for the upload; tests that need the
  // file ready wait until its name shows in `files`.
  const attach = (name: string) => draft.tray.add([new File(['a'], name)])
  return { goTo, submit, attach, files, write: (text: string) => draft.write(text), getState: () => draft.getState() }
}

// The limit holds for the trimmed text: 20,000 letters and a space count as 20,000 and go out,
// 20,001 letters do not.
it.each([
  ['blank text', '  \n', false],
  ['text', ' 안녕 ', true],
  ['too long a text', 'a'.repeat(20_001), false],
  ['a text that is only too long by a space', `${'a'.repeat(20_000)} `, true],
])('sends %s (%j): %s', async (_, text, isSent) => {
  const field = openField('main:design')
  const onSend = vi.fn(async (_: OutgoingMessage) => {})
  field.write(text)
  await field.submit(onSend)
  expect(onSend.mock.calls.map(([message]) => message)).toEqual(isSent ? [{ body: text.trim(), attachments: [] }] : [])
})

it('keeps the token that signs the user in out of the addresses they send', async () => {
  // An address holds the token 'a+b' as a%2Bb, so it has to be found in that form, with the other
  // parameters left alone.
  Object.assign(useAppStore.getState(), { settings: { client_token: 'a+b' } })
  const field = openField('main:design')
  const onSend = vi.fn(async (_: OutgoingMessage) => {})
  field.write('도면 https://talk.test/uploads/a.png?token=a%2Bb&w=1')
  await field.submit(onSend)
  expect(onSend.mock.lastCall?.[0].body).toBe('도면 https://talk.test/uploads/a.png?w=1')
})

it('sends a file without a text, but nothing while a file is not ready', async () => {
  const field = openField('main:design')
  const onSend = vi.fn(async (_: OutgoingMessage) => {})
  const { answer, resolve } = lateAnswer()
  uploadFile.mockReturnValueOnce(answer.then(() => ({ url: '/1', name: '도면.pdf', mime: '', size: 1 })))
  await field.attach('도면.pdf')
  // Stopped on two counts: there is neither text nor record yet, and a chip that is uploading
  // blocks sending.
  await field.submit(onSend)
  expect(onSend).not.toHaveBeenCalled()
  resolve()
  await vi.waitFor(() => expect(field.files()).toEqual(['도면.pdf']))
  await field.submit(onSend)
  expect(onSend.mock.lastCall?.[0]).toMatchObject({ body: '', attachments: [{ name: '도면.pdf' }] })
})

it('gives text and files back as they were when nothing was sent', async () => {
  const field = openField('main:design')
  const { answer, fail } = lateAnswer()
  await field.attach('도면.pdf')
  await vi.waitFor(() => expect(field.files()).toEqual(['도면.pdf']))
  field.write(' 도면입니다 ')
  const submitting = field.submit(() => answer)
  // `submit` runs as far as the wait for the answer before it returns, so text and files are
  // already out of the field.
  expect([field.getState(), field.files()]).toEqual([{ text: '', isSending: true, isLocked: false }, []])
  fail()
  await submitting
  // The text comes back as typed, with its spaces; the trimmed one was just for sending.
  expect([field.getState(), field.files()]).toEqual([{ text: ' 도면입니다 ', isSending: false, isLocked: false }, ['도면.pdf']])
})

it('keeps text and files with their conversation or thread, where an upload goes on meanwhile', async () => {
  const field = openField('thread:1')
  const { answer, resolve } = lateAnswer()
  uploadFile.mockReturnValueOnce(answer.then(() => ({ url: '/1', name: '도면.pdf', mime: '', size: 1 })))
  field.write('첫 스레드에')
  await field.attach('도면.pdf')
  // The chip keeps the draft of thread:1 in the map, so on return its tray is the same one and has
  // taken the upload's result.
  field.goTo('thread:2')
  expect([field.getState().text, field.files()]).toEqual(['', []])
  resolve()
  await answer
  field.goTo('thread:1')
  await vi.waitFor(() => expect([field.getState().text, field.files()]).toEqual(['첫 스레드에', ['도면.pdf']]))
})

it('leaves another conversation alone when a send fails late, and keeps text and files for its own', async () => {
  const field = openField('main:design')
  const { answer, fail } = lateAnswer()
  await field.attach('도면.pdf')
  await vi.waitFor(() => expect(field.files()).toEqual(['도면.pdf']))
  field.write('디자인 글')
  const submitting = field.submit(() => answer)
  field.goTo('main:sales')
  // A send under way keeps the draft in the map, so this is the same Draft, with the field open
  // for a next text.
  field.goTo('main:design')
  field.write('그다음 글')
  field.goTo('main:sales')
  field.write('영업 글')
  fail()
  await submitting
  expect([field.getState().text, field.files()]).toEqual(['영업 글', []])
  field.goTo('main:design')
  expect([field.getState().text, field.files()]).toEqual(['디자인 글\n그다음 글', ['도면.pdf']])
})

it('gives the next user nothing of a message that fails after the sign-out', async () => {
  const field = openField('main:design')
  const { answer, fail } = lateAnswer()
  field.write('디자인 글')
  const submitting = field.submit(() => answer)
  field.goTo('main:sales')
  announceUserChange()
  admitDrafts()
  const next = openField('main:design')
  fail()
  await submitting
  expect(next.getState()).toEqual({ text: '', isSending: false, isLocked: false })
  // Writing shows in the state through `follow`, which runs for drafts in the map. The ended send
  // must not take the new user's draft out of it, or this text would not appear.
  next.write('그다음 글')
  expect(next.getState().text).toBe('그다음 글')
})

// A task command stays written while it runs. Creation takes it away and sends one message;
// failure leaves it, to be tried again.
it.each([
  ['created', true, ''],
  ['not created', false, '/할일 전화'],
])('offers the command of a task that was %s while elsewhere again: %s', async (_, isCreated, left) => {
  const field = openField('main:design')
  const { answer, resolve, fail } = lateAnswer()
  create.mockReturnValue(answer)
  const onSend = vi.fn(async (_: OutgoingMessage) => {})
  field.write('/할일 전화')
  const submitting = field.submit(onSend)
  field.goTo('main:sales')
  field.write('영업 글')
  if (isCreated) resolve()
  else fail()
  await submitting
  expect(field.getState().text).toBe('영업 글')
  expect(onSend).toHaveBeenCalledTimes(isCreated ? 1 : 0)
  field.goTo('main:design')
  expect(field.getState()).toEqual({ text: left, isSending: false, isLocked: false })
})

it('hands an approval command to the approval tool and keeps the files', async () => {
  const field = openField('main:design')
  await field.attach('영수증.pdf')
  await vi.waitFor(() => expect(field.files()).toEqual(['영수증.pdf']))
  field.write('/기안 다음주 연차')
  await field.submit(async () => {})
  // The approval branch returns before the tray is taken, so the files wait for the next message.
  expect([field.getState().text, field.files()]).toEqual(['', ['영수증.pdf']])
  expect(useAppStore.getState()).toMatchObject({ currentPlugin: 'approval', pluginInitArg: { arg: { aiText: '다음주 연차' } } })
})

it.each([
  ['is taken away again, and what was typed meanwhile stays', '세 시에\n봐요', '봐요'],
  ['stays once the user has worked on it', '네 시에\n봐요', '네 시에\n봐요'],
])('takes text during a send; one that failed comes back in front, and at its late echo %s', async (_, written, left) => {
  const field = openField('main:design')
  const late = lateAnswer()
  const onSend = vi.fn((_message: OutgoingMessage, _onLateEcho?: () => void) => late.answer)
  field.write('세 시에')
  const sending = field.submit(onSend)
  expect(field.getState()).toMatchObject({ isSending: true, isLocked: false })
  field.write('봐요')
  // Returns at once because a send is under way; the text stays in the field.
  await field.submit(onSend)
  late.fail()
  await sending
  expect(onSend).toHaveBeenCalledOnce()
  expect(field.getState().text).toBe('세 시에\n봐요')

  field.write(written)
  // Called after the rejection, as it does nothing before the text is given back. '세 시에' is 4
  // characters: if the text still begins with that line, 5 are cut, break included, and '봐요' is
  // left. '네 시에' does not match, so nothing is cut.
  onSend.mock.calls[0]?.[1]?.()
  expect(field.getState().text).toBe(left)
})
