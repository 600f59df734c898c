import { expect, it } from 'vitest'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { countHits } from './text-search'

const forwarded = { msg_type: 'forwarded', body: '배포 건입니다', payload: { forward: { original_body: '배포는 오후로, 배포 뒤 점검' } } }
const mail = { subject: '견적', from_name: '고은별', from_addr: 'byeol@deploy.example', preview: '다음 주에 뵙겠습니다' }

it.each<[string, number, Partial<MessageRecord>, string?]>([
  ['every place in title and text', 3, { title: '배포', body: '배포, 배포' }],
  ['a card once, beside the title', 2, { ...forwarded, title: '배포' }],
  ['the note above a card', 1, { msg_type: 'mail_card', body: '배포 견적이에요', payload: { mail_card: mail } }],
  ['no address behind a name', 0, { msg_type: 'mail_card', payload: { mail_card: mail } }, 'deploy'],
  ['no text in whose place a card stands', 0, { msg_type: 'report', body: '배포', payload: { report: { title: '주간 보고' } } }],
  ['the text of a type without its card', 1, { msg_type: 'report', body: '배포', payload: {} }],
  ['nothing of a deleted message', 0, { ...forwarded, deleted_at: '2026-03-05T00:00:00Z' }],
])('counts %s', (_, hits, fields, term = '배포') => {
  expect(countHits(sampleMessage({ id: 'm1', ...fields }), term)).toBe(hits)
})
