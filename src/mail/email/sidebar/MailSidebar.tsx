/*
 * Stacks the account switcher, the folder list and the mailbox usage into the mail sidebar.
 * Folders and selection come from the mail store, and a click on a folder goes back there.
 * Switcher and usage keep their place at top and bottom while the folders scroll between them.
 */
import { createElement } from 'react'
import { classes } from '~/foundation/kit/classes'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import type { MailFolder } from '~/platform/bridge/tool-records/mail'
import { useMailStore } from '../store/mail-store'
import { AccountSwitcher } from './AccountSwitcher'
import { mailFolderBadgeCount, mailFolderIcon, sortMailFolders } from './folders'
import { MailboxUsagePanel } from './MailboxUsagePanel'

interface MailSidebarProps {
  onAddAccount(): void
  /** Without one it takes its natural width and draws its own edge. */
  width?: number
}

/**
 * A given width is set as inline style and also handed to the usage panel, which shortens its text
 * by it. An empty folder list is shown as still synchronizing, and without a selected account the
 * usage is left out.
 */
export function MailSidebar({ onAddAccount, width }: MailSidebarProps) {
  const accountId = useMailStore((state) => state.selectedAccountId)
  const folders = useMailStore((state) => state.folders)
  return (
    <aside
      className={classes('flex shrink-0 flex-col overflow-hidden', width === undefined && 'w-60 grow border-line border-r')}
      style={{ width }}
    >
      <AccountSwitcher onAddAccount={onAddAccount} />
      <nav aria-label="메일 폴더" className="min-h-0 flex-1 overflow-y-auto py-1.5">
        {sortMailFolders(folders).map((folder) => (
          <FolderRow key={folder.path} folder={folder} />
        ))}
        {folders.length === 0 && <p className="truncate px-3.5 py-1.5 text-muted text-small">폴더 동기화 중…</p>}
      </nav>
      {accountId && <MailboxUsagePanel accountId={accountId} width={width} />}
    </aside>
  )
}

/**
 * 999 is still written out, 1000 becomes "999+".
 */
const largestCount = 999

/**
 * The path identifies a folder, for the selection as for the row's key; it also stands in as title
 * when the name is empty.
 */
function FolderRow({ folder }: { folder: MailFolder }) {
  const isSelected = useMailStore((state) => state.selectedFolder === folder.path)
  const selectFolder = useMailStore((state) => state.selectFolder)
  // A count of 0 puts false into metaElements, which React does not render, so no "0" appears.
  const count = mailFolderBadgeCount(folder)
  return (
    <ListRow
      active={isSelected}
      aria-current={isSelected || undefined}
      startElement={createElement(mailFolderIcon(folder), { size: 16, className: classes('shrink-0', !isSelected && 'text-faint') })}
      title={folder.name || folder.path}
      metaElements={[count > 0 && (count > largestCount ? `${largestCount}+` : count)]}
      onClick={() => selectFolder(folder.path)}
    />
  )
}
