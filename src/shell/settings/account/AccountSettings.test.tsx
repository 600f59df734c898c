import { act, cleanup, fireEvent, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import { openPage, standInHost } from '../testing/stand-in-host'
import { AccountSettings } from './AccountSettings'

/**
 * The function itself, not its result: each `store()` reads the state of that moment.
 */
const store = useAppStore.getState
/**
 * Lets answers that are already resolved arrive and be rendered.
 */
const settle = () => act(async () => {})
const lastToast = () => getToasts().at(-1)?.message

/**
 * The second device has no version, so that its line can be seen to leave that part out.
 */
const devices = [
  { _id: 'd1', device_name: '지우의 아이폰', platform: 'ios', app_version: '1.4.0', last_seen_at: new Date().toISOString() },
  { _id: 'd2', device_name: '사무실 맥', platform: 'macos', app_version: '', last_seen_at: new Date().toISOString() },
]
/**
 * Answers as a server would: an empty name clears the custom one, and the name of the organisation
 * becomes the displayed one again.
 */
const setName = vi.fn(async (name: string) => ({
  display_name: name || '한지우',
  base_display_name: '한지우',
  custom_display_name: name || null,
}))
const removeAvatar = vi.fn(async () => undefined)
const logout = vi.fn()

// Clearing forgets the recorded calls but keeps the implementations, so counts start at zero and
// `setName` still answers.
beforeEach(() => {
  vi.clearAllMocks()
  standInHost({ profile: { setName, removeAvatar }, listMyDevices: async () => devices, logout })
})
afterEach(cleanup)

const nameField = () => screen.getByRole('textbox', { name: '표시 이름' })
/**
 * Leaves the field with Enter, which is what saves the name.
 */
async function enterName(name: string) {
  fireEvent.change(nameField(), { target: { value: name } })
  fireEvent.keyDown(nameField(), { key: 'Enter' })
  await settle()
}

it('shows a new name everywhere at once, and blanks bring back the one of the organisation', async () => {
  openPage(<AccountSettings onClose={() => {}} />)
  await enterName(' 지우 ')
  // The blanks around the name are cut off before it is sent.
  expect(setName).toHaveBeenLastCalledWith('지우')
  expect([store().settings?.display_name, store().profiles.jiwoo?.display_name]).toEqual(['지우', '지우'])
  expect(lastToast()).toBe('표시 이름을 변경했습니다.')

  await enterName('지우')
  // Entering the name that is already set sends nothing, so the count stays at one.
  expect(setName).toHaveBeenCalledTimes(1)

  await enterName('   ')
  // Blanks alone are cut down to an empty name, which asks for the original one.
  expect(setName).toHaveBeenLastCalledWith('')
  expect(store().profiles.jiwoo?.display_name).toBe('한지우')
  expect(lastToast()).toBe('기본 이름으로 되돌렸습니다.')
})

it('removes the photo from every view', async () => {
  openPage(<AccountSettings onClose={() => {}} />, { avatar_url: '/uploads/me.jpg' })
  fireEvent.click(screen.getByRole('button', { name: '제거' }))
  await settle()
  // The photo has to go from the settings and from the user's profile, or some views would go on
  // showing it.
  expect([store().settings?.avatar_url, store().profiles.jiwoo?.avatar_url]).toEqual([null, null])
  screen.getByRole('button', { name: '사진 등록' })
})

// The second file has an allowed type and is refused for its size alone: 12 MiB is above the limit
// of 10 MB.
it.each([
  ['a document', new File(['x'], 'a.pdf', { type: 'application/pdf' }), '이미지 파일만 선택할 수 있습니다.'],
  ['12 MiB', new File([new Uint8Array(12 * 1024 ** 2)], 'a.png', { type: 'image/png' }), '10MB 이하 이미지를 선택해 주세요.'],
])('refuses %s as a photo before the editor opens', async (_case, file, reason) => {
  const { container } = openPage(<AccountSettings onClose={() => {}} />)
  await settle()
  // The file input is found by its type in the markup. Were it missing, no toast would come and
  // the expectation below would fail.
  const chooser = container.querySelector('input[type=file]')
  if (chooser) fireEvent.change(chooser, { target: { files: [file] } })
  await settle()
  expect(lastToast()).toBe(reason)
  expect(screen.queryByText('프로필 사진 편집')).toBeNull()
})

it('names the devices and marks this one', async () => {
  openPage(<AccountSettings onClose={() => {}} />)
  await settle()
  screen.getByText('iOS · v1.4.0 · 마지막 활동 방금')
  screen.getByText('macOS · 마지막 활동 방금')
  expect(screen.getAllByText('현재 기기')).toHaveLength(1)
})

it('signs out after a second question, and stays when that fails', async () => {
  const onClose = vi.fn()
  openPage(<AccountSettings onClose={onClose} />)
  await settle()
  // The button has the same name before and after the question appears, so one helper serves for
  // both presses.
  const press = async () => {
    fireEvent.click(screen.getByRole('button', { name: '로그아웃' }))
    await settle()
  }
  // Keeps the expected failure out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await press()
  expect(logout).not.toHaveBeenCalled()

  logout.mockRejectedValueOnce(new Error('연결 없음'))
  // The second press confirms and reaches the host, which refuses; the dialog stays open and the
  // user signed in.
  await press()
  expect(onClose).not.toHaveBeenCalled()
  expect(store().settings?.user_tag).toBe('jiwoo')

  logout.mockResolvedValueOnce({ user_tag: '' })
  // One press is enough now, since the question still stands after the failure.
  await press()
  expect(onClose).toHaveBeenCalledOnce()
  // The host's answer carries an empty user tag, and it is taken over into the store.
  expect(store().settings?.user_tag).toBe('')
})
