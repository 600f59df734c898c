import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Slider } from '~/foundation/kit/choices/Slider'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { requireReadDates } from '~/foundation/kit/date-fields/unread-dates'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { DetailSection } from '~/foundation/kit/page/DetailPanel'
import { deleteGanttNode, updateGanttNode } from '../client'
import { type GanttNode, isEditable } from '../records'
import { followReload, scheduleFormOf } from './schedule-form'
import type { SectionProps } from './section'
import { periodText } from './share-node'

type ScheduleSectionProps = SectionProps & { onDeleted(): void }

export function ScheduleSection(props: ScheduleSectionProps) {
  const { node } = props
  return (
    <DetailSection title="일정">
      {isEditable(node) ? (
        <ScheduleFields {...props} />
      ) : (
        <p className="text-body">
          {periodText(node)} {node.source === 'portal' && <span className="text-muted text-small">(포털 연동 — 읽기 전용)</span>}
        </p>
      )}
    </DetailSection>
  )
}

function useScheduleForm(node: GanttNode) {
  const [loaded, setLoaded] = useState(node)
  const [form, setForm] = useState(() => scheduleFormOf(node))
  if (loaded !== node) {
    setLoaded(node)
    setForm(followReload(form, scheduleFormOf(loaded), scheduleFormOf(node)))
  }
  return [form, setForm] as const
}

function ScheduleFields({ node, ctx, change, onChanged, onDeleted }: ScheduleSectionProps) {
  const [form, setForm] = useScheduleForm(node)

  async function save() {
    requireReadDates()
    await updateGanttNode(node.refId, { start: form.start || null, end: form.end || null, progress: form.progress })
    ctx.notify('항목을 저장했습니다', 'success')
    onChanged()
  }

  async function remove() {
    if (!(await askConfirmation({ title: '이 간트 항목을 삭제할까요?', confirmLabel: '삭제', variant: 'danger' }))) return
    await change.run(async () => {
      await deleteGanttNode(node.refId)
      ctx.notify('삭제했습니다', 'success')
      onDeleted()
    })
  }

  return (
    <div className="flex flex-col gap-3">
      <div className="grid grid-cols-2 gap-2 narrow:grid-cols-1">
        <DateField label="시작" value={form.start} onChange={(start) => setForm({ ...form, start })} />
        <DateField label="종료" value={form.end} onChange={(end) => setForm({ ...form, end })} />
      </div>
      <Slider label="진행" value={form.progress} valueText={`${form.progress}%`} onChange={(progress) => setForm({ ...form, progress })} />
      <div className="flex justify-end gap-2">
        <Button variant="plain-danger" disabled={change.isBusy} onClick={() => void remove()}>
          삭제
        </Button>
        <Button variant="primary" disabled={change.isBusy} onClick={() => void change.run(save)}>
          저장
        </Button>
      </div>
    </div>
  )
}
