/*
 * Shows one department as a settings row: its name and slug, a badge when it is inactive, a line
 * that sums up its settings, and its keywords when it has some. The row keeps no state and saves
 * nothing. Its two buttons only call the handlers of the parent, which does the editing and
 * deactivating.
 */
import { Button } from '~/foundation/kit/buttons/Button'
import { Tag } from '~/foundation/kit/marks/Tag'
import { SettingsRow } from '~/foundation/kit/settings/SettingsRow'
import type { DepartmentRecord } from './records'

interface DepartmentRowProps {
  department: DepartmentRecord
  onEdit(): void
  onDeactivate(): void
}

function summaryOf({ notify_policy, ai_enabled, members, lead_tags }: DepartmentRecord): string {
  // 'lead' alone has its own wording; the other policy, 'all', takes the second. With 'lead', AI
  // on, five members and two leads the line reads "담당자 알림 · AI+키워드 · 멤버 5/리드 2".
  const policy = notify_policy === 'lead' ? '담당자 알림' : '전원 알림'
  return `${policy} · ${ai_enabled ? 'AI+키워드' : '키워드'} · 멤버 ${members.length}/리드 ${lead_tags.length}`
}

export function DepartmentRow({ department, onEdit, onDeactivate }: DepartmentRowProps) {
  const { name, slug, active, keywords } = department
  return (
    <SettingsRow stack>
      <div className="min-w-0">
        <p className="flex flex-wrap items-center gap-x-2">
          <span className="min-w-0 font-semibold text-ink">{name}</span>
          <Tag className="max-w-full overflow-hidden font-mono">{slug}</Tag>
          {!active && <Tag tone="rose">비활성</Tag>}
        </p>
        <p className="text-small text-soft">{summaryOf(department)}</p>
        {keywords.length > 0 && <p className="text-muted text-small">키워드: {keywords.join(', ')}</p>}
      </div>
      <div className="flex shrink-0 justify-end gap-1">
        <Button size="small" aria-label={`${name} 수정`} onClick={onEdit}>
          수정
        </Button>
        <Button size="small" variant="plain-danger" aria-label={`${name} 비활성`} onClick={onDeactivate}>
          비활성
        </Button>
      </div>
    </SettingsRow>
  )
}
