/*
 * Maps the action names of audit records to a label and tag colours. The lookup accepts only the
 * table's own keys, so an action called 'constructor' is shown by that name and does not pick up
 * something inherited from Object.prototype.
 */
import { tagTones } from '~/foundation/kit/marks/Tag'

const plain = tagTones.slate

/**
 * The keys must match the recorded action exactly. The last two use class names of their own with
 * a border and text colour, in place of a tone from Tag.
 */
const actions: Record<string, { label: string; colors: string }> = {
  'entry.create': { label: '생성', colors: plain },
  'entry.update': { label: '수정', colors: plain },
  'entry.delete': { label: '삭제', colors: tagTones.rose },
  'entry.restore': { label: '복원', colors: plain },
  'entry.purge': { label: '영구 삭제', colors: tagTones.rose },
  'entry.view': { label: '조회', colors: plain },
  'entry.reveal': { label: '비밀번호 표시', colors: tagTones.amber },
  'entry.copy': { label: '복사', colors: tagTones.amber },
  'entry.url_open': { label: 'URL 열기', colors: plain },
  'permission.grant': { label: '권한 부여', colors: tagTones.emerald },
  'permission.revoke': { label: '권한 취소', colors: 'border-rose-200 text-rose-700' },
  'permission.expire': { label: '권한 만료', colors: 'border-amber-200 text-amber-700' },
}

/** An action that this client does not know shows as it came. */
export const auditLabelOf = (action: string): { label: string; colors: string } =>
  Object.hasOwn(actions, action) && actions[action] ? actions[action] : { label: action, colors: plain }
