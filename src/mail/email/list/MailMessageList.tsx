/*
 * Shows either the selected folder's mails or the hits of a search, each as a LongList of MailRow.
 * Hits that are null or absent mean the folder, while an empty array still counts as a search and
 * leads to its own empty state. Selection, flags and retries go through the mail store; opening a
 * mail is left to the caller's callbacks.
 */
import { Inbox } from 'lucide-react'
import { LongList } from '~/foundation/kit/lists/LongList'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { MailSearchHit } from '~/platform/bridge/tool-records/mail'
import { folderRoleOf } from '../folder-role'
import { useMailStore } from '../store/mail-store'
import { selectedMailAccount } from '../store/state'
import { MailRow } from './MailRow'

interface MailMessageListProps {
  onOpen(uid: number): void
  /** Shown in place of the selected folder's rows. */
  hits?: MailSearchHit[] | null
  /**
   * Without it a hit is opened through onOpen by its uid alone and its folder is lost, so a caller
   * whose hits span folders has to give this.
   */
  onOpenHit?(hit: MailSearchHit): void
}

export function MailMessageList({ onOpen, hits, onOpenHit }: MailMessageListProps) {
  return (
    <div className="@container flex min-h-0 flex-1 flex-col">
      {hits ? <Hits hits={hits} onOpen={onOpenHit ?? ((hit) => onOpen(hit.uid))} /> : <FolderRows onOpen={onOpen} />}
    </div>
  )
}

function FolderRows({ onOpen }: { onOpen(uid: number): void }) {
  const account = useMailStore(selectedMailAccount)
  const folder = useMailStore((state) => state.selectedFolder)
  const messages = useMailStore((state) => state.messages)
  const selectedUid = useMailStore((state) => state.selectedUid)
  // Only an empty list counts as on its way; a reload with rows at hand keeps them on screen.
  const isOnItsWay = useMailStore((state) => state.loadingMessages && state.messages.length === 0)
  const hasFailed = useMailStore((state) => state.error !== null)
  const loadMessages = useMailStore((state) => state.loadMessages)
  const loadingMore = useMailStore((state) => state.loadingMore)
  const loadOlder = useMailStore((state) => state.loadOlder)
  const toggleFlagged = useMailStore((state) => state.toggleFlagged)
  const role = folderRoleOf(folder, account?.special, account)

  // The order of these checks matters: a list is called empty only once it is neither loading nor
  // failed. With rows at hand a failure does not replace them.
  if (isOnItsWay) return <Loading />
  // The view's banner says why.
  if (messages.length === 0 && hasFailed) return <ErrorState title="불러오지 못했습니다" onRetry={loadMessages} />
  if (messages.length === 0) return <EmptyState icon={<Inbox />} title="메일이 없습니다" />
  // The key holds account and folder, so a switch mounts a new list and nothing kept inside the
  // old one carries over. The footer has a fixed height, so the spinner's coming and going does
  // not move the rows.
  return (
    <LongList
      key={`${account?.id} ${folder}`}
      label="메일 목록"
      items={messages}
      itemKey={(mail) => mail.uid}
      onEndReached={loadOlder}
      footer={<div className="grid h-9 place-items-center text-muted">{loadingMore && <Spinner />}</div>}
    >
      {(mail) => (
        <MailRow
          mail={mail}
          role={role}
          isSelected={mail.uid === selectedUid}
          onOpen={() => onOpen(mail.uid)}
          onToggleFlag={() => toggleFlagged(mail.uid, !mail.flagged)}
        />
      )}
    </LongList>
  )
}

/** Hits lie in any folder, where the same uid is another mail. */
function Hits({ hits, onOpen }: { hits: MailSearchHit[]; onOpen(hit: MailSearchHit): void }) {
  // Compared along with the uid: if mail 7 of one folder is selected, a hit with uid 7 in another
  // folder must not be marked.
  const folder = useMailStore((state) => state.selectedFolder)
  const selectedUid = useMailStore((state) => state.selectedUid)
  // Given the hit's own folder path as a third argument, since the hit need not lie in the
  // selected folder.
  const toggleFlagged = useMailStore((state) => state.toggleFlagged)
  const hasFailed = useMailStore((state) => state.searchFailed)
  const query = useMailStore((state) => state.searchQuery)
  const runSearch = useMailStore((state) => state.runSearch)
  // The view's banner says why.
  if (hits.length === 0 && hasFailed) return <ErrorState title="검색하지 못했습니다" onRetry={() => void runSearch(query)} />
  if (hits.length === 0) return <EmptyState icon={<Inbox />} title="검색 결과가 없습니다" />
  // A new query mounts a new list. The item key joins uid and folder path, because the uid alone
  // can occur twice among the hits.
  return (
    <LongList key={query} label="메일 검색 결과" items={hits} itemKey={(hit) => `${hit.uid} ${hit.folder_path}`}>
      {(hit) => (
        <MailRow
          mail={hit}
          isSelected={hit.uid === selectedUid && hit.folder_path === folder}
          onOpen={() => onOpen(hit)}
          onToggleFlag={() => toggleFlagged(hit.uid, !hit.flagged, hit.folder_path)}
        />
      )}
    </LongList>
  )
}
