/*
 * Puts the mail view together: it measures its own width, derives the layout from it, and hands
 * layout and reader place down to header, panes and drawer. Mail state lives in the store, whereas
 * the drawer, the dialogs and the help are local to this view. Opening a row or beginning a mail
 * goes through the opening functions, which call back with a compose target when there is
 * something to write; that target then gets a compose window.
 */
import { Mail } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { useElementWidth } from '~/foundation/kit/page/element-width'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { PluginContext } from '~/foundation/plugins/context'
import type { ComposeTarget } from '../compose/compose-target'
import { bringMailBack, openComposeWindow } from '../compose/open-compose-window'
import type { MailHelpTopic } from '../help/topics'
import { LazyArchiveView, LazyHelpWindow, LazySettingsDialog } from '../on-demand'
import { useMailStore } from '../store/mail-store'
import { selectedMailAccount } from '../store/state'
import { FolderDrawer } from './FolderDrawer'
import { mailLayoutOf, useFoldersCollapsed } from './layout'
import { MailHeader } from './MailHeader'
import { MailPanes } from './MailPanes'
import { beginNewMail, openRow } from './opening'
import { readerPlaceOf } from './ReaderPane'
import { useMailSearch } from './search'
import { useFreshMail } from './use-fresh-mail'

export function MailMainView({ ctx }: { ctx: PluginContext }) {
  const { notify } = ctx
  const [root, viewWidth] = useElementWidth()
  // The width is null before the first measurement, which gives "middle", so nothing narrow is
  // drawn until the width is known.
  const layout = mailLayoutOf(viewWidth)
  const isNarrow = layout === 'narrow'
  const hasAccounts = useMailStore((state) => state.accounts.length > 0)
  const account = useMailStore(selectedMailAccount)
  const error = useMailStore((state) => state.error)
  // The selector reads the whole state but returns a plain string, so this view is drawn again
  // only when the place itself changes.
  const readerPlace = useMailStore((state) => readerPlaceOf(state, layout))
  const search = useMailSearch()
  const [isSidebarCollapsed, toggleSidebar] = useFoldersCollapsed()
  const [isDrawerOpen, setIsDrawerOpen] = useState(false)
  const [dialog, setDialog] = useState<'settings' | 'archive' | null>(null)
  // Kept apart from `dialog`, so help can open from the settings without closing them. An empty
  // object opens it without a topic; null closes it.
  const [help, setHelp] = useState<{ topic?: MailHelpTopic } | null>(null)
  // Does nothing without an account. For account "work", the draft in row 7 gets the key "draft
  // work 7" and a new mail "new work", unless its target brings an `unsavedKey`.
  const compose = (key: string, target: ComposeTarget) => account && openComposeWindow(key, { target, account, notify })
  const openSettings = () => setDialog('settings')
  useFreshMail(notify)
  // Passed bare, so React takes whatever it returns as the cleanup at unmount.
  useEffect(bringMailBack, [])

  // The header is hidden, not unmounted, under a narrow reader, so its open search field outlasts
  // the reading of a mail.
  return (
    <div ref={root} className="relative isolate flex h-full min-h-0 min-w-0 flex-col bg-sheet">
      <div hidden={isNarrow && readerPlace === 'over-list'}>
        <MailHeader
          isNarrow={isNarrow}
          isSidebarCollapsed={isSidebarCollapsed}
          search={search}
          notify={notify}
          onFolders={isNarrow ? () => setIsDrawerOpen(true) : toggleSidebar}
          onCompose={() => account && beginNewMail(account, (target) => compose(target.unsavedKey ?? `new ${account.id}`, target))}
          onOpenArchive={() => setDialog('archive')}
          onOpenHelp={() => setHelp({})}
          onOpenSettings={openSettings}
          onClose={ctx.navigation.closePlugin}
        />
      </div>
      {error && hasAccounts && (
        <NoticeStrip level="error" className="m-2 shrink-0">
          {error}
        </NoticeStrip>
      )}
      {!hasAccounts && <NoAccount onAddAccount={openSettings} />}
      {hasAccounts && (
        <MailPanes
          viewWidth={viewWidth}
          showsSidebar={!isNarrow && !isSidebarCollapsed}
          readerPlace={readerPlace}
          searchText={search.text}
          onOpen={(uid) => openRow(uid, layout, (target) => compose(`draft ${account?.id} ${uid}`, target))}
          onAddAccount={openSettings}
        />
      )}
      {isNarrow && isDrawerOpen && <FolderDrawer onClose={() => setIsDrawerOpen(false)} onAddAccount={openSettings} />}

      {dialog === 'settings' && (
        <LazySettingsDialog notify={notify} onClose={() => setDialog(null)} onOpenHelp={(topic) => setHelp({ topic })} />
      )}
      {dialog === 'archive' && <LazyArchiveView notify={notify} onClose={() => setDialog(null)} />}
      {help && <LazyHelpWindow key={help.topic} initialTopic={help.topic} onClose={() => setHelp(null)} />}
    </div>
  )
}

/**
 * The order counts: an empty list means nothing until the accounts have been loaded, so loading
 * comes before the error, and the error before the invitation to add an account. The view's own
 * error strip needs accounts, so without them the error shows only here.
 */
function NoAccount({ onAddAccount }: { onAddAccount(): void }) {
  const isOnItsWay = useMailStore((state) => !state.accountsLoaded || state.loadingAccounts)
  const error = useMailStore((state) => state.error)
  const loadAccounts = useMailStore((state) => state.loadAccounts)
  if (isOnItsWay) return <Loading />
  if (error) return <ErrorState title="불러오지 못했습니다" description={error} onRetry={loadAccounts} />
  return (
    <EmptyState
      icon={<Mail />}
      title="메일 계정을 추가하세요"
      description="여러 메일 서비스(ECOUNT·Gmail 등)를 함께 사용할 수 있어요"
      action={<Button onClick={onAddAccount}>계정 추가</Button>}
    />
  )
}
