/*
 * Shows the plugin market in a modal and carries out installs and removals. The dialog loads the
 * rows while it is open and hands the load to its content, which keeps search and filter and sends
 * each row's click through one shared action. `install` and `uninstall` report their outcome by
 * toast and answer whether something changed; only then are the tools lists told and the market
 * loaded again.
 */
import { Package, RotateCw, Search } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { TextField } from '~/foundation/kit/fields/TextField'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { isDesktopHost } from '~/platform/bridge/host'
import { hostPart } from '~/platform/bridge/host-part'
import { notifyPluginsChanged } from './external'
import { MarketPluginRow } from './MarketPluginRow'
import { filterMarketRows, loadMarketRows, type MarketFilter, type MarketRow } from './market'

/**
 * Shown only when neither a search nor the installed filter could be the reason for an empty list.
 */
const emptyMarket = isDesktopHost ? '게시된 플러그인이 없습니다.' : '플러그인은 데스크톱 앱에서 설치할 수 있습니다.'

interface PluginMarketDialogProps {
  open: boolean
  onClose(): void
}

/** Where the user finds, installs, updates and removes plugins from outside. */
export function PluginMarketDialog({ open, onClose }: PluginMarketDialogProps) {
  // The rows stay while the dialog leaves.
  const market = useLoad(open ? 'market' : null, () => loadMarketRows(), {
    keepPrevious: true,
    errorText: (failure) => errorMessage(failure, '마켓을 불러오지 못했습니다.'),
  })
  return (
    <Modal
      open={open}
      onClose={onClose}
      size="lg"
      title="플러그인 마켓"
      description="게시된 플러그인을 검색해 설치하면 왼쪽 플러그인 목록에 바로 추가됩니다."
      footer={
        <Button onClick={market.reload}>
          <RotateCw size={14} className={classes(market.isLoading && 'animate-spin')} />
          새로고침
        </Button>
      }
    >
      <MarketContent market={market} />
    </Modal>
  )
}

/** Comes and goes with the dialog, and so do search and filter. */
function MarketContent({ market }: { market: Load<MarketRow[]> }) {
  const [search, setSearch] = useState('')
  const [filter, setFilter] = useState<MarketFilter>('all')
  // `keepPrevious` can leave old rows in `data` during a reload or after a failure. Without this
  // check they would stand below the spinner or the error, with buttons that act on outdated
  // versions.
  const isReady = !market.isLoading && !market.error
  const rows = (isReady && market.data) || []
  const shownRows = filterMarketRows(rows, search, filter)
  // Counts all rows rather than the shown ones, so the number on the tab stays the same while the
  // user searches.
  const installedCount = rows.filter((row) => row.installed).length

  // Work is keyed by plugin id, and a row is busy when its id is among `busyIds`, so installing
  // one plugin leaves the buttons of the others usable.
  const { run, busyKeys: busyIds } = useAction(
    async (row: MarketRow, change: (row: MarketRow) => Promise<boolean>) => {
      // False means declined or failed. Nothing has changed then, and a failure has already been
      // told by toast.
      if (!(await change(row))) return
      // The event reaches the lists that use `useInstalledExternalPlugins`. The market does not
      // listen to it and needs its own reload.
      notifyPluginsChanged()
      void market.reload()
    },
    { keyOf: (row) => row.plugin_id },
  )
  return (
    <div className="flex h-[min(60*var(--vh),440px)] flex-col gap-3">
      <div className="flex items-center gap-2">
        <TextField
          autoFocus
          type="search"
          aria-label="플러그인 검색"
          placeholder="플러그인 검색 (이름·설명·ID)"
          startElement={<Search size={14} />}
          value={search}
          onChange={(event) => setSearch(event.target.value)}
          className="min-w-0 flex-1"
        />
        <SegmentedTabs<MarketFilter>
          label="플러그인 범위"
          size="md"
          items={[
            { key: 'all', label: '전체' },
            { key: 'installed', label: installedCount > 0 ? `설치됨 ${installedCount}` : '설치됨' },
          ]}
          selected={filter}
          onSelect={setFilter}
        />
      </div>
      {market.isLoading && <Loading />}
      {market.error && <ErrorStrip text={market.error} />}
      {isReady && shownRows.length === 0 && (
        <EmptyState
          icon={<Package size={20} />}
          title={search.trim() || filter === 'installed' ? '조건에 맞는 플러그인이 없습니다.' : emptyMarket}
        />
      )}
      {shownRows.length > 0 && (
        <ul className="-mx-2 min-h-0 flex-1 overflow-y-auto">
          {shownRows.map((row) => (
            <MarketPluginRow
              key={row.plugin_id}
              row={row}
              busy={busyIds.includes(row.plugin_id)}
              onInstall={() => run(row, install)}
              onUninstall={() => run(row, uninstall)}
            />
          ))}
        </ul>
      )}
    </div>
  )
}

/** Installs the latest version, also over an older one. Answers whether anything changed. */
async function install({ plugin_id, latest_version, display_name }: MarketRow): Promise<boolean> {
  try {
    const { ok } = await hostPart('plugins').installFromRegistry(plugin_id, latest_version)
    // A refusal is thrown to share the path of a rejected call. The error has no message, so the
    // toast falls back to '설치 실패'.
    if (!ok) throw new Error()
    toast(`‘${display_name}’ 설치됨 — 왼쪽 플러그인 목록에서 열 수 있습니다.`, 'success')
    return true
  } catch (failure) {
    reportFailure('설치 실패', failure)
    return false
  }
}

async function uninstall({ plugin_id, display_name }: MarketRow): Promise<boolean> {
  // Asked before the `try`: declining ends here, without a host call or a toast.
  if (!(await askConfirmation({ title: `‘${display_name}’ 플러그인을 제거할까요?`, confirmLabel: '제거', variant: 'danger' }))) return false
  try {
    // A host may answer nothing when it is done.
    const answer: { ok: boolean } | undefined = await hostPart('plugins').uninstall(plugin_id)
    // Only an explicit `ok: false` counts as a failure; an undefined answer goes on to the success
    // toast.
    if (answer?.ok === false) throw new Error()
    toast(`‘${display_name}’ 제거됨`)
    return true
  } catch (failure) {
    reportFailure('제거 실패', failure)
    return false
  }
}

function reportFailure(title: string, failure: unknown): void {
  // The title serves twice, as heading and as the text for an error without a message. An error
  // saying '디스크가 가득 찼습니다' keeps that text under the heading '설치 실패'.
  toast(errorMessage(failure, title), 'error', { title })
}
