import { render } from '@testing-library/react'
import { useLayoutEffect } from 'react'
import { beforeEach, expect, it } from 'vitest'
import { readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { knownTargets, rememberTargets } from '~/foundation/pickers/target-picker/target-memory'
import { getToasts, toast } from '~/foundation/toast/toast'
import type { ChannelRecord, MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAppStore } from './app-store'
import { admitUser, closeConversations, signOut } from './sign-out'

const store = useAppStore.getState
const profiles = { minjun: { user_tag: 'minjun', display_name: '김민준', email: null, avatar_url: null } }
const unsent = { id: 'tmp_1', body: '안 간 글', error: '전송 실패' } as MessageRecord

/** What a user leaves behind in the store. */
function useTheMessenger() {
  store().setMessages([unsent])
  useAppStore.setState({
    profiles,
    channels: [{ slug: 'design', name: '디자인' } as ChannelRecord],
    currentChannel: 'design',
    threadOpen: 'm1',
    dmPanelPeer: 'minjun',
    directConversations: [{ peer_tag: 'minjun', display_name: '김민준', last_message: unsent, last_at: 1, unread: 2, total: 3 }],
    threadReplies: { m1: [unsent] },
    threadUnreadByParent: { m1: 2 },
    threadTotalUnread: 2,
    mentionByChannel: { design: 1 },
    serverUnreadSeed: { design: 4 },
    dmReadByPeer: { minjun: 5 },
    tasksStats: { assigned_active: 1, requester_active: 2, overdue: 3 },
    tasksUnreadCount: 1,
    mailUnreadCount: 2,
    calendarTodayCount: 3,
    notificationFeedUnread: 4,
  })
}

beforeEach(() => {
  useAppStore.setState(useAppStore.getInitialState())
  localStorage.clear()
  sessionStorage.clear()
  standInApi({ logout: async () => ({ user_tag: '', client_token: '' }) })
  admitUser('jiwoo')
  useTheMessenger()
})

/** Keeps something as it goes. */
function Composer() {
  const isSignedIn = useAppStore((state) => state.currentChannel !== null)
  return isSignedIn ? <Field /> : null
}
function Field() {
  useLayoutEffect(() => () => writeDraft('design', '쓰다 만 글'), [])
  return null
}

it('leaves nothing of a user who signed out but the profiles of people', async () => {
  render(<Composer />)
  writeDraft('lunch', '다른 채널에 쓰던 글')
  rememberTargets({ projects: [], proposals: [], channels: [{ slug: 'm-and-a', name: '인수 검토', kind: 'channel' }] })
  toast('인수 검토 채널에 보내지 못했습니다.', 'error')
  await signOut()

  expect(store()).toEqual({ ...useAppStore.getInitialState(), settings: { user_tag: '', client_token: '' }, profiles })
  expect([readDraft('design'), readDraft('lunch'), knownTargets(), getToasts()]).toEqual([undefined, undefined, undefined, []])
})

it('changes nothing when signing out fails', async () => {
  api.logout = () => Promise.reject(new Error('연결 없음'))
  await expect(signOut()).rejects.toThrow()
  expect(store()).toMatchObject({ messages: [unsent], currentChannel: 'design' })
})

it.each([
  ['the same user, who finds the unsent message again', 'jiwoo', [unsent]],
  ['somebody else, who finds none', 'harin', []],
])('after an expired session admits %s', (_who, userTag, messages) => {
  closeConversations()
  expect(store()).toMatchObject({ channels: [], currentChannel: null })
  admitUser(userTag)
  expect(store().messages).toEqual(messages)
})
