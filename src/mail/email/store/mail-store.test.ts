import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { announceUserChange } from '~/foundation/store/user-change'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import { otherWindow } from '~/foundation/window/testing/other-window'
import { ApiError } from '~/platform/bridge/errors'
import { type ApiMembers, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { foldersChanged, onMailUpdate } from '../mail-updates'
import { useMailStore } from './mail-store'

vi.mock('~/foundation/kit/dialogs/prompts')

const store = useMailStore.getState
const uids = () => store().messages.map((row) => row.uid)
const toastTexts = () => getToasts().map((item) => item.message)

/** An answer that the test gives when it wants to. */
function later<Answer>() {
  // The executor of a promise runs at once, so both placeholders have been replaced by the time
  // the object is returned. They exist only to give the variables a value beforehand.
  let resolve: (answer: Answer) => void = () => {}
  let reject: (failure: Error) => void = () => {}
  const promise = new Promise<Answer>((yes, no) => {
    resolve = yes
    reject = no
  })
  return { promise, resolve, reject }
}

let inbox: number[]
const rowsOf = (list: number[]) => list.map((uid) => ({ uid, message_id: `<${uid}>` }))

/**
 * What a test passes replaces the defaults written before the spread. `accounts` and `messages`
 * are merged one level deeper, so a test that gives only `loadOlder` keeps the default `list`.
 * Every call starts from these defaults again and carries over nothing from an earlier call.
 */
function standInMail(mail: ApiMembers['mail'] = {}) {
  const accounts = [
    { id: 'work', special: { junk: 'Junk' } },
    { id: 'home', protocol: 'pop3' as const },
  ]
  standInApi({
    mail: {
      folders: async () => [{ path: 'INBOX' }],
      sync: async () => ({ newCount: 0 }),
      ...mail,
      accounts: { list: async () => accounts, ...mail.accounts },
      messages: { list: async (_account, _folder, limit) => rowsOf(inbox.slice(0, limit)), ...mail.messages },
    },
  })
}

beforeEach(async () => {
  announceUserChange()
  clearToasts()
  inbox = [4, 3, 2, 1]
  standInMail()
  // With nothing selected yet this selects the first account, so a test begins in the INBOX of
  // "work" with the rows 4, 3, 2, 1.
  await store().loadAccounts()
})

// Status 404 counts as a removal that has already happened: the account goes, the next one is
// selected and no toast appears. Any other failure, here 500, leaves the account in place and is
// told in both `error` and a toast.
test.each([
  ['is refused', new ApiError('서버 오류', 500), { selectedAccountId: 'work', error: '서버 오류' }, ['work', 'home'], ['서버 오류']],
  ['finds it gone already', new ApiError('없음', 404), { selectedAccountId: 'home', error: null }, ['home'], []],
])('removing the selected account %s', async (_what, failure, state, accounts, toasts) => {
  standInMail({ accounts: { remove: () => Promise.reject(failure) } })
  await store().removeAccount('work')
  expect(store()).toMatchObject(state)
  expect(store().accounts.map(({ id }) => id)).toEqual(accounts)
  expect(toastTexts()).toEqual(toasts)
})

test('what failed is no longer said once the server answers again', async () => {
  standInMail({ search: () => Promise.reject(new Error('연결 없음')) })
  await store().runSearch('견적')
  expect(store().error).toBe('연결 없음')
  await store().backgroundSync('INBOX')
  expect(store()).toMatchObject({ error: null, messages: [{ uid: 4 }, { uid: 3 }, { uid: 2 }, { uid: 1 }] })
})

// The rows are first read at the counts "4 2", so the first sync finds no difference. With "4 1"
// the next sync reads them and remembers the new counts, which leaves the last sync nothing to do:
// two reads in all.
test('a sync without new mail reads the rows again only when the counts of the folder have changed', async () => {
  const list = vi.fn(async () => rowsOf([4, 3]))
  const countUnread = (unseen: number) => standInMail({ folders: async () => [{ path: 'INBOX', total: 4, unseen }], messages: { list } })
  countUnread(2)
  await store().selectAccount('work')
  await store().backgroundSync('INBOX')
  expect(list).toHaveBeenCalledOnce()
  countUnread(1)
  // The new counts are in the store before the sync starts. They are still noticed, because the
  // comparison is with the counts at the last reading of the rows, not with those just before the
  // sync.
  await store().refreshFolders()
  await store().backgroundSync('INBOX')
  await store().backgroundSync('INBOX')
  expect(list).toHaveBeenCalledTimes(2)
})

// "work" was selected and is missing from the new list. "home" is not selected in its place, and
// the folders and rows of the lost account go too.
test('an account that has vanished leaves none selected', async () => {
  standInMail({ accounts: { list: async () => [{ id: 'home' }] } })
  await store().loadAccounts()
  expect(store()).toMatchObject({ selectedAccountId: null, folders: [], messages: [] })
})

test('of two lists of accounts the newer one stays', async () => {
  const older = later<{ id: string }[]>()
  standInMail({ accounts: { list: () => older.promise } })
  const loading = store().loadAccounts()
  standInMail()
  await store().loadAccounts()
  older.resolve([{ id: 'work' }])
  await loading
  expect(store().accounts.map(({ id }) => id)).toEqual(['work', 'home'])
})

// "Sent" is still waiting when "Junk" is selected and filled with 9. The answer 8 then belongs
// neither to the latest request nor to the folder on screen.
test('the late list of a folder that was left is dropped', async () => {
  const sent = later<{ uid: number }[]>()
  standInMail({ messages: { list: (_account, folder) => (folder === 'Sent' ? sent.promise : Promise.resolve(rowsOf([9]))) } })
  const selecting = store().selectFolder('Sent')
  await store().selectFolder('Junk')
  sent.resolve(rowsOf([8]))
  await selecting
  expect(uids()).toEqual([9])
})

// The answer was made before both changes. Row 4 takes its flags from the screen, row 3 is left
// out because it was there when the list was asked for and is gone now, row 5 is new and is taken
// as it comes, and row 2 is unchanged and follows the answer.
test('a late list undoes nothing that was done to its rows meanwhile', async () => {
  const list = later<{ uid: number; seen: boolean }[]>()
  standInMail({ messages: { list: () => list.promise } })
  const loading = store().loadMessages()
  store().applySeen(4, true)
  store().applyRemoval('INBOX', 3)
  list.resolve([5, 4, 3, 2].map((uid) => ({ uid, seen: false })))
  await loading
  expect(store().messages).toMatchObject([{ uid: 5 }, { uid: 4, seen: true }, { uid: 2, seen: false }])
})

test('of two changes to a flag the later one reaches the server last, and stays on the screen', async () => {
  const answers = [later<object>(), later<object>()]
  // The mock records a call before it runs the implementation, so the count less one is the index
  // of the current call: the first call gets `answers[0]`.
  const flag = vi.fn(() => answers[flag.mock.calls.length - 1]?.promise ?? Promise.resolve({}))
  standInMail({ message: { flag } })
  onTestFinished(onMailUpdate(store().applyMailUpdate))
  const changes = [store().toggleSeen(4, true), store().toggleSeen(4, false)]
  // Gives a second request the chance to go out too early. It has to wait until the first is
  // answered, or the server could store the two in the wrong order.
  await Promise.resolve()
  expect(flag).toHaveBeenCalledOnce()
  answers[0]?.resolve({})
  await changes[0]
  // The first answer confirms `seen: true`, which is no longer what is wanted, so the screen must
  // keep the later false.
  expect(store().messages).toMatchObject([{ uid: 4, seen: false }, {}, {}, {}])
  await vi.waitFor(() => expect(flag).toHaveBeenLastCalledWith(expect.objectContaining({ seen: false })))
  answers[1]?.resolve({})
  await changes[1]
})

// The columns are the changes in order, the values the server accepts, and what the star shows in
// the end. In the second row true is stored and false refused, so the star falls back to true;
// where nothing is accepted it returns to the false it started from.
test.each([
  ['the first', [true], [], false],
  ['a later one', [true, false], [true], true],
  ['all of several', [true, false, true], [], false],
])('when the server refuses %s of the changes to a star, the screen shows its own', async (_what, wanted, taken, shown) => {
  standInMail({
    message: { flag: ({ flagged }) => (taken.includes(flagged === true) ? Promise.resolve({}) : Promise.reject(new Error('offline'))) },
  })
  // The changes are started together, without waiting for one another, so that they overlap.
  await Promise.all(wanted.map((flagged) => store().toggleFlagged(4, flagged)))
  expect(store().messages[0]?.flagged).toBe(shown)
})

test('a list that was read further down keeps its length when it is loaded again, and another folder starts with one page', async () => {
  inbox = Array.from({ length: 200 }, (_, n) => 200 - n)
  standInMail({ messages: { loadOlder: async () => ({ added: 50 }) } })
  await store().loadMessages()
  // The second call returns at once because `loadingMore` is already set. The first asks for 50 +
  // 50 = 100 rows, the reload keeps to the 100 that are shown, and selecting a folder empties the
  // list, which brings the limit back to 50.
  await Promise.all([store().loadOlder(), store().loadOlder()])
  expect(uids()).toHaveLength(100)
  await store().loadMessages()
  expect(uids()).toHaveLength(100)
  await store().selectFolder('Sent')
  expect(uids()).toHaveLength(50)
})

// Mail 3 was followed by 2 and 1. By the time it is refused 2 is deleted and 5 has arrived, so the
// rows are 5, 4, 1 and mail 3 goes above 1, the first of its followers still there.
test('a failed delete puts back its one row, among what has come and gone meanwhile', async () => {
  const refusal = later<object>()
  standInMail({ message: { remove: ({ uid }) => (uid === 3 ? refusal.promise : Promise.resolve({})) } })
  const deleting = store().deleteMessage(3)
  await store().deleteMessage(2)
  inbox = [5, 4, 1]
  await store().loadMessages()
  refusal.reject(new Error('잠긴 메일'))
  await deleting
  expect(uids()).toEqual([5, 4, 3, 1])
  expect(store().error).toBe('잠긴 메일')
})

test('a deleted mail does not come back with a list that the server made before, nor while the deletion is under way', async () => {
  const late = later<{ uid: number }[]>()
  const removal = later<object>()
  standInMail({ message: { remove: () => removal.promise } })
  const deleting = store().deleteMessage(3)
  // The server still lists mail 3 here, and only the mark of a mail that is leaving keeps it out.
  await store().loadMessages()
  expect(uids()).toEqual([4, 2, 1])
  standInMail({ messages: { list: () => late.promise } })
  const loading = store().loadMessages()
  // The finished deletion finds a list still loading and asks for another, which gets this answer.
  // That makes `late` outdated; otherwise its row 3 would look like a new mail, being absent both
  // when asked for and now.
  standInMail({ messages: { list: async () => rowsOf([4, 2, 1]) } })
  removal.resolve({})
  await deleting
  late.resolve(rowsOf([4, 3, 2, 1]))
  await loading
  expect(uids()).toEqual([4, 2, 1])
})

// Both deletions share one notice, and its action restores the latest first. Each request keeps
// its own target folder, whatever folder is selected when undo is pressed.
test('undo sends each mail that its notice counts back to the folder that it was deleted from', async () => {
  const restore = vi.fn(async () => ({}))
  standInMail({ message: { remove: async () => ({ trashed: true, trashFolder: 'Trash' }), restore } })
  await store().selectFolder('거래처')
  await store().deleteMessage(3)
  await store().selectFolder('INBOX')
  await store().deleteMessage(2)
  expect(getToasts()).toMatchObject([{ count: 2 }])
  getToasts()[0]?.action?.onClick()
  const deleted = { account_id: 'work', trash_folder: 'Trash' }
  expect(restore.mock.calls).toEqual([
    [{ ...deleted, message_id: '<2>', target_folder: 'INBOX' }],
    [{ ...deleted, message_id: '<3>', target_folder: '거래처' }],
  ])
})

test('other windows hear which folders a mail was read in, has left and has come to', async () => {
  standInMail({
    message: {
      flag: async () => ({}),
      move: async () => ({}),
      remove: async () => ({ trashed: true, trashFolder: 'Trash' }),
      restore: async () => ({}),
    },
  })
  const { heard } = otherWindow(foldersChanged)
  await store().toggleSeen(4, true)
  await store().moveMessage(3, '거래처')
  await store().deleteMessage(2)
  getToasts()[0]?.action?.onClick()
  const folders = [['INBOX'], ['INBOX', '거래처'], ['INBOX', 'Trash'], ['Trash', 'INBOX']]
  // The click starts the restoring without returning a promise to the test, so the last
  // announcement has to be waited for.
  await vi.waitFor(() => expect(heard).toEqual(folders.map((changed) => ({ accountId: 'work', folders: changed }))))
})

// Only the first move is refused. The success toast comes after the move has gone through, so the
// refusal must leave the toasts empty.
test('a mail reported as spam does not leave the list without a word, nor is a refusal told as a success', async () => {
  standInMail({ message: { move: vi.fn(async () => ({})).mockRejectedValueOnce(new Error('연결 없음')) } })
  await store().reportSpam(3)
  expect(toastTexts()).toEqual([])
  await store().reportSpam(3)
  expect(toastTexts()).toEqual(['스팸함으로 이동했습니다'])
})

// A declined confirmation ends the deletion before the row is taken out, and is not a failure:
// `error` stays null until the spam report finds no folder.
test('a POP3 account deletes nothing unasked, and has no junk folder to report to', async () => {
  vi.mocked(askConfirmation).mockResolvedValue(false)
  await store().selectAccount('home')
  await store().deleteMessage(3)
  expect(store().error).toBeNull()
  await store().reportSpam(3)
  expect(store().error).toBe('스팸 폴더를 찾을 수 없습니다')
  expect(uids()).toEqual([4, 3, 2, 1])
})

test("a change of account searches again, and never shows the former account's hits", async () => {
  const hitOf = (account: string) => ({ messages: [{ uid: 1, folder_path: 'INBOX', subject: account }] })
  const slow = later<ReturnType<typeof hitOf>>()
  standInMail({ search: async ({ account, scope }) => (scope === 'imap' ? slow.promise : hitOf(account)) })
  await store().runSearch('견적')
  const searching = store().runSearch('견적', 'imap')
  const selecting = store().selectAccount('home')
  // Checked before the selection is awaited: the former hits go at once, and an empty list instead
  // of null keeps the search mode on.
  expect(store().searchResults).toEqual([])
  await selecting
  slow.resolve(hitOf('work'))
  await searching
  expect(store()).toMatchObject({ searching: false, searchResults: [{ subject: 'home' }] })
})

// The 60 hits reach the limit, so there may be more. A refused deeper search keeps them, a refused
// new text empties them and sets `searchFailed`, and an answer without hits leaves the same empty
// list with `searchFailed` false.
test('a failed search does not show the hits of an earlier text, nor none; a deeper one leaves them', async () => {
  const hits = Array.from({ length: 60 }, (_, uid) => ({ uid, folder_path: 'INBOX' }))
  const refuse = () => Promise.reject(new Error('연결 없음'))
  standInMail({ search: async () => ({ messages: hits }) })
  await store().runSearch('견적')
  standInMail({ search: refuse })
  await store().runSearch('견적', 'imap')
  expect(store()).toMatchObject({ searchResults: hits, hasMoreHits: true, searchFailed: false })
  await store().runSearch('점검')
  expect(store()).toMatchObject({ searchResults: [], searchFailed: true })
  standInMail({ search: async () => ({ messages: [] }) })
  await store().runSearch('점검')
  expect(store()).toMatchObject({ searchResults: [], hasMoreHits: false, searchFailed: false })
})

// Both hits and a row of the selected INBOX have uid 3, so only the folder tells them apart.
test('a hit is starred in its own folder, and leaves the row alone that shares its uid', async () => {
  const flag = vi.fn(async () => ({}))
  standInMail({ search: async () => ({ messages: ['Sent', 'INBOX'].map((folder_path) => ({ uid: 3, folder_path })) }), message: { flag } })
  await store().runSearch('견적')
  await store().toggleFlagged(3, true, 'Sent')
  expect(flag).toHaveBeenCalledWith({ account_id: 'work', folder: 'Sent', uid: 3, flagged: true })
  expect(store().searchResults?.map((hit) => hit.flagged)).toEqual([true, false])
  expect(store().messages.some((row) => row.flagged)).toBe(false)
})

test('an update changes only what it names, and only in its own account and folder', () => {
  const mail = { account_id: 'work', folder: 'INBOX', uid: 3 }
  store().selectForReading(2)
  store().applyMailUpdate({ ...mail, seen: true })
  // An undefined flag means that the event says nothing about it, so `seen` must remain true from
  // the update before.
  store().applyMailUpdate({ ...mail, seen: undefined, answered: true })
  store().applyMailUpdate({ ...mail, folder: 'Sent', removed: true })
  store().applyMailUpdate({ ...mail, account_id: 'home', removed: true })
  store().applyMailUpdate({ ...mail, uid: 2, removed: true })
  expect(store()).toMatchObject({
    selectedUid: null,
    messages: [{ uid: 4, seen: false }, { uid: 3, seen: true, answered: true }, { uid: 1 }],
  })
})
