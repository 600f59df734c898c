import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useMailStore } from '../store/mail-store'
import { openRow } from './opening'

test('a draft that comes late does not take the place of the one chosen after it', async () => {
  const onDraft = vi.fn()
  const draft = (uid: number) => ({ draft: { draft_id: `d${uid}`, account_id: 'work' } })
  standInApi({
    mail: {
      accounts: { list: async () => [{ id: 'work', special: { drafts: 'Drafts' } }] },
      folders: async () => [],
      sync: async () => ({ newCount: 0 }),
      messages: { list: async () => [{ uid: 1 }, { uid: 2 }] },
      drafts: {
        resolve: async (_account, uid) => {
          // Opens row 2 while row 1 is still being resolved, so the later choice finishes first
          // and draft 1 comes back outdated.
          if (uid === 1) await openRow(2, 'wide', onDraft)
          return draft(uid)
        },
      },
    },
  })
  await useMailStore.getState().loadAccounts()
  await useMailStore.getState().selectFolder('Drafts')
  await openRow(1, 'wide', onDraft)
  expect(onDraft.mock.calls.map(([target]) => target.draft.draft_id)).toEqual(['d2'])
  // Neither draft was handed to the reader instead.
  expect(useMailStore.getState().selectedUid).toBeNull()
})

test('a mail that could not be fetched stays unread when its row is pressed again', async () => {
  const flag = vi.fn(async () => ({}))
  standInApi({
    mail: {
      accounts: { list: async () => [{ id: 'work' }] },
      folders: async () => [],
      sync: async () => ({ newCount: 0 }),
      messages: { list: async () => [{ uid: 1 }] },
      message: { flag },
    },
  })
  await useMailStore.getState().loadAccounts()
  await useMailStore.getState().selectFolder('INBOX')
  await openRow(1, 'wide', vi.fn())
  // No reader runs here to call `takeOpening`, so the mail still counts as being opened, and the
  // second press must not mark it as seen.
  await openRow(1, 'wide', vi.fn())
  expect(flag).not.toHaveBeenCalled()
})
