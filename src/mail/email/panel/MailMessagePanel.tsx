import { ArrowLeft, Mail } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { toast } from '~/foundation/toast/toast'
import type { SpecialFolders } from '~/platform/bridge/tool-records/mail'
import type { ComposeMode } from '../compose/compose-target'
import { beginOpening, openComposeWindow } from '../compose/open-compose-window'
import { currentAccount } from '../service'
import { farewellHere, farewellInMainWindow } from './actions'
import { OpenedMailView } from './OpenedMailView'
import { useOpenedMail } from './use-opened-mail'

interface MailMessagePanelProps {
  accountId: string
  folder: string
  /** Null while no mail is selected. */
  uid: number | null
  /** Those of the loaded account when absent. */
  special?: SpecialFolders
  /** Asked when the mail is there: only one that was just opened becomes read. By default it was, together with the panel. */
  takeOpening?(uid: number): boolean
  onSeenChange?(uid: number, seen: boolean): void
  /** The mail has left the folder, or has come back by an undo. Without it the panel closes its window. */
  onActioned?(uid: number): void
  /** Adds a bar with the way back to the list. */
  onBack?(): void
}

/** Shows one mail, and opens the answer to it. */
export function MailMessagePanel(props: MailMessagePanelProps) {
  const { accountId, folder, uid, special, takeOpening, onSeenChange, onActioned, onBack } = props
  const { opened, error, retry, showFlags } = useOpenedMail(uid === null ? null : { accountId, folder, uid }, takeOpening, onSeenChange)
  const mailId = `${accountId} ${uid} ${folder}`

  const keyOf = (mode: ComposeMode) => `${mode} ${mailId}`
  // Whoever presses "전달" while "답장" is still opening has changed their mind.
  const compose = useAction(
    async (mode: ComposeMode) => {
      if (!opened) return
      const isLatest = beginOpening()
      const account = await currentAccount(accountId, opened.account)
      if (isLatest()) openComposeWindow(keyOf(mode), { account, target: { mode, source: opened.mail }, notify: toast })
    },
    { keyOf },
  )

  function content() {
    if (uid === null) return <EmptyState icon={<Mail />} title="메일을 선택하세요" />
    if (error) return <ErrorState title={error} onRetry={retry} />
    if (!opened) return <Loading />
    return (
      <OpenedMailView
        key={mailId}
        opened={opened}
        special={special ?? opened.account?.special}
        onFlags={(flags) => {
          showFlags(flags)
          if (flags.seen !== undefined) onSeenChange?.(uid, flags.seen)
        }}
        onCompose={compose.run}
        onLeft={() => (onActioned ? onActioned(uid) : window.close())}
        farewell={onActioned ? farewellHere(() => onActioned(uid)) : farewellInMainWindow}
      />
    )
  }

  return (
    <section aria-label="메일 읽기" className="flex h-full min-w-0 flex-col">
      {uid !== null && onBack && (
        <div className="flex h-11 shrink-0 items-center gap-1 border-line border-b px-2.5 narrow:h-12 narrow:px-1.5">
          <IconButton label="목록으로" onClick={onBack}>
            <ArrowLeft />
          </IconButton>
          <span className="text-ink text-title">메일</span>
        </div>
      )}
      {content()}
    </section>
  )
}
