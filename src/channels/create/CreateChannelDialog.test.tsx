import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { I18nProvider } from '~/foundation/i18n/provider'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { announceUserChange } from '~/foundation/store/user-change'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { CreateChannelDialog, type CreateChannelDialogProps } from './CreateChannelDialog'

const createChannel = vi.fn()
const harin = { user_tag: 'harin', display_name: '박하린', email: null, avatar_url: null }
const seoyeon = { ...harin, user_tag: 'seoyeon', display_name: '김서연' }

beforeEach(() => {
  // What was typed in one test would otherwise still be there in the next; a change of user makes
  // the dialog forget it.
  announceUserChange()
  localStorage.setItem('relay-desk.locale', 'ko')
  // The reset also drops the rejection or the pending promise that an earlier test put in place.
  createChannel.mockReset().mockResolvedValue({})
  standInApi({
    createChannel,
    fetchChannels: async () => [sampleChannel('build-alerts')],
    searchUsers: async () => [harin, seoyeon],
  })
  useAppStore.setState(useAppStore.getInitialState())
})

/**
 * `close` unmounts the dialog without pressing cancel, so what was typed is kept, and `onClose` is
 * not called by it.
 */
function open(props: Partial<CreateChannelDialogProps> = {}) {
  const onClose = vi.fn()
  const view = render(
    <I18nProvider>
      <CreateChannelDialog onClose={onClose} {...props} />
    </I18nProvider>,
  )
  return { onClose, close: view.unmount }
}

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label)
const type = (label: string, value: string) => fireEvent.change(field(label), { target: { value } })
const slug = () => field('식별자 (slug)').value
/**
 * The pattern covers both the idle and the busy label. The async `act` lets the promises settle
 * before the test looks at the result.
 */
const submit = () => act(async () => void fireEvent.click(screen.getByRole('button', { name: /채널 만들기|만드는 중/ })))

it('lets the slug follow the name until one is typed, and again after the name was emptied', () => {
  open({ initialName: '주간보고' })
  expect(slug()).toBe('weekly-report')
  // A typed slug is put in lower case and from then on no longer follows the name. Emptying the
  // name also empties the slug and ties the two together again, so the last name gives
  // 'build-alerts'.
  type('식별자 (slug)', 'Weekly')
  type('채널 이름', '빌드 알림')
  expect(slug()).toBe('weekly')
  type('채널 이름', '')
  expect(slug()).toBe('')
  type('채널 이름', '빌드 알림')
  expect(slug()).toBe('build-alerts')
})

it('creates the channel with its members, opens it and closes', async () => {
  const { onClose } = open()
  type('채널 이름', ' 빌드 알림 ')
  fireEvent.click(screen.getByLabelText(/비공개/))
  fireEvent.click(await screen.findByRole('button', { name: /박하린/ }))
  // The other half of a double click meets whoever has moved up.
  fireEvent.click(screen.getByRole('button', { name: /김서연/ }), { detail: 2 })
  const tagField = field('user_tag 직접 입력 (예: minjun@example.com)')
  // 'harin' is already picked and must not appear twice, and ' minjun ' loses its spaces.
  for (const value of ['harin', ' minjun ']) {
    fireEvent.change(tagField, { target: { value } })
    fireEvent.keyDown(tagField, { key: 'Enter' })
  }
  // Typed without Enter, and still expected among the members when the form is submitted.
  fireEvent.change(tagField, { target: { value: 'sora ' } })
  // Enter in the tag field adds a member and must not submit the form.
  expect(createChannel).not.toHaveBeenCalled()
  await submit()
  expect(createChannel).toHaveBeenCalledWith({
    slug: 'build-alerts',
    name: '빌드 알림',
    description: '',
    visibility: 'private',
    default_priority: 'normal',
    member_user_tags: ['harin', 'minjun', 'sora'],
  })
  expect(useAppStore.getState()).toMatchObject({ currentChannel: 'build-alerts', channels: [{ slug: 'build-alerts' }] })
  expect(onClose).toHaveBeenCalledOnce()
})

it('leaves out nobody who was typed and not picked, and speaks the language of its screen', async () => {
  localStorage.setItem('relay-desk.locale', 'en')
  open({ initialName: 'Lights' })
  const create = () => act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Create channel' })))
  const search = 'Search users (name · initials ㄴㄷㄹ · email · user_tag)'
  type(search, '하린')
  const found = await screen.findByRole('button', { name: /하린/ })
  await create()
  // A search text with nobody picked stops the creation, so that a person the user meant to invite
  // is not silently lost.
  expect(screen.getByRole('alert').textContent).toBe("'하린' was not selected. Choose from the list or clear the search")
  fireEvent.click(found)
  // The text stays in the search after a pick, but no longer stands in the way of creating.
  expect(field(search).value).toBe('하린')
  // Whom the search can't find is invited by their tag.
  type(search, '새롬')
  type('Enter user_tag (e.g. minjun@example.com)', 'saerom')
  await create()
  // Exactly one call is expected, which proves that the first press on create sent nothing.
  expect(createChannel.mock.calls).toMatchObject([[{ member_user_tags: ['harin', 'saerom'] }]])
})

it('opens the channel that was made also when the list can not be read', async () => {
  // Creating works and only the reload of the list fails, so the failure must not look like one of
  // creating.
  standInApi({ createChannel, fetchChannels: async () => Promise.reject(new Error('no network')), searchUsers: async () => [] })
  const { onClose } = open()
  type('채널 이름', '빌드 알림')
  await submit()
  expect(useAppStore.getState().currentChannel).toBe('build-alerts')
  expect(onClose).toHaveBeenCalledOnce()
})

it('has what was typed when it is opened again, until it is cancelled', () => {
  const first = open()
  type('채널 이름', '빌드 알림')
  // Unmounting keeps the text, so the second dialog starts with the slug made from it. Only the
  // cancel button throws it away, which the third dialog shows.
  first.close()
  const second = open()
  expect(slug()).toBe('build-alerts')
  fireEvent.click(screen.getByRole('button', { name: '취소' }))
  second.close()
  open()
  expect(slug()).toBe('')
})

it('stays open for an Escape that clears the search for members, also after a pick', async () => {
  const { onClose } = open({ initialName: '빌드 알림' })
  const search = '사용자 검색 (이름·초성 ㄴㄷㄹ·이메일·user_tag)'
  type(search, '하린')
  fireEvent.click(await screen.findByRole('button', { name: /하린/ }))
  // Sent from whatever has the focus after the pick, as a real key press would be, and it bubbles
  // up from there.
  fireEvent.keyDown(document.activeElement ?? document.body, { key: 'Escape' })
  // The search is empty, the slug is untouched and `onClose` was not called: the key was used up
  // by the search.
  expect([field(search).value, slug(), onClose.mock.calls.length]).toEqual(['', 'build-alerts', 0])
})

it('keeps what was typed when the server refuses, with its reason', async () => {
  const { onClose } = open({ initialName: '빌드 알림' })
  // Replaces the default answer before submitting. The server's message is expected word for word
  // in the alert, and the dialog stays open with its slug.
  createChannel.mockRejectedValue(new Error('이미 사용 중인 채널 식별자입니다.'))
  await submit()
  expect(screen.getByRole('alert').textContent).toBe('이미 사용 중인 채널 식별자입니다.')
  expect([slug(), onClose.mock.calls.length]).toEqual(['build-alerts', 0])
})

it('finishes what it began after it was closed, without closing the dialog opened next', async () => {
  const onCreated = vi.fn()
  const { onClose, close } = open({ initialName: '빌드 알림', navigateOnCreate: false, onCreated })
  // Takes the promise's resolve function, so the test decides when the server answers. The
  // executor runs as soon as the promise is made, so `created` is the real one before the submit.
  let created = () => {}
  createChannel.mockReturnValue(new Promise<void>((resolve) => (created = resolve)))
  await submit()
  // While the request is under way, Escape does not close the dialog.
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(onClose).not.toHaveBeenCalled()
  close()
  // The answer arrives after the dialog is gone. `onCreated` still has to hear of the channel, but
  // `onClose` must stay silent, since by then it could close a newer dialog.
  await act(async () => created())
  expect(onCreated).toHaveBeenCalledWith('build-alerts')
  // No channel is opened either, because `navigateOnCreate` is false here.
  expect([onClose.mock.calls.length, useAppStore.getState().currentChannel]).toEqual([0, null])
})
