import { RefreshCw, Trash2 } from 'lucide-react'
import { formatDateTimeLong } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { Tag, type TagTone } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { PluginContext } from '~/foundation/plugins/context'
import { entryOf } from '~/foundation/store/entry-of'
import { ColorDot } from '../gantt-chart/ColorDot'
import type { ReportPortal } from '../gantt-chart/records'
import { deleteReportPortal, syncReportPortal, testReportPortal, updateReportPortal } from '../gantt-chart/service'
import { useNotifiedAction } from '../gantt-chart/use-notified-action'

interface PortalCardProps {
  portal: ReportPortal
  ctx: PluginContext
  onChanged(): void
}

const statusTones: Record<string, TagTone> = { error: 'rose', syncing: 'amber' }

function authText({ auth_mode, has_token }: ReportPortal): string {
  if (auth_mode !== 'bearer') return 'path'
  return has_token ? 'Bearer🔒' : 'Bearer⚠'
}

export function PortalCard(props: PortalCardProps) {
  const { portal } = props
  const { title, timezone } = portal.project_meta
  return (
    <section aria-label={portal.name} className="flex flex-col gap-1 rounded-8 border border-line p-3 text-small text-soft">
      <div className="flex items-center gap-2">
        <ColorDot color={portal.color} />
        <h3 className="truncate font-semibold text-ink text-reading">{portal.name}</h3>
        <Tag tone={entryOf(statusTones, portal.sync_status) ?? 'emerald'}>{portal.sync_status}</Tag>
        {!portal.enabled && <Tag>비활성</Tag>}
      </div>
      {title && (
        <p>
          {title} {timezone && <span className="text-muted">· {timezone}</span>}
        </p>
      )}
      <p {...tooltip(portal.base_url)} className="truncate font-mono text-muted">
        {portal.base_url}
      </p>
      <p className="flex flex-wrap gap-x-3">
        <span>
          작업 <b className="text-ink">{portal.task_count}</b>
        </span>
        <span>인증 {authText(portal)}</span>
        <span>{portal.last_synced_at ? formatDateTimeLong(Date.parse(portal.last_synced_at)) : '미동기화'}</span>
      </p>
      {portal.sync_error && (
        <p {...tooltip(portal.sync_error)} className="truncate text-rose-700">
          ⚠ {portal.sync_error}
        </p>
      )}
      <PortalActions {...props} />
    </section>
  )
}

function PortalActions({ portal: { id, name, enabled }, ctx, onChanged }: PortalCardProps) {
  const sync = useNotifiedAction(
    ctx,
    async (force: boolean) => {
      const { result } = await syncReportPortal(id, force)
      onChanged()
      if (!result.ok) throw new Error(`동기화 실패: ${result.error}`)
      ctx.notify(`동기화 완료 — +${result.upserted} / -${result.deleted} (총 ${result.task_count})`, 'success')
    },
    { keyOf: () => id },
  )
  const test = useNotifiedAction(ctx, async () => {
    const { ok, error } = await testReportPortal(id)
    if (!ok) throw new Error(`연결 실패: ${error}`)
    ctx.notify('연결 정상', 'success')
  })
  const toggle = useNotifiedAction(ctx, async () => {
    await updateReportPortal(id, { enabled: !enabled })
    onChanged()
  })
  const remove = useNotifiedAction(ctx, async () => {
    const title = `'${name}' 연동을 삭제할까요? (동기화된 항목도 제거됩니다)`
    if (!(await askConfirmation({ title, confirmLabel: '삭제', variant: 'danger' }))) return
    await deleteReportPortal(id)
    ctx.notify('삭제했습니다', 'success')
    onChanged()
  })

  return (
    <div className="mt-auto flex flex-wrap items-center gap-1 pt-2">
      <Button size="small" variant="secondary" icon={<RefreshCw size={14} />} busy={sync.isBusy} onClick={() => void sync.run(false)}>
        동기화
      </Button>
      <Button {...tooltip('전체 재동기화')} size="small" variant="plain" disabled={sync.isBusy} onClick={() => void sync.run(true)}>
        전체
      </Button>
      <Button size="small" variant="plain" onClick={() => void test.run()}>
        테스트
      </Button>
      <Button size="small" variant="plain" onClick={() => void toggle.run()}>
        {enabled ? '비활성' : '활성'}
      </Button>
      <IconButton label="삭제" className="ml-auto" onClick={() => void remove.run()}>
        <Trash2 />
      </IconButton>
    </div>
  )
}
