import { useT } from '~/foundation/i18n/provider'
import { classes } from '~/foundation/kit/classes'
import { useIsDraggingChannel } from './drag-state'

/** Stands in an empty place, and becomes a box to drop into while a channel is dragged. */
function Hint({ idle, dragging }: { idle?: string; dragging: string }) {
  const isDragging = useIsDraggingChannel()
  const text = isDragging ? dragging : idle
  if (!text) return null
  return (
    <p
      className={classes(
        'flex h-7.5 items-center rounded-6 px-2 text-muted text-small narrow:h-11',
        isDragging && 'border border-accent-line border-dashed text-accent-ink',
      )}
    >
      {text}
    </p>
  )
}

interface EmptyHintProps {
  /** The filters may hide what the zone holds. */
  isNarrowed: boolean
}

export function EmptyPinnedHint({ isNarrowed }: EmptyHintProps) {
  const t = useT()
  return <Hint idle={isNarrowed ? undefined : t('sidebar.pinHelpEmpty')} dragging={t('sidebar.pinHelpDragging')} />
}

export const EmptySectionHint = ({ isNarrowed }: EmptyHintProps) => (
  <Hint idle={isNarrowed ? undefined : '채널을 드래그해 추가'} dragging="여기에 놓기" />
)

/** In the zone of channels without a section. */
export function DropHint() {
  const t = useT()
  return <Hint dragging={t('sidebar.unpinHelpDragging')} />
}
