/*
 * Draws the bar above the mail view: title, folder name, search and the tools. What it shows
 * follows from the store's account, search and sync state, while the actions come from the owner
 * as callbacks, except for syncing and the assistant, which it starts itself. Without an account
 * the folder button gives way to a plain icon, search and compose are left out, and refresh is
 * disabled. The narrow layout puts the search field in a row of its own, behind a toggle.
 */
import { Archive, CircleHelp, Mail, Menu, PanelLeftClose, PanelLeftOpen, Search, Settings, Sparkles, SquarePen, X } from 'lucide-react'
import { useState } from 'react'
import { openAssistant } from '~/foundation/assistant/open-assistant'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { classes } from '~/foundation/kit/classes'
import type { Notify } from '../notify'
import { useMailStore } from '../store/mail-store'
import { type MailSearch, MailSearchField } from './search'

interface MailHeaderProps {
  isNarrow: boolean
  isSidebarCollapsed: boolean
  search: MailSearch
  notify: Notify
  /** Opens the drawer in the narrow layout; else folds or unfolds the sidebar. */
  onFolders(): void
  onCompose(): void
  onOpenArchive(): void
  onOpenHelp(): void
  onOpenSettings(): void
  onClose(): void
}

/**
 * The bar is a region that drags the window. Controls in it have to opt out, or a press on them
 * would move the window instead of reaching them.
 */
const noDrag = '[-webkit-app-region:no-drag]'

/**
 * The rejection is caught here because the click handler does not wait for the promise.
 */
const showAssistant = () => openAssistant().catch((failure) => console.warn('[mail] the assistant did not open', failure))

export function MailHeader(props: MailHeaderProps) {
  const { isNarrow, search, notify, onCompose } = props
  const hasAccount = useMailStore((state) => state.selectedAccountId !== null)
  // Hits take the place of the folder's list, so its name goes while there are any results. An
  // empty result array is truthy and hides the name too; only null brings it back.
  const folder = useMailStore((state) => (state.selectedAccountId && !state.searchResults ? state.selectedFolder : null))
  const syncing = useMailStore((state) => state.syncing)
  const sync = useMailStore((state) => state.sync)
  // Stays as it was while the view is wider, so a field left open is there again when the view
  // becomes narrow.
  const [isSearchOpen, setIsSearchOpen] = useState(false)

  // The result is the number of mails received, and 0 passes without a notice. The button's
  // loading state comes from the store's `syncing` and not from this call.
  async function syncAndTell() {
    const received = await sync()
    if (received > 0) notify(`${received}통 받음`, 'success')
  }

  return (
    <header className="shrink-0 border-line border-b">
      <div className="flex h-11 items-center gap-2 px-2.5 [-webkit-app-region:drag] narrow:h-12 narrow:gap-0 narrow:px-1">
        {hasAccount ? <FoldersButton {...props} /> : <Mail size={18} className="ml-2.5 shrink-0 text-accent narrow:mr-2" />}
        <h1 className="shrink-0 text-ink text-title">메일</h1>
        <p className="min-w-0 flex-1 truncate text-muted narrow:pl-1">{folder && `· ${folder}`}</p>
        {hasAccount && !isNarrow && (
          <>
            <MailSearchField search={search} clearLabel="검색 닫기" className={classes('w-72 min-w-0', noDrag)} />
            <Button variant="primary" icon={<SquarePen size={14} />} className={noDrag} onClick={onCompose}>
              새 메일
            </Button>
          </>
        )}
        {/* Eight tools share a phone's width with the title. */}
        <div className={classes('flex shrink-0 items-center gap-0.5 narrow:gap-0 narrow:*:max-w-8', noDrag)}>
          {hasAccount && isNarrow && (
            <>
              <IconButton label="메일 검색" active={isSearchOpen} onClick={() => setIsSearchOpen(!isSearchOpen)}>
                <Search />
              </IconButton>
              <IconButton label="새 메일" onClick={onCompose}>
                <SquarePen className="text-accent" />
              </IconButton>
            </>
          )}
          <RefreshButton label="동기화" loading={syncing} disabled={!hasAccount} onClick={syncAndTell} />
          <IconButton label="AI 비서 창 열기" onClick={showAssistant}>
            <Sparkles />
          </IconButton>
          <IconButton label="메일 보관함 — 원본에서 지워진 메일도 원문으로 남아 있습니다" onClick={props.onOpenArchive}>
            <Archive />
          </IconButton>
          <IconButton label="메일 도움말 — 계정 등록·IMAP/POP3 차이·설정 안내" onClick={props.onOpenHelp}>
            <CircleHelp />
          </IconButton>
          <IconButton label="메일 설정 · 계정 추가" onClick={props.onOpenSettings}>
            <Settings />
          </IconButton>
          <IconButton label="닫기" onClick={props.onClose}>
            <X />
          </IconButton>
        </div>
      </div>
      {hasAccount && isNarrow && isSearchOpen && (
        <MailSearchField autoFocus search={search} clearLabel="검색 지우기" className="px-3 pb-2" />
      )}
    </header>
  )
}

/**
 * Narrow is decided first: there the button opens the drawer, and whether the sidebar is folded
 * has no say in its label.
 */
function FoldersButton({ isNarrow, isSidebarCollapsed, onFolders }: MailHeaderProps) {
  const sidebarToggle = isSidebarCollapsed
    ? { label: '폴더 목록 펼치기', Icon: PanelLeftOpen }
    : { label: '폴더 목록 접기', Icon: PanelLeftClose }
  const { label, Icon } = isNarrow ? { label: '폴더', Icon: Menu } : sidebarToggle
  return (
    <IconButton label={label} className={noDrag} onClick={onFolders}>
      <Icon />
    </IconButton>
  )
}
