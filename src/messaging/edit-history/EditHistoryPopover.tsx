/*
 * Loads the versions of one message by its id and lists them in a floating layer beside the link
 * that opened it. The waiting line, the error and the list each depend on their own part of the
 * load's result. The current text heads the list, marked and tinted, and the replaced ones follow.
 */
import { History } from 'lucide-react'
import { useRef } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { formatDateTimeLong } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import { useFloatingPosition } from '~/foundation/kit/layers/floating'
import { Layer } from '~/foundation/kit/layers/Layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { MessageRevisions } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'

interface EditHistoryPopoverProps {
  messageId: string
  /**
   * Serves twice: the box is positioned against it, and the layer knows it as its trigger.
   */
  anchor: Element
  onClose(): void
}

/** The versions of a message, the newest first. The focus stays on the link, which also closes it. */
export function EditHistoryPopover({ messageId, anchor, onClose }: EditHistoryPopoverProps) {
  const {
    data: revisions,
    error,
    isLoading,
  } = useLoad(messageId, (id) => api.fetchMessageRevisions(id), {
    errorText: (failure) => errorMessage(failure, '이력을 불러오지 못했습니다'),
  })
  const box = useRef<HTMLDivElement>(null)
  useFloatingPosition(box, anchor, 'bottom-start')
  return (
    <Layer kind="popup" focus="stay" trigger={anchor} onClose={onClose} closeOnEsc={false}>
      <div
        ref={box}
        role="dialog"
        aria-label="수정 이력"
        className="fixed max-h-72 w-80 animate-menu-in overflow-y-auto rounded-8 bg-sheet p-3 shadow-2"
      >
        <h3 className="mb-2 flex items-center gap-1.5 font-semibold text-ink text-small">
          <History size={14} aria-hidden />
          수정 이력
        </h3>
        {isLoading && (
          <p className="flex items-center gap-2 text-muted">
            <Spinner />
            불러오는 중…
          </p>
        )}
        {error && <p className="text-rose-700">{error}</p>}
        {revisions && <Versions {...revisions} />}
      </div>
    </Layer>
  )
}

/**
 * The revisions come oldest first: with v1 and v2 replaced and v3 current, the list reads v3, v2,
 * v1. `toReversed` makes a copy, so the loaded data keeps its order. The current text carries the
 * time of the last edit, a replaced one the time at which it gave way.
 */
function Versions({ current, revisions }: MessageRevisions) {
  return (
    <>
      <Version body={current.body} time={current.edited_at} isCurrent />
      {revisions.toReversed().map(({ body, replaced_at }, place) => (
        <Version key={place} body={body} time={replaced_at} />
      ))}
    </>
  )
}

/**
 * Without a time the line leaves it out, since parsing null would give no valid date. An empty
 * body gets a placeholder, so that the version still shows as an entry.
 */
function Version({ body, time, isCurrent = false }: { body: string; time: string | null; isCurrent?: boolean }) {
  return (
    <section className={classes(isCurrent ? 'rounded-6 bg-accent-tint px-2.5 py-2' : 'border-line px-2.5 py-2 not-last:border-b')}>
      <p className="flex gap-1.5 text-caption text-muted">
        {isCurrent && <span className="font-semibold text-accent-ink">현재</span>}
        {time && <time>{formatDateTimeLong(Date.parse(time))}</time>}
      </p>
      {body ? <p className="whitespace-pre-wrap text-body">{body}</p> : <p className="text-muted italic">(본문 없음)</p>}
    </section>
  )
}
