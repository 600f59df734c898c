import { NotebookPen } from 'lucide-react'
import { useState } from 'react'
import { PanelResizeHandle } from '~/foundation/kit/panels/PanelResizeHandle'
import {
  setStatusComposerWidth,
  statusComposerWidthDefault,
  statusComposerWidthMax,
  statusComposerWidthMin,
  useStatusComposerWidth,
} from '~/foundation/kit/panels/panel-widths'
import { SideDrawer } from '~/foundation/kit/panels/SideDrawer'
import { StatusComposer } from './StatusComposer'
import { useComposer } from './use-composer'

interface StatusComposerDrawerProps {
  date: string
  editable: boolean
  /** When it changes, the stored entry is read again beneath what was typed. */
  reloadKey: object | null
  onClose(): void
  onSaved(): void
}

/** Open while mounted, so every opening starts afresh. */
export function StatusComposerDrawer({ date, editable, reloadKey, onClose, onSaved }: StatusComposerDrawerProps) {
  const composer = useComposer(date, reloadKey, onSaved, onClose)
  const close = () => {
    // A share under way may fail; and what midnight has overtaken can't be shared any more, but is given back.
    if (editable && !composer.share.isBusy) composer.typed.end()
    onClose()
  }
  const storedWidth = useStatusComposerWidth()
  const [draggedWidth, setDraggedWidth] = useState<number>()
  const width = draggedWidth ?? storedWidth
  const keepWidth = (chosen: number) => {
    setStatusComposerWidth(chosen)
    setDraggedWidth(undefined)
  }
  return (
    <SideDrawer
      width={width}
      maxWidth="96%"
      icon={<NotebookPen size={18} />}
      title="오늘의 업무 기록"
      subtitle="오늘 한 일과 앞으로 할 일을 동료들과 공유하세요."
      bodyClassName="flex min-h-0 flex-1 flex-col"
      onClose={close}
      resizeHandle={
        <PanelResizeHandle
          side="left"
          width={width}
          min={statusComposerWidthMin}
          max={statusComposerWidthMax}
          onResize={setDraggedWidth}
          onCommit={keepWidth}
          onReset={() => keepWidth(statusComposerWidthDefault)}
        />
      }
    >
      <StatusComposer composer={composer} date={date} editable={editable} />
    </SideDrawer>
  )
}
