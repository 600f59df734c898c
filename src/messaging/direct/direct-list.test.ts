/*
 * Checks which conversations a search finds and in what order, and what the preview of a last
 * message says. Both tests are tables of cases; the search cases share four conversations and one
 * table of names, so changing a fixture touches several of them.
 */
import { expect, it } from 'vitest'
import type { DirectConversation } from '~/foundation/store/state'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { dmPreviewText, listedConversations } from './direct-list'

const withPerson = (peer_tag: string, last_at: number, unread = 0, display_name = ''): DirectConversation => ({
  peer_tag,
  display_name,
  last_message: sampleMessage({ channel_slug: null }),
  last_at,
  unread,
  total: 1,
})
const names = {
  aliases: { 'minjun.choi': '사수' },
  profiles: { 'doyun.lee': { user_tag: 'doyun.lee', display_name: '이도윤', email: '', avatar_url: null } },
}
/**
 * Given in order of time, so the first case shows the regrouping: the unread ones at 4 and 2 come
 * before the read ones at 5 and 3. How many are unread doesn't count, or 120 would come before 2.
 */
const conversations = [
  withPerson('minjun.choi', 5, 0, '최민준'),
  withPerson('Emma.Clarke', 4, 2, 'Emma Clarke'),
  withPerson('doyun.lee', 3),
  withPerson('subin.oh', 2, 120, '오수빈'),
]

// The second text becomes "emma c", which matches the name but not the tag, where a dot stands in
// place of the space.
it.each([
  ['', ['Emma.Clarke', 'subin.oh', 'minjun.choi', 'doyun.lee']],
  [' EMMA c', ['Emma.Clarke']],
  ['수빈', ['subin.oh']],
  ['choi', ['minjun.choi']],
  // Who has never written back is known by their profile alone.
  ['이도', ['doyun.lee']],
  ['사수', ['minjun.choi']],
  ['박', []],
])('finds %j, unread conversations first', (search, tags) => {
  expect(listedConversations(conversations, search, names).map(({ peer_tag }) => peer_tag)).toEqual(tags)
})

const me = { type: 'user', id: 'jiwoo' } as const
const files = [1, 2].map((n) => ({ url: `/uploads/${n}`, name: '', mime: '', size: 0 }))

// The body wins over attachments and these over the title. A deleted message says only that,
// without the prefix for my own, and empty text gets no prefix either.
it.each([
  [{ body: ' 네 ' }, '네'],
  [{ body: '네', sender: me }, '나: 네'],
  [{ body: '', attachments: files, sender: me }, '나: 📎 첨부 2개'],
  [{ body: '', title: '공지' }, '공지'],
  [{ body: '', sender: me }, ''],
  [{ body: '네', sender: me, deleted_at: 'now' }, '삭제된 메시지'],
])('previews %j', (fields, text) => {
  expect(dmPreviewText(sampleMessage(fields), 'jiwoo')).toBe(text)
})
