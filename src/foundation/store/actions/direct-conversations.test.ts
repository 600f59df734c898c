import { beforeEach, expect, it } from 'vitest'
import { rememberPeerName } from '~/foundation/people/peer-names'
import type { MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAppStore } from '../app-store'
import { sampleMessage } from '../testing/sample-message'
import { buildDirectConversations } from './direct-conversations'

beforeEach(() => localStorage.clear())

const from = (id: string, received_at: number, more: Partial<MessageRecord> = {}) =>
  sampleMessage({ channel_slug: null, sender: { type: 'user', id }, target_users: ['me'], received_at, ...more })
const toLee = { target_users: ['me', '', 'lee'] }

it('gathers direct messages by the other person, latest first', () => {
  rememberPeerName('kim', '김서연')
  const latest = from('kim', 9)
  const rows = buildDirectConversations(
    [
      from('me', 8, toLee),
      from('lee', 7, { sender: { type: 'user', id: 'lee', display_name: '이도윤' } }),
      latest,
      from('lee', 6, { read: true }),
      from('lee', 99, { reply_to_id: 'p' }),
      from('me', 99, { target_users: ['me'] }),
      from('nobody', 99, { sender: null, ...toLee }),
      from('lee', 99, { channel_slug: 'design' }),
    ],
    'me',
  )
  expect(rows).toMatchObject([
    { peer_tag: 'kim', display_name: '김서연', last_message: latest, last_at: 9, unread: 1, total: 1 },
    { peer_tag: 'lee', display_name: '이도윤', last_at: 8, unread: 1, total: 3 },
  ])
})

it('shows nobody the conversations of who signed out meanwhile', async () => {
  let answer = (_: MessageRecord[]) => {}
  standInApi({
    getSettings: async () => ({ user_tag: 'me' }),
    fetchMessages: () => new Promise((resolve) => (answer = resolve)),
  })
  const { setSettings, refreshDirectConversations } = useAppStore.getState()
  setSettings(await api.getSettings())
  const refreshed = refreshDirectConversations()
  setSettings(null)
  answer([from('lee', 1)])
  await refreshed
  expect(useAppStore.getState().directConversations).toEqual([])
})

it('keeps to the newest answer when an older one comes after it, or a newer one fails', async () => {
  const answers: { resolve(messages: MessageRecord[]): void; reject(): void }[] = []
  standInApi({
    getSettings: async () => ({ user_tag: 'me' }),
    fetchMessages: () => new Promise((resolve, reject) => answers.push({ resolve, reject })),
  })
  const { setSettings, refreshDirectConversations } = useAppStore.getState()
  setSettings(await api.getSettings())
  const refreshes = [refreshDirectConversations(), refreshDirectConversations(), refreshDirectConversations()]
  answers[2]?.reject()
  answers[1]?.resolve([from('lee', 2)])
  await Promise.all(refreshes.slice(1))
  answers[0]?.resolve([from('lee', 1)])
  await refreshes[0]
  expect(useAppStore.getState().directConversations).toMatchObject([{ last_at: 2 }])
})
