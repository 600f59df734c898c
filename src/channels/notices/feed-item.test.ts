/*
 * Pins down how a message is labelled, on which tabs it is listed and what its preview says. Both
 * tables override only the fields that matter on a sample message.
 */
import { expect, it } from 'vitest'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { type FeedTab, isOnTab, messagePreviewText, notificationKindBadge } from './feed-item'

const me = 'jiwoo.han'
const bot = { type: 'service', id: 'b1', display_name: '배포 봇' } as const
const tabs: FeedTab[] = ['all', 'mention', 'system']

it.each<[string, Partial<MessageRecord>, string, string]>([
  ['a channel message', {}, '디자인', 'all'],
  ['one that calls me', { body: '@jiwoo.han님 봐 주세요' }, '멘션 · 디자인', 'all mention'],
  ['one that calls somebody with a longer tag', { body: '@jiwoo.hana 봐 주세요' }, '디자인', 'all'],
  ['one with a tag that only looks like mine', { body: '@jiwoo-han 봐 주세요' }, '디자인', 'all'],
  ['a reply that calls me', { reply_to_id: 'p', body: '@jiwoo.han' }, '답글 · 디자인', 'all mention'],
  ['a reply between two', { reply_to_id: 'p', channel_slug: null }, '답글', 'all'],
  ['a direct message with my tag', { channel_slug: null, body: '@jiwoo.han' }, 'DM', 'all'],
  ['a notice of the system', { channel_slug: null, sender: bot }, '배포 봇', 'all system'],
  ['a notice in a channel I do not know', { channel_slug: 'ops', sender: bot }, 'ops', 'all'],
])('says what %s is, and lists it where it belongs', (_, fields, label, listed) => {
  const message = sampleMessage(fields)
  // Returns an unknown slug unchanged, which is why the row for "ops" expects the bare slug.
  const nameOf = (slug: string) => (slug === 'design' ? '디자인' : slug)
  expect(notificationKindBadge(message, me, nameOf).label).toBe(label)
  expect(tabs.filter((tab) => isOnTab(tab, message, me)).join(' ')).toBe(listed)
})

const files = [{ url: '/uploads/a.png', name: 'a.png', mime: 'image/png', size: 1 }]

// The rows follow the order of precedence: text, then the label of the message type, then the
// attachment count, then the title. Deletion overrides them all.
it.each<[Partial<MessageRecord>, string]>([
  [{ body: ' 네 ', attachments: files }, '네'],
  [{ body: ' ', attachments: files }, '📎 첨부 1개'],
  [{ body: '', msg_type: 'vault_file', attachments: files }, '🗂️ 파일 공유'],
  [{ body: '', title: '점검' }, '점검'],
  [{ body: '네', deleted_at: '2026-03-05T00:00:00Z' }, '삭제된 메시지'],
])('previews %o', (fields, text) => {
  expect(messagePreviewText(sampleMessage(fields))).toBe(text)
})
