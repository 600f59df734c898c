import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { useAppStore } from '~/foundation/store/app-store'
import { announceUserChange } from '~/foundation/store/user-change'
import { getToasts } from '~/foundation/toast/toast'
import type { ChannelRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ShareIntakeSheet } from './ShareIntakeSheet'

const channel = (slug: string, name: string): ChannelRecord => ({ slug, name, visibility: 'public', subscription: { subscribed: true } })
const photo = (name: string) => ({ path: `/phone/${name}`, name, mime: 'image/jpeg', size: 10 })

const uploadFile = vi.fn(async (file: File) => ({ url: `/uploads/${file.name}` }))
const sendMessage = vi.fn(async () => ({ notification_id: 'm1' }))
/**
 * Replaced by the listener that the sheet registers, so it does something only after a render.
 * Calling it plays the part of the phone handing over a share.
 */
let share: (content: unknown) => void = () => {}
/**
 * The stub reads this when it is asked, so a test must set it before it renders the sheet.
 */
let pending: unknown

beforeEach(async () => {
  vi.clearAllMocks()
  pending = undefined
  vi.stubGlobal('phoneShell', {
    convertFileSrc: (path: string) => `https://phone${path}`,
    plugins: {
      ParloraShare: {
        getPendingShare: async () => ({ share: pending }),
        addListener: (_event: string, listener: typeof share) => {
          share = listener
          return { remove() {} }
        },
      },
    },
  })
  standInApi({
    uploadFile,
    sendMessage,
    getSettings: async () => ({ user_tag: 'jiwoo' }),
  })
  vi.stubGlobal('fetch', async () => new Response('bytes'))
  // The intake lives in a store outside the component and outlasts an unmount. Without this change
  // of user, a share from one test could still be there in the next.
  announceUserChange()
  useAppStore.setState({ ...useAppStore.getInitialState(), channels: [channel('design', '디자인'), channel('lunch', '점심')] })
  useAppStore.getState().setSettings(await api.getSettings())
})

const send = () => fireEvent.click(screen.getByRole('button', { name: '보내기' }))

it('uploads after a failure only what has not arrived, and sends everything in its order', async () => {
  render(<ShareIntakeSheet />)
  act(() => share({ files: ['a', 'b', 'c'].map(photo), skipped_overcount: 2 }))
  screen.getByText('2개는 첨부 한도(6개)를 넘어 제외됐습니다')
  fireEvent.click(screen.getByRole('radio', { name: '점심' }))
  fireEvent.change(screen.getByPlaceholderText('채널·이름 검색'), { target: { value: ' 디자' } })
  expect(screen.getAllByRole('radio')).toHaveLength(1)
  // The new search has dropped the earlier choice of '점심', so nothing can be sent until a target
  // is chosen again.
  expect(screen.getByRole('button', { name: '보내기' })).toHaveProperty('disabled', true)
  fireEvent.click(screen.getByRole('radio'))

  // The two one-time answers serve 'a' and the first try of 'b'. Later uploads fall back to the
  // default mock and succeed.
  uploadFile.mockImplementationOnce(async () => ({ url: '/uploads/a' })).mockRejectedValueOnce(new Error('업로드 실패 413'))
  send()
  await screen.findByText("'b' 업로드에 실패했습니다. 다시 시도해 주세요.")
  expect(sendMessage).not.toHaveBeenCalled()

  await waitFor(() => expect(screen.getByRole('button', { name: '보내기' })).toHaveProperty('disabled', false))
  send()
  await waitFor(() => expect(sendMessage).toHaveBeenCalled())
  // 'a' is not uploaded again, and 'c' is not tried before 'b' has arrived: the first run stops at
  // the failure, and the second takes up from there.
  expect(uploadFile.mock.calls.map(([file]) => file.name)).toEqual(['a', 'b', 'b', 'c'])
  const attachments = ['a', 'b', 'c'].map((name) => ({ url: `/uploads/${name}` }))
  expect(sendMessage.mock.calls).toEqual([[{ channel: 'design', body: '', attachments }]])
})

it('shows the share that started the app, and drops one that comes while another is being sent', async () => {
  // Here files is no list at all; the share still opens, and is sent below with no attachments.
  pending = { text: '회의록입니다', files: 'none' }
  let finish = () => {}
  // The promise stays open until finish() is called, which keeps the sheet in its sending state
  // while the second share comes in.
  sendMessage.mockImplementationOnce(() => new Promise((resolve) => (finish = () => resolve({ notification_id: 'm1' }))))
  render(<ShareIntakeSheet />)
  await screen.findByDisplayValue('회의록입니다')
  fireEvent.click(screen.getByRole('radio', { name: '점심' }))
  send()
  act(() => share({ text: '다른 글' }))
  screen.getByDisplayValue('회의록입니다')
  await act(async () => finish())
  expect(sendMessage.mock.calls).toEqual([[{ channel: 'lunch', body: '회의록입니다', attachments: [] }]])
})

it('hands back what was typed for a share when the next one takes its place', () => {
  // Only copyable toasts count, as these carry a draft that is handed back.
  const handedBack = () => getToasts().flatMap(({ message, copyable }) => (copyable ? [message] : []))
  render(<ShareIntakeSheet />)
  act(() => share({ text: '견적서 링크' }))
  act(() => share({ text: '회의록 링크' }))
  // The first text was replaced untouched, so there is nothing to hand back. Only the edited
  // second one appears below.
  expect(handedBack()).toEqual([])
  const field = screen.getByDisplayValue('회의록 링크')
  fireEvent.change(field, { target: { value: '회의록 링크, 3쪽을 봐 주세요' } })
  act(() => share({ text: '지도' }))
  screen.getByDisplayValue('지도')
  expect(handedBack()).toEqual(['회의록 링크, 3쪽을 봐 주세요'])
})

it('waits for the channels, and offers another try when they could not be read', async () => {
  useAppStore.setState({ channels: [] })
  standInApi({ fetchChannels: async () => [channel('lunch', '점심')] })
  render(<ShareIntakeSheet />)
  act(() => share({ text: '견적서 링크' }))
  // An empty channel list does not yet mean that there are no targets, since it may still be
  // loading. The flag set next tells that reading it has failed.
  expect(screen.queryByText('보낼 수 있는 대상이 없습니다')).toBeNull()
  act(() => useAppStore.setState({ missingLists: { channels: true } }))
  fireEvent.click(screen.getByRole('button', { name: '다시 시도' }))
  await screen.findByRole('radio', { name: /점심/ })
  screen.getByDisplayValue('견적서 링크')
})

it('stays when the answer confirms nothing', async () => {
  // The call itself succeeds, so this is not the path of a rejected send; the sheet must still
  // keep the text and not report success.
  sendMessage.mockResolvedValueOnce({ notification_id: '' })
  render(<ShareIntakeSheet />)
  act(() => share({ text: '견적서 링크' }))
  fireEvent.click(screen.getByRole('radio', { name: /점심/ }))
  send()
  await screen.findByText(unconfirmedSendText)
  screen.getByDisplayValue('견적서 링크')
})

it('waits behind a notice while another conversation is read, and goes with its user', () => {
  const waiting = () => getToasts().find(({ action }) => action?.label === '이어서 보내기')
  render(<ShareIntakeSheet />)
  act(() => share({ text: '견적서 링크' }))
  // Opening a conversation moves the sheet aside, which brings up the notice. Its action opens the
  // sheet again, and the notice goes.
  act(() => openConversation('lunch'))
  act(() => waiting()?.action?.onClick())
  screen.getByDisplayValue('견적서 링크')
  expect(waiting()).toBeUndefined()
  act(() => openConversation('design'))
  expect(waiting()).toBeDefined()
  act(announceUserChange)
  expect(waiting()).toBeUndefined()
})

it('ends its subscription also when the shell hands the listener over later', async () => {
  const remove = vi.fn()
  // This addListener answers with a promise, unlike the one in beforeEach. The unmount comes
  // before the handle does, so the handle must be removed once it arrives.
  vi.stubGlobal('phoneShell', { plugins: { ParloraShare: { getPendingShare: async () => ({}), addListener: async () => ({ remove }) } } })
  render(<ShareIntakeSheet />).unmount()
  await waitFor(() => expect(remove).toHaveBeenCalledOnce())
})
