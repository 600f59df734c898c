/*
 * Shows the period of the open item, as fields if it can be edited and as plain text if not. The
 * fields write into a draft that the caller owns. Saving hands the draft's changes to `onSave` and
 * then ends the draft; deleting asks for confirmation first. Both requests go through
 * `change.run`, so they do not overlap with another change in the editor.
 */
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import type { RecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Slider } from '~/foundation/kit/choices/Slider'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { DetailSection } from '~/foundation/kit/page/DetailPanel'
import { type GanttNode, isEditable } from '../records'
import { deleteGanttNode } from '../service'
import type { ScheduleForm } from './schedule-form'
import type { SectionProps } from './section'
import { periodText } from './share-node'

interface ScheduleSectionProps extends SectionProps {
  draft: RecordDraft<ScheduleForm>
  /**
   * Gets only the changed fields. It has to reject when saving fails, because the form ends the
   * draft as soon as this resolves.
   */
  onSave(node: GanttNode, changes: Partial<ScheduleForm>): Promise<void>
  onDeleted(): void
}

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

function ScheduleFields({ node, draft, ctx, change, onSave, onChanged, onDeleted }: ScheduleSectionProps) {
  const { start, end, progress } = draft.fields

  async function save() {
    // Comes before the request, so that anything thrown here stops the save with nothing sent and
    // the draft kept.
    requireReadFields()
    await onSave(node, draft.changes)
    draft.end(draft.changes)
    ctx.notify('항목을 저장했습니다', 'success')
    onChanged()
  }

  async function remove() {
    // Asked outside `change.run`, so the editor does not count as busy while the question is open.
    if (!(await askConfirmation({ title: '이 간트 항목을 삭제할까요?', confirmLabel: '삭제', variant: 'danger' }))) return
    await change.run('delete', async () => {
      // The server knows the record by `refId`; `id` is the one that is unique across the sources.
      // `onDeleted` is reached only if this request succeeds.
      await deleteGanttNode(node.refId)
      ctx.notify('삭제했습니다', 'success')
      onDeleted()
    })
  }

  return (
    <div className="flex flex-col gap-3">
      <DraftNotice draft={draft} />
      <div className="grid grid-cols-2 gap-2 narrow:grid-cols-1">
        <DateField label="시작" value={start} onChange={(day) => draft.change({ start: day })} />
        <DateField label="종료" value={end} onChange={(day) => draft.change({ end: day })} />
      </div>
      <Slider label="진행" value={progress} valueText={`${progress}%`} onChange={(moved) => draft.change({ progress: moved })} />
      <div className="flex justify-end gap-2">
        <Button variant="plain-danger" disabled={change.isBusy} onClick={() => void remove()}>
          삭제
        </Button>
        <Button variant="primary" disabled={change.isBusy} onClick={() => void change.run('save', save)}>
          저장
        </Button>
      </div>
    </div>
  )
}
