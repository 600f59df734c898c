/*
 * Lists a mail's attachments as chips, each with a preview button, a download button and, if the
 * owner offers it, a button that saves to the library. The strip filters the parts and lays them
 * out; a chip works out its own state from the ids of the parts in work. The callbacks and these
 * ids arrive together in one `actions` object, which is passed down whole. On a narrow window the
 * chips form one row that scrolls sideways, and the drag guard keeps a swipe from pressing a chip.
 */
import { Download, FolderInput, Paperclip, TriangleAlert } from 'lucide-react'
import { isRiskyAttachmentName } from '~/foundation/files/risky-names'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { MailAttachmentPart } from '~/platform/bridge/tool-records/mail'
import { isListedAttachment } from './attachment-kinds'
import { useDragClickGuard } from './drag-click-guard'

export interface AttachmentActions {
  onPreviewAttachment?(part: MailAttachmentPart): void
  onDownloadAttachment?(part: MailAttachmentPart): void
  /**
   * Left out where saving is not possible; the button is then not drawn, whereas a missing preview
   * or download callback leaves its button visible but disabled.
   */
  onSaveToVault?(part: MailAttachmentPart): void
  /**
   * Undefined when no preview is running, which matches no part, not even one whose id is empty.
   */
  previewingPartId?: string
  downloadingPartId?: string
}

export function AttachmentStrip({ parts, actions }: { parts: MailAttachmentPart[]; actions: AttachmentActions }) {
  const isNarrow = useIsNarrow()
  // Called on wide windows too and before the early return, since hooks must run in the same order
  // on each render; the guard is attached to the list only when narrow.
  const guard = useDragClickGuard()
  // Parts that are not for listing are dropped before the count, so a mail with only such parts
  // gets no strip at all. A listed part without an id is keyed by its position instead, as in
  // `at-0`.
  const listed = parts.filter(isListedAttachment)
  if (listed.length === 0) return null
  return (
    <ul
      aria-label="첨부 파일"
      {...(isNarrow && guard)}
      className={classes(
        'flex shrink-0 gap-1.5 border-line border-b py-2',
        isNarrow ? 'scrollbar-none overflow-x-auto px-4' : 'max-h-32 flex-wrap overflow-y-auto px-5',
      )}
    >
      {listed.map((part, position) => (
        <MailAttachmentChip key={part.partId || `at-${position}`} part={part} actions={actions} />
      ))}
    </ul>
  )
}

/**
 * The size is rounded up to whole KB: 1 byte shows as 1KB and 1025 bytes as 2KB. A size of 0 shows
 * as 0KB, and an unknown size shows nothing.
 */
function MailAttachmentChip({ part, actions }: { part: MailAttachmentPart; actions: AttachmentActions }) {
  const { onPreviewAttachment, onDownloadAttachment, onSaveToVault, previewingPartId, downloadingPartId } = actions
  const isPreviewing = previewingPartId === part.partId
  const isDownloading = downloadingPartId === part.partId
  // Locks all buttons of this chip while it is being previewed or downloaded; the other chips stay
  // usable. A part without an id cannot be asked for, so its chip stays disabled.
  const isDisabled = isPreviewing || isDownloading || !part.partId
  // Judged by the name alone, and it changes just the colours, the icon and the tooltip. The
  // buttons still work; whether the file is refused is decided by the call behind them.
  const isRisky = isRiskyAttachmentName(part.filename)
  const Icon = isRisky ? TriangleAlert : Paperclip
  return (
    <li
      className={classes(
        'flex h-7.5 max-w-80 shrink-0 items-center rounded-8 border pr-0.5 text-small narrow:h-10',
        isRisky ? 'border-amber-200 bg-amber-50 text-amber-800' : 'border-line-strong bg-sunken text-body',
      )}
    >
      <button
        type="button"
        disabled={isDisabled || !onPreviewAttachment}
        {...tooltip(isRisky ? '실행·매크로 파일일 수 있어 보안 검사 후 차단될 수 있습니다' : '클릭하여 미리보기 (안전 변환)')}
        onClick={() => onPreviewAttachment?.(part)}
        className="flex h-full min-w-0 items-center gap-1.5 rounded-8 pr-1 pl-2.5 disabled:opacity-50"
      >
        {isPreviewing ? <Spinner /> : <Icon size={14} className="shrink-0" />}
        <span className="truncate">{part.filename || '(이름 없음)'}</span>
        {part.size !== undefined && <span className="shrink-0 text-muted">{Math.ceil(part.size / 1024)}KB</span>}
      </button>
      <IconButton
        label="다운로드 (보안 검사 후 저장)"
        size="small"
        disabled={isDisabled || !onDownloadAttachment}
        onClick={() => onDownloadAttachment?.(part)}
      >
        {isDownloading ? <Spinner /> : <Download />}
      </IconButton>
      {onSaveToVault && (
        <IconButton label="자료실에 저장" size="small" disabled={isDisabled} onClick={() => onSaveToVault(part)}>
          <FolderInput />
        </IconButton>
      )}
    </li>
  )
}
