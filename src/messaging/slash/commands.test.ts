/*
 * Checks how the text of task and approval commands is recognised and taken apart. Both parsers
 * work on the text alone, so no mocks are needed.
 */
import { expect, it } from 'vitest'
import { isApprovalSlashCommand, parseApprovalSlash } from './approval-command'
import { isTaskSlashCommand, parseSlashTask } from './task-command'

it.each([
  ['/할일 보고서 검토', { command: 'task', title: '보고서 검토' }],
  ['  /TASK  보고서\n 검토 !HIGH ', { command: 'task', title: '보고서 검토', priority: 'high' }],
  [
    '/요청 @kim 보고서 !낮음 @lee@corp.kr #sales',
    { command: 'request', title: '보고서', priority: 'low', assignee_tag: 'lee@corp.kr', channel_slug: 'sales' },
  ],
  ['/할일 전화 !urgent ^다음주 !높음', { command: 'task', title: '전화', priority: 'high' }],
  ['/할일 @ 표시 # ! 하기', { command: 'task', title: '@ 표시 # ! 하기' }],
  [`/할일 ${'가'.repeat(200)}`, { command: 'task', title: '가'.repeat(200) }],
  ['/할일', '제목이 필요합니다. 예: /할일 보고서 검토 ^금요일 !높음'],
  ['/할일 ^내일', '제목이 필요합니다'],
  ['/요청 보고서', '`/요청` 은 받는 사람이 필요합니다. 예: /요청 @kim 보고서 검토'],
  [`/할일 ${'가'.repeat(201)}`, '제목은 200자 이하'],
])('reads %j', (text, expected) => {
  const result = parseSlashTask(text)
  expect(result.ok ? result.parsed : result.error).toEqual(expected)
})

it('takes a word that only begins like a command for a message', () => {
  for (const text of ['/할일들', '/tasks 보기', '/drafting', '할일 보고서', '/결재함']) {
    expect(isTaskSlashCommand(text) || isApprovalSlashCommand(text), text).toBe(false)
  }
})

// A box word counts only when it is all that follows the command: 목록 opens the box, but 목록 정리 is
// text for a draft.
it.each([
  ['/결재', 'open', ''],
  ['/결재 함', 'open', ''],
  ['/Approval LIST', 'open', ''],
  ['/기안 다음주 화수 연차', 'draft', '다음주 화수 연차'],
  ['/결재 목록 정리', 'draft', '목록 정리'],
])('reads %j as "%s"', (command, mode, text) => {
  expect(isApprovalSlashCommand(command)).toBe(true)
  expect(parseApprovalSlash(command)).toEqual({ mode, text })
})
