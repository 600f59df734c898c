import { expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import { deleteReply } from '~/messaging/threads/replies/reply-actions'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { deleteChatMessage, saveMessageEdit } from './change-message'

it.each([
  ['메시지', deleteChatMessage],
  ['답글', deleteReply],
])('shows a %s that everybody else still reads, and deletes it at the next try', async (kind, remove) => {
  const message = createTemporaryMessage({ id: 'm1', body: '다른 방에 쓸 말' }, null)
  useAppStore.setState({ messages: [message] })
  standInApi({ deleteMessage: () => Promise.reject(new Error('HTTP 500')) })
  const removing = remove(message)
  // Checked before the promise is awaited: the text must vanish at once, not after the answer.
  expect(useAppStore.getState().messages).toMatchObject([{ body: '' }])
  await removing
  expect(useAppStore.getState().messages).toEqual([message])
  expect(getToasts().at(-1)).toMatchObject({ level: 'error', message: `${kind} 삭제 실패: HTTP 500` })

  standInApi({
    deleteMessage: async () => {
      // The push arrives before the call fails, so the deletion counts as done and the message is
      // not restored.
      emit(api.onMessageDeleted, { notification_id: 'm1', deleted_at: '2026-03-12T01:00:00Z' })
      throw new Error('The answer was lost')
    },
    unreadByChannel: async () => ({}),
    totalByChannel: async () => ({}),
  })
  await remove(message)
  expect(useAppStore.getState().messages).toMatchObject([{ body: '', deleted_at: expect.any(String) }])
  // The successful retry also takes back the notice of the first failure.
  expect(getToasts()).toEqual([])
})

it('keeps the token that signs the user in out of an edited text', async () => {
  const message = createTemporaryMessage({ id: 'm1', body: '도면' }, null)
  // The token holds a plus sign, which the link below carries as `%2B`, so the comparison has to
  // work on the decoded value.
  Object.assign(useAppStore.getState(), { messages: [message], settings: { client_token: 'a+b' } })
  const editMessage = vi.fn(async () => ({}))
  standInApi({ editMessage })
  await saveMessageEdit(message, '도면 https://talk.test/a.png?token=a%2Bb')
  expect(editMessage).toHaveBeenCalledWith('m1', '도면 https://talk.test/a.png')
  expect(useAppStore.getState().messages).toMatchObject([{ body: '도면 https://talk.test/a.png' }])
})
