import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { admitDrafts } from '~/foundation/drafts/drafts'
import { announceUserChange } from '~/foundation/store/user-change'
import { getToasts, toast } from '~/foundation/toast/toast'
import { otherWindow } from '~/foundation/window/testing/other-window'
import { ApiError } from '~/platform/bridge/errors'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { readMailAccount, readMailMessage } from '~/platform/bridge/tool-records/mail'
import { type MailDraft, type MailSendRequest, readMailDraft } from '~/platform/bridge/tool-records/mail-writing'
import { addressesOf, parseAddressList } from '../../recipients/addresses'
import type { ComposeTarget } from '../compose-target'
import { writtenElsewhereText } from '../own-versions'
import { draftsSaved, keptMailOf, saveLeftMails, unsavedVersionOf } from '../unsaved-mails'
import { draftWritten } from './drafts'
import { type ComposeSession, createComposeSession } from './session'

const account = mustRead(readMailAccount, { id: 'a', email: 'Me@firm.example', special: { drafts: 'Drafts' } })
/**
 * Built to collide: the reply address differs from the sender and turns up again in cc as `DESK@`,
 * `One@` and `one@` are the same person, and the references already hold the mail's own id.
 */
const source = mustRead(readMailMessage, {
  uid: 7,
  subject: 'RE: 견적',
  from: { addr: 'sender@b.example' },
  reply_to: { addr: 'desk@b.example' },
  to: [{ addr: 'me@firm.example' }, { addr: 'One@b.example' }],
  cc: [{ addr: 'one@b.example' }, { addr: 'DESK@b.example' }, { addr: 'two@b.example' }],
  message_id: '<2>',
  references: ['<2>', '<1>'],
})
const channels = (...names: string[]) => names.map((name) => ({ slug: name, name, kind: 'channel' as const }))
/**
 * The least that lets a send pass: a recipient, a subject and a channel. Cases that expect a
 * refusal spread one fault over it.
 */
const ready = { to: parseAddressList('a@b.example'), subject: '제목', targets: channels('가') }

/**
 * The session is already open when this returns, because `close` is the function that
 * `session.open()` hands back. By default each save answers with the id `d`, and `get` answers
 * without a draft, so there is no stored version to compare with.
 */
function open(target: ComposeTarget = { mode: 'new' }, from = account) {
  const notify = vi.fn()
  const save = vi.fn(async (_draft: MailDraft) => ({ draft_id: 'd' }))
  const send = vi.fn(async (_request: MailSendRequest) => ({}))
  const remove = vi.fn(async () => ({}))
  const linkResult = vi.fn(async () => ({}))
  // The wide return type lets a case answer without `notification_id`, which counts as an
  // unconfirmed card.
  const sendMessage = vi.fn(async (): Promise<{ notification_id?: string }> => ({ notification_id: 'n' }))
  const card = { createFromDraft: async () => ({ card_id: 'c' }) }
  // This promise does not settle, so a forwarded file stays on its way for as long as the case
  // runs.
  const attachment = { stage: () => new Promise<never>(() => {}) }
  const getSettings = vi.fn(async () => ({ server_url: 'https://chat.example', client_token: 'secret' }))
  const get = vi.fn(async (_id: string): Promise<unknown> => ({}))
  const drafts = { save, get, delete: remove }
  standInApi({ getSettings, sendMessage, mail: { drafts, message: { send }, card, attachment, channelLog: { linkResult } } })
  const session = createComposeSession(target, from, notify)
  return { session, close: session.open(), notify, save, get, send, remove, linkResult, sendMessage, getSettings }
}

/**
 * Ten seconds of fake time, long enough for further edits, a close or a send to fall into a
 * running save.
 */
const slowSave = () => new Promise<{ draft_id: string }>((resolve) => setTimeout(resolve, 10_000, { draft_id: 'd' }))

beforeEach(() => void vi.useFakeTimers())
// Going back to real timers also drops what is still scheduled on the fake clock, so a pending
// autosave cannot fire in the next case.
afterEach(() => void vi.useRealTimers())

// The reply goes to `desk`, not to the sender. Of the other addresses `me` is the user, the second
// `one` is a repeat and `DESK` is already in to, which leaves `one` and `two` for cc. The old
// `RE:` stays in the subject behind a new `Re:`.
test('a reply to all goes to the reply address and to everybody else once, in its thread', async () => {
  const { session, send } = open({ mode: 'replyAll', source })
  // A reply needs a channel as well before `send` lets it out.
  session.edit({ targets: channels('가') })
  await session.send()
  expect(send.mock.lastCall?.[0]).toMatchObject({
    to: ['desk@b.example'],
    cc: ['one@b.example', 'two@b.example'],
    subject: 'Re: RE: 견적',
    in_reply_to: '<2>',
    references: ['<2>', '<1>'],
  })
})

// Answering an own mail means writing on to its recipients, with the user's address left out. In
// the last row the user is the only recipient and is kept, since the reply would otherwise have
// nobody to go to.
test.each([
  ['reply', [{ addr: 'One@b.example' }, { addr: 'me@firm.example' }], ['one@b.example'], []],
  ['replyAll', [{ addr: 'One@b.example' }], ['one@b.example'], ['desk@b.example', 'two@b.example']],
  ['reply', [{ addr: 'me@firm.example' }], ['me@firm.example'], []],
] as const)('a %s to an own mail to %j goes on to those it went to', (mode, to, toRow, ccRow) => {
  // Without a reply address the sender alone tells that the mail is the user's own.
  const own = { ...source, from: { name: '', addr: 'Me@firm.example' }, reply_to: null, to: to.map((one) => ({ name: '', ...one })) }
  const { form } = open({ mode, source: own }).session.getState()
  expect([addressesOf(form.to), addressesOf(form.cc)]).toEqual([toRow, ccRow])
})

test('a mail is untouched until its user puts something into it, be it a tick', async () => {
  const { session } = open({ mode: 'reply', source })
  // Long enough for the autosave of a reply, which happens without an edit and must not count as
  // the user's work.
  await vi.advanceTimersByTimeAsync(3000)
  // Writing back the same value leaves the form object as it was, and `isEdited` is set only when
  // that object is replaced.
  session.edit({ quoted: session.getState().form.quoted })
  expect(session.isUntouched()).toBe(true)
  // `noChannel` is not among the fields a draft keeps, so the tick calls for no save, yet it
  // replaces the form and so counts as an edit.
  session.edit({ noChannel: true })
  expect(session.isUntouched()).toBe(false)
})

test('a forward waits for the file that comes with it once something was written', () => {
  const { session } = open({ mode: 'forward', source: mustRead(readMailMessage, { ...source, attachments: [{ partId: '1' }] }) })
  // The forwarded file counts as a batch but not as an upload of the user. Before the first edit,
  // closing would lose nothing of the user's, so the mail neither waits nor counts as touched.
  expect([session.awaitsFiles(), session.isUntouched()]).toEqual([false, true])
  session.edit({ subject: '견적 전달' })
  expect(session.awaitsFiles()).toBe(true)
})

test('a mail waits for each of its files, also when one that was added later is there first', async () => {
  const { session, send } = open()
  const uploads = new Map<string, () => void>()
  // Keeps the resolver of each upload under its file name, so that the case can decide which file
  // arrives first.
  api.uploadFile = (file) => {
    const name = ('name' in file && file.name) || ''
    return new Promise((resolve) => uploads.set(name, () => resolve({ url: `/uploads/${name}`, name, mime: '', size: 1 })))
  }
  const arrive = (name: string) => {
    uploads.get(name)?.()
    return vi.advanceTimersByTimeAsync(0)
  }
  session.edit(ready)
  // Two calls make two batches that run side by side. One call with both files would take them one
  // after the other, and `small` could not overtake.
  for (const name of ['large', 'small']) void session.addFiles([new File(['.'], name)])
  // Both uploads must have been requested first: `arrive` skips a name without a resolver
  // silently, and the file would then not come at all.
  await vi.waitFor(() => expect(uploads.size).toBe(2))
  await arrive('small')
  // One of two batches is done, so `uploading` is still true. Were it cleared by the first batch
  // to end, the mail would leave without `large`.
  expect(await session.send()).toBe(false)
  await arrive('large')
  await session.send()
  // Attachments stand in the order of their arrival, not in the order they were added.
  expect(send.mock.calls[0]?.[0].attachments).toMatchObject([{ name: 'small' }, { name: 'large' }])
})

describe('drafts', () => {
  test('are saved after a pause, not while empty or composing', async () => {
    const { session, save } = open()
    // An empty new mail is not saved, however long it stays open.
    await vi.advanceTimersByTimeAsync(5000)
    session.edit({ subject: '가' })
    // Two seconds are shorter than the pause before an autosave, so the save is still pending when
    // the composition begins and has to be held back until it ends.
    await vi.advanceTimersByTimeAsync(2000)
    session.setComposing(true)
    await vi.advanceTimersByTimeAsync(5000)
    expect(save).not.toHaveBeenCalled()
    session.setComposing(false)
    await vi.advanceTimersByTimeAsync(5000)
    expect(save.mock.calls).toMatchObject([[{ subject: '가', draft_id: null }]])
  })

  const change = { subject: '가나' }
  // Each row gives the edit, a step to take before the window closes, and the saves that closing
  // may cause. The second row shows that a half-typed recipient is kept along with the finished
  // addresses, so it is not lost with the window.
  test.each<[string, object, ((session: ComposeSession) => void) | undefined, object[]]>([
    ['its last changes', change, undefined, [{ subject: '가나', draft_id: 'd' }]],
    ['a name that is no address yet', { toText: '민수' }, undefined, [{ to: ['desk@b.example', '민수'] }]],
    ['nothing without a change', {}, undefined, []],
    ['nothing that was given up', change, (session) => session.giveUp(), []],
    ['nothing for the next user', change, announceUserChange, []],
  ])('closing saves %s', async (_what, edited, before, saved) => {
    const { session, save, close } = open({ mode: 'reply', source })
    await vi.advanceTimersByTimeAsync(3000)
    // The reply has already been saved once by now. Clearing the calls leaves the later ones to be
    // counted, while the draft keeps its id `d`.
    save.mockClear()
    session.edit(edited)
    before?.(session)
    close()
    await vi.advanceTimersByTimeAsync(5000)
    expect(save.mock.calls).toMatchObject(saved.map((draft) => [draft]))
  })

  // The save that was already running is the one call allowed. The last edit, the mail itself and
  // any notice belong to a user who has signed out, so none of them may follow once that save
  // answers.
  test.each(['close', 'send'] as const)('%s during a save lets nothing out, and says nothing, for the next user', async (ending) => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined)
    const { session, save, send, notify, close } = open()
    save.mockImplementationOnce(slowSave)
    session.edit(ready)
    void session.saveDraft()
    // Moving the clock by nothing lets the pending promises run, so that the slow save has really
    // begun before the next edit.
    await vi.advanceTimersByTimeAsync(0)
    session.edit({ subject: '마지막' })
    if (ending === 'close') close()
    else void session.send()
    announceUserChange()
    await vi.advanceTimersByTimeAsync(20_000)
    admitDrafts()
    expect([save.mock.calls.length, send.mock.calls, notify.mock.calls]).toEqual([1, [], []])
  })

  // The running save cannot be taken back, but its answer after ten seconds must not put the mail
  // among those that are saved later.
  test('what was given up during a save does not come back', async () => {
    const { session, save, close } = open()
    save.mockImplementationOnce(slowSave)
    session.edit({ subject: '가' })
    void session.saveDraft()
    session.giveUp()
    close()
    await vi.advanceTimersByTimeAsync(10_000)
    await saveLeftMails()
    expect(save).toHaveBeenCalledOnce()
  })

  test('what could not be saved before the window went is saved later, once', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined)
    const { session, save, close } = open()
    save.mockRejectedValueOnce(new Error('끊김'))
    session.edit({ subject: '가', body: '<p>나</p>' })
    // The window is still open here, so the mail is not yet one that was left behind, and this
    // call saves nothing.
    await saveLeftMails()
    expect(save).not.toHaveBeenCalled()
    close()
    await vi.advanceTimersByTimeAsync(0)
    // The first call repeats the save that failed on closing, and the second finds nothing left to
    // do. Together with the failed attempt that makes two requests.
    await saveLeftMails()
    await saveLeftMails()
    expect(save.mock.calls).toMatchObject([[{ subject: '가' }], [{ subject: '가', body: '나', body_html: '<p>나</p>' }]])
  })

  test('a draft is opened again with the words that could not be saved, and giving up what follows keeps them', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined)
    const stored = mustRead(readMailDraft, { draft_id: 'd', subject: '가' })
    const left = open({ mode: 'new', draft: stored })
    left.save.mockRejectedValueOnce(new Error('끊김'))
    left.session.edit({ subject: '가나' })
    // While its window is open a draft has no unsaved version; it gets one only after the save on
    // closing has failed.
    expect(await unsavedVersionOf(stored)).toBeUndefined()
    left.close()
    await vi.advanceTimersByTimeAsync(0)

    // The unsaved version is spread over the stored draft, so the new window starts from `가나` and
    // not from the older `가`.
    const again = open({ mode: 'new', draft: stored, ...(await unsavedVersionOf(stored)) })
    expect(again.session.getState().form.subject).toBe('가나')
    again.session.edit({ subject: '' })
    // Giving up drops only what was changed in this window. The words it was opened with were
    // never saved, so they must still reach the server.
    again.session.giveUp()
    again.close()
    await saveLeftMails()
    expect(again.save.mock.calls).toMatchObject([[{ subject: '가나', draft_id: 'd' }]])
  })

  test('without a drafts folder a mail that was written, and no other, is there again until it is sent', async () => {
    // An account id of its own keeps the mail of this case apart from those kept for other
    // accounts.
    const pop3 = { ...account, id: 'pop3', special: {} }
    const written = open({ mode: 'new' }, pop3)
    written.session.edit(ready)
    await vi.advanceTimersByTimeAsync(3000)
    written.session.edit({ subject: '마지막' })
    written.close()
    // An untouched reply that closes later must not take the place of the written mail.
    const untouched = open({ mode: 'reply', source }, pop3)
    await vi.advanceTimersByTimeAsync(3000)
    untouched.close()
    await saveLeftMails()

    const again = open({ mode: 'new', ...(await keptMailOf('pop3')) }, pop3)
    expect(again.session.getState()).toMatchObject({ draftId: 'd', form: { subject: '마지막' } })
    again.session.edit({ subject: '버릴 제목' })
    // What was kept before this window opened outlives the giving up, so the next window shows
    // `마지막` again.
    again.session.giveUp()
    again.close()
    const last = open({ mode: 'new', ...(await keptMailOf('pop3')) }, pop3)
    expect(last.session.getState().form.subject).toBe('마지막')
    // Channels are not among the fields a draft keeps, so they have to be chosen again before the
    // mail can go.
    last.session.edit({ targets: channels('가') })
    await last.session.send()
    last.close()
    expect(await keptMailOf('pop3')).toBeUndefined()
  })

  test('without a drafts folder, a mail that was opened again outlives the slow save of its closed window', async () => {
    const pop3 = { ...account, id: 'slow', special: {} }
    const closed = open({ mode: 'new' }, pop3)
    // The save starts within the first three seconds and answers ten seconds later, when the
    // second window has already come and gone. Its late answer must not replace or remove the
    // newer mail.
    closed.save.mockImplementation(slowSave)
    closed.session.edit({ subject: '가' })
    await vi.advanceTimersByTimeAsync(3000)
    closed.close()
    const again = open({ mode: 'new', ...(await keptMailOf('slow')) }, pop3)
    again.session.edit({ subject: '가나' })
    // Just short of the autosave, so it is the closing that has to bring the last words over.
    await vi.advanceTimersByTimeAsync(2900)
    again.close()
    await vi.advanceTimersByTimeAsync(10_000)
    expect((await keptMailOf('slow'))?.draft.subject).toBe('가나')
  })

  // Once another window has written, this one lets go of the draft's id. Its next save makes a
  // draft of its own, and the mail is sent from that one, so the other window's version stays
  // where it is.
  test('a draft that another window has written on since is neither overwritten, deleted nor sent away with the older one', async () => {
    const { session, save, send } = open({ mode: 'new', draft: mustRead(readMailDraft, { draft_id: 'd', subject: '가' }) })
    await vi.advanceTimersByTimeAsync(3000)
    otherWindow(draftWritten).send({ draftId: 'd' })
    // The news from the other window arrives asynchronously, so the id does not disappear at once.
    await vi.waitFor(() => expect(session.getState().draftId).toBeNull())
    save.mockResolvedValue({ draft_id: 'own' })
    session.edit(ready)
    await vi.advanceTimersByTimeAsync(3000)
    expect(save.mock.lastCall?.[0]).toMatchObject({ draft_id: null })
    await session.send()
    expect(send.mock.lastCall?.[0].draft_id).toBe('own')
  })

  // The first save starts about three seconds in and runs for ten, while the edits come at 0, 3.5
  // and 7 seconds. A second save sent meanwhile would still have no id and would make a second
  // draft. Instead one save follows, with the id `d` and the last subject.
  test('a save that falls due during another waits for its id and goes with the newest state', async () => {
    const { session, save } = open()
    save.mockImplementationOnce(slowSave)
    for (const subject of ['가', '가나', '가나다']) {
      session.edit({ subject })
      await vi.advanceTimersByTimeAsync(3500)
    }
    await vi.advanceTimersByTimeAsync(5000)
    expect(save.mock.calls).toMatchObject([[{ draft_id: null }], [{ draft_id: 'd', subject: '가나다' }]])
  })

  test.each(['send', 'deleteDraft'] as const)('%s waits for a running save, and none follows', async (ending) => {
    const { session, save, send, remove } = open()
    save.mockImplementation(slowSave)
    session.edit(ready)
    void session.saveDraft()
    // This second save has to wait behind the first, and the send or the deletion must drop it: a
    // save that followed would bring the draft back.
    void session.saveDraft()
    void session[ending]()
    await vi.advanceTimersByTimeAsync(30_000)
    expect(save).toHaveBeenCalledOnce()
    if (ending === 'send') expect(send.mock.lastCall?.[0].draft_id).toBe('d')
    else expect(remove).toHaveBeenCalledWith('d')
  })

  // Two saves fail, one by the clock and one by the button, and only the second leads to a notice.
  test('only a save by the button tells of its failure', async () => {
    const { session, save, notify } = open({ mode: 'reply', source })
    vi.spyOn(console, 'warn').mockImplementation(() => undefined)
    save.mockRejectedValue(new Error('가득 참'))
    await vi.advanceTimersByTimeAsync(3000)
    await session.saveDraft()
    expect(save).toHaveBeenCalledTimes(2)
    expect(notify.mock.calls).toEqual([['임시저장 실패: 가득 참', 'error']])
  })

  test('the notice of a failed save goes once the mail is saved, also after its window has closed', async () => {
    const { session, save, notify, close } = open()
    notify.mockImplementation(toast)
    session.edit({ subject: '가' })
    save.mockRejectedValueOnce(new Error('가득 참')).mockRejectedValueOnce(new Error('가득 참'))
    // The first failure shows a notice, the second raises its count to 2, and the third save
    // succeeds and removes it.
    for (const count of [[1], [2], []]) {
      await session.saveDraft()
      expect(getToasts().map((notice) => notice.count)).toEqual(count)
    }
    save.mockRejectedValueOnce(new Error('끊김'))
    session.edit({ subject: '가나' })
    close()
    await vi.advanceTimersByTimeAsync(0)
    expect(getToasts()).toHaveLength(1)
    await saveLeftMails()
    expect(getToasts()).toEqual([])
  })

  // The draft holds plain text only, so its lines become paragraphs and its angle brackets are
  // escaped. There is no source mail here, so the thread has to come from the draft's own
  // `in_reply_to`.
  test('a reopened reply stays in its thread', async () => {
    const draft = mustRead(readMailDraft, { draft_id: 'old', to: ['a@b.example'], body: '가\n<나>', in_reply_to: '<2>' })
    const { session, save } = open({ mode: 'new', draft })
    await vi.advanceTimersByTimeAsync(3000)
    expect(addressesOf(session.getState().form.to)).toEqual(['a@b.example'])
    expect(save.mock.lastCall?.[0]).toMatchObject({ draft_id: 'old', in_reply_to: '<2>', body_html: '<p>가</p><p>&lt;나&gt;</p>' })
  })
})

describe('a draft that is open on two devices', () => {
  const draft = mustRead(readMailDraft, {
    draft_id: 'd',
    subject: '견적',
    body: '책상에서',
    attachments: [{ url: '/uploads/a', name: 'a' }],
  })
  const notice = [writtenElsewhereText, 'warn']

  // The last column tells whether the stored draft counts as written elsewhere, in which case the
  // save goes out without an id and warns. Differences in layout, an empty list of files, an
  // absent text and a failed request do not count, so the save then goes on under `d`.
  test.each<[string, Partial<MailDraft> | Error | undefined, boolean]>([
    ['another text', { body: '책상에서\n전화기에서' }, true],
    ['another subject', { subject: '견적 2' }, true],
    ['another file', { attachments: [...(draft.attachments ?? []), { url: '/uploads/b', name: 'b', mime: '', size: 1 }] }, true],
    ['the same, laid out anew', { body: ' 책상에서\r\n&#128512;\r\n', body_html: '<div>책상에서<br></div>', attachments: [] }, false],
    ['no text form', { body: undefined }, false],
    ['no answer', new Error('끊김'), false],
  ])('is saved beside %s: %o, %s', async (_what, stored, isBeside) => {
    const { session, get, save, notify } = open({ mode: 'new', draft })
    if (stored instanceof Error) get.mockRejectedValue(stored)
    else get.mockResolvedValue({ draft: { ...draft, ...stored } })
    save.mockResolvedValue({ draft_id: 'own' })
    session.edit({ body: '<p>책상에서 더</p>' })
    await session.saveDraft()
    expect(save.mock.lastCall?.[0].draft_id).toBe(isBeside ? null : 'd')
    expect(notify.mock.calls).toEqual(isBeside ? [notice] : [])
  })

  // A save that failed may still have reached the server. The stored `하나` was sent from here, so
  // it must be recognised as the user's own, and that knowledge has to pass to the next window
  // along with the unsaved version.
  test('a version sent from here is none of another device, also without an answer and in the next window', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined)
    const first = open({ mode: 'new', draft })
    first.get.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 1000, {})))
    first.save.mockRejectedValue(new Error('끊김'))
    first.session.edit({ body: '<p>하나</p>' })
    await vi.advanceTimersByTimeAsync(3000)
    first.session.edit({ body: '<p>하나 둘</p>' })
    await vi.advanceTimersByTimeAsync(1000)
    first.close()
    await vi.advanceTimersByTimeAsync(1000)

    const next = open({ mode: 'new', draft, ...(await unsavedVersionOf(draft)) })
    next.get.mockResolvedValue({ draft: { ...draft, body: '하나' } })
    next.session.edit({ body: '<p>하나 둘 셋</p>' })
    await next.session.saveDraft()
    expect(next.save.mock.lastCall?.[0]).toMatchObject({ draft_id: 'd', body: '하나 둘 셋' })
    expect(next.notify).not.toHaveBeenCalled()
  })

  // With no pause the window closes before any save is due; with 3.5 seconds a save is already
  // under way behind the slow `get`.
  test.each([0, 3500])('is opened again only after its closed window has saved, %i ms after a change', async (pause) => {
    const { session, get, save, close } = open({ mode: 'new', draft })
    get.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 5000, {})))
    session.edit({ subject: '견적 2' })
    await vi.advanceTimersByTimeAsync(pause)
    session.edit({ subject: '견적 3' })
    close()
    // Reads the last saved subject at the moment `draftsSaved` resolves. Had it resolved too
    // early, the value would be absent or the older `견적 2`.
    const savedBefore = draftsSaved().then(() => save.mock.lastCall?.[0].subject)
    await vi.advanceTimersByTimeAsync(10_000)
    expect(await savedBefore).toBe('견적 3')
  })

  test.each<[string, (one: ReturnType<typeof open>) => unknown, boolean]>([
    ['that was sent from the other', () => undefined, true],
    [
      'whose last save got no answer',
      ({ session, save }) => {
        save.mockRejectedValueOnce(new Error('끊김'))
        return session.saveDraft()
      },
      false,
    ],
    [
      'that may have been sent from here',
      async ({ session, send }) => {
        send.mockRejectedValueOnce(new Error('끊김'))
        await session.send()
        return session.saveDraft()
      },
      false,
    ],
  ])('%s: "보내기" stops once: %s', async (_what, before, stops) => {
    // A draft that was saved and is now gone may have been sent from the other device, so the
    // first press only warns and the second one sends. Where a save or a send from here had no
    // answer, the session does not stop.
    const one = open()
    one.session.edit(ready)
    await one.session.saveDraft()
    await before(one)
    // Clears the notices of the failures in the step before, so that only the warning of the send
    // is compared.
    one.notify.mockClear()
    one.get.mockRejectedValue(new ApiError('없음', 404))
    if (stops) {
      expect(await one.session.send()).toBe(false)
      expect(one.notify.mock.calls).toEqual([[expect.stringContaining('이미 보냈을 수 있으니'), 'warn']])
    }
    expect(await one.session.send()).toBe(true)
  })

  test('is neither sent away, which stops once, nor deleted, nor overwritten by a window that has gone', async () => {
    const opened = () => {
      const one = open({ mode: 'new', draft })
      one.get.mockResolvedValue({ draft: { ...draft, body: '책상에서\n전화기에서' } })
      one.session.edit(ready)
      return one
    }
    const sent = opened()
    expect([await sent.session.send(), sent.notify.mock.calls]).toEqual([false, [notice]])
    expect(await sent.session.send()).toBe(true)
    // The second press sends the mail without a draft id, so the version from the other device is
    // not sent away with it.
    expect(sent.send.mock.calls).toMatchObject([[{ draft_id: null }]])

    const deleted = opened()
    await deleted.session.deleteDraft()
    expect([deleted.remove.mock.calls, deleted.notify.mock.calls]).toEqual([[], [notice]])

    const gone = opened()
    gone.save.mockRejectedValueOnce(new Error('끊김'))
    gone.close()
    await vi.advanceTimersByTimeAsync(0)
    // The window has gone and cannot ask, so the mail is saved as a new draft beside the other
    // version.
    await saveLeftMails()
    expect(gone.save.mock.lastCall?.[0]).toMatchObject({ draft_id: null, subject: '제목' })
  })
})

describe('sending', () => {
  // Each fault stops the send before any request goes out and gives one warning. Finished entries
  // are checked as well as text still being typed, and `b@c` is refused although it has an at
  // sign.
  test.each([
    [{ to: [] }, '받는사람을 입력하세요'],
    [{ showBcc: true, bcc: parseAddressList('소희 b@c') }, '올바르지 않은 주소: 소희, b@c'],
    [{ toText: '민수' }, '올바르지 않은 주소: 민수'],
    [{ noChannel: true }, '「채널 없음」 사유를 선택하세요'],
  ])('stops at %j', async (fault, warning) => {
    const { session, send, notify } = open()
    session.edit({ ...ready, ...fault })
    expect(await session.send()).toBe(false)
    expect(notify.mock.calls).toEqual([[warning, 'warn']])
    expect(send).not.toHaveBeenCalled()
  })

  test('neither a mail nor its draft holds the client token, and none leaves while that is unknown', async () => {
    const { session, send, save, notify, getSettings } = open()
    // The host is not the chat server, which shows that the token is taken out of links to other
    // hosts too, while the remaining `v=1` stays.
    const link = 'https://elsewhere.example/uploads/a.pdf?token=secret&v=1'
    // In the attribute the ampersand is escaped, so the token has to be found in that spelling as
    // well as in the plain text.
    const body = `<p><a href="${link.replace('&', '&amp;')}">${link}</a><img src="https://chat.example/uploads/a.png?token=secret"></p>`
    // One refusal for the save and one for the send. Without the settings the token to be removed
    // is unknown, so both must fail and nothing may go out.
    getSettings.mockRejectedValueOnce(new Error('잠김')).mockRejectedValueOnce(new Error('잠김'))
    session.edit({ ...ready, subject: link, body, quoted: link })
    await session.saveDraft()
    expect(await session.send()).toBe(false)
    expect([save.mock.calls, send.mock.calls]).toEqual([[], []])
    expect(notify.mock.calls).toEqual([
      ['임시저장 실패: 잠김', 'error'],
      ['발신 실패: 잠김', 'error'],
    ])

    await session.saveDraft()
    await session.send()
    for (const sent of [save.mock.lastCall, send.mock.lastCall]) {
      expect(JSON.stringify(sent)).toContain('https://elsewhere.example/uploads/a.pdf?v=1')
      expect(JSON.stringify(sent)).not.toContain('secret')
    }
  })

  test('a repeat has the id of the first attempt until the mail itself changes', async () => {
    const { session, send } = open()
    send.mockRejectedValue(new Error('끊김'))
    // The second change touches only a sharing field, as the subject keeps its value, so the id
    // stays. The third changes the subject and clears the id, which gives true, true, false.
    for (const change of [ready, { sharePassword: '바다', subject: ready.subject }, { subject: '다른 제목' }]) {
      session.edit(change)
      // Two presses at once lead to a single request, which is why six calls of `send` leave three
      // ids.
      await Promise.all([session.send(), session.send()])
    }
    const ids = send.mock.calls.map(([request]) => request.client_send_id)
    expect(ids.map((id) => id === ids[0])).toEqual([true, true, false])
  })

  // The wrapping of the remote call and the repeated `Error:` are cut from the message. A mail
  // that is already being sent is a warning and not a failure, and an empty message gets a general
  // text.
  test.each([
    ["Error invoking remote method 'mail:send': Error: SMTP: Error: 거부", ['발신 실패: SMTP: 거부', 'error']],
    ['이미 발송 처리 중입니다', ['이미 발송 처리 중입니다', 'warn']],
    ['', ['발신 실패: 알 수 없는 오류', 'error']],
  ])('the failure %j', async (message, notice) => {
    const { session, send, notify } = open()
    send.mockRejectedValue(new Error(message))
    session.edit(ready)
    await session.send()
    expect(notify.mock.calls).toEqual([notice])
  })

  // The limit is 10 × 2^20 = 10,485,760 bytes. Exactly that much goes without a password, and one
  // byte more sends it, trimmed of its spaces.
  test.each([
    [0, undefined],
    [1, '바다'],
  ])('an attachment of 10 MiB and %i bytes has the link password %s', async (extra, password) => {
    const { session, send } = open()
    session.edit({
      ...ready,
      sharePassword: ' 바다 ',
      attachments: [{ url: '/uploads/a', name: 'a', mime: '', size: 10 * 2 ** 20 + extra }],
    })
    await session.send()
    expect(send.mock.lastCall?.[0].share_password).toBe(password)
  })

  // Each attempt has a session of its own, so the notice has to be tied to the draft's id. The
  // success of `one` removes the failure of `one` and leaves that of `other`.
  test('the notice of a failed attempt goes once the mail was sent from its draft, and stays for another mail', async () => {
    const attempt = (draft_id: string, failure?: Error) => {
      const { session, send, notify } = open({ mode: 'new', draft: mustRead(readMailDraft, { draft_id }) })
      notify.mockImplementation(toast)
      if (failure) send.mockRejectedValue(failure)
      session.edit(ready)
      return session.send()
    }
    await attempt('one', new Error('거부'))
    await attempt('other', new Error('끊김'))
    await attempt('one')
    expect(getToasts().flatMap(({ level, message }) => (level === 'error' ? message : []))).toEqual(['발신 실패: 끊김'])
  })

  // Here the server answers 404 from the start, so a draft that cannot be found is no sign that
  // the mail was sent elsewhere, and the send must not stop for it.
  test('a mail goes out at once where the server shows its draft only some time after each save', async () => {
    const { session, get, send } = open()
    get.mockRejectedValue(new ApiError('없음', 404))
    session.edit(ready)
    await session.saveDraft()
    get.mockResolvedValueOnce({})
    await session.saveDraft()
    expect(await session.send()).toBe(true)
    expect(send).toHaveBeenCalledOnce()
  })

  // Four channels were chosen and three are named, so the rest is given as 1.
  test('the notice names the first three channels', async () => {
    const { session, notify } = open()
    session.edit({ ...ready, targets: channels('가', '나', '다', '라') })
    await session.send()
    expect(notify).toHaveBeenLastCalledWith('가, 나, 다 외 1곳에 등록했습니다', 'success')
  })

  test('a mail that was sent is no draft any more, also where its window goes before it is registered', async () => {
    const { session, save, sendMessage, close } = open()
    // The registration hangs after the mail has gone out, which leaves the window to close between
    // the two steps.
    sendMessage.mockReturnValue(new Promise(() => {}))
    session.edit(ready)
    void session.send()
    await vi.waitFor(() => expect(sendMessage).toHaveBeenCalled())
    close()
    await saveLeftMails()
    expect(save).not.toHaveBeenCalled()
  })

  // An answer without `notification_id` is recorded as a failed registration. `send` still answers
  // true, because the mail itself has left and a false would invite a second sending.
  test('an unconfirmed card fails the registration, not the mail', async () => {
    const { session, sendMessage, linkResult } = open()
    sendMessage.mockResolvedValue({})
    session.edit({ ...ready, targets: channels('가', '나') })
    expect(await session.send()).toBe(true)
    expect(sendMessage).toHaveBeenCalledOnce()
    expect(linkResult).toHaveBeenCalledWith(expect.objectContaining({ ok: false, error: unconfirmedSendText }))
  })
})
