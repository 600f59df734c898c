/*
 * Switches a dialog between the archive's list and one opened mail. The list sets `openId`,
 * `useLoad` fetches the entry for it, and the mail is laid over the list once the entry has come.
 * Going back sets the id to null, and so does a failed load. Where the host has no archive, the
 * same frame holds an explanation in place of the list.
 */
import { Archive, Download, TriangleAlert } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { PageDialog } from '~/foundation/kit/dialogs/PageDialog'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { errorMessage } from '~/platform/bridge/errors'
import { mailSubjectLabel } from '../formats'
import type { Notify } from '../notify'
import { ArchivedMail } from './ArchivedMail'
import { ArchiveSearch } from './ArchiveSearch'
import { downloadOriginal, getArchiveEntry, hasArchive } from './service'

interface MailArchiveViewProps {
  notify: Notify
  onClose(): void
}

/** Every mail of the user's accounts as it was received, also when the mail server no longer has it. It only reads. */
export function MailArchiveView({ notify, onClose }: MailArchiveViewProps) {
  // From the click until the entry arrives, `openId` is set while `entry` is not; in that time the
  // list is told which mail is being opened.
  const [openId, setOpenId] = useState<string | null>(null)
  const { data: entry } = useLoad(openId, getArchiveEntry, {
    onFailure(failure) {
      notify(errorMessage(failure, '원문을 열 수 없습니다'), 'error')
      // Otherwise the list would go on showing this mail as opening, and choosing it again would
      // set the same id, which is no change of state.
      setOpenId(null)
    },
  })

  // Stands below the hooks, since React needs them to run in the same order on each render.
  if (!hasArchive()) {
    return (
      <ArchiveModalFrame title="메일 보관함" onClose={onClose}>
        <EmptyState
          tone="amber"
          icon={<TriangleAlert size={20} />}
          title="이 버전의 앱에서는 보관함을 열 수 없습니다."
          description="최신 버전으로 업데이트하거나 웹 버전을 이용하세요."
        />
      </ArchiveModalFrame>
    )
  }

  // Title, back button and download go by `entry` and not by `openId`, so the list keeps its own
  // header until the mail can really be shown.
  return (
    <ArchiveModalFrame
      title={entry ? mailSubjectLabel(entry) : '메일 보관함'}
      onBack={entry && (() => setOpenId(null))}
      actions={entry && <OriginalButton id={entry.id} notify={notify} />}
      onClose={onClose}
    >
      {/* The list stays beneath an open mail, and so keeps its place. */}
      <div className={classes('flex h-full flex-col', entry && 'invisible')}>
        <ArchiveSearch openingId={entry ? null : openId} onOpen={setOpenId} />
      </div>
      {entry && <ArchivedMail key={entry.id} entry={entry} notify={notify} />}
    </ArchiveModalFrame>
  )
}

interface ArchiveModalFrameProps {
  title: string
  onBack?(): void
  actions?: ReactNode
  onClose(): void
  children: ReactNode
}

/**
 * `onBack` is taken out of the props because the dialog wants it together with a label; without a
 * handler it gets no back button. The `relative` box is what the opened mail, with its `absolute
 * inset-0`, stretches over, so the mail covers the list but not the dialog's header.
 */
function ArchiveModalFrame({ onBack, children, ...dialog }: ArchiveModalFrameProps) {
  return (
    <PageDialog {...dialog} icon={<Archive size={18} />} back={onBack && { label: '목록으로', onBack }} size="h-[calc(86*var(--vh))] w-192">
      <div className="relative min-h-0 flex-1">{children}</div>
    </PageDialog>
  )
}

/**
 * Keeps the busy state of the download to itself, so a running one concerns this button and not
 * the whole view.
 */
function OriginalButton({ id, notify }: { id: string; notify: Notify }) {
  const { run, isBusy } = useAction(() => downloadOriginal(id, notify))
  return (
    <Button
      size="small"
      icon={<Download size={14} />}
      busy={isBusy}
      {...tooltip('원문(.eml)을 그대로 내려받습니다')}
      onClick={() => void run()}
    >
      원문(.eml)
    </Button>
  )
}
