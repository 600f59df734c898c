/*
 * Lists the entries of a scope, narrowed by folder, search text and favourites. These filters form
 * the query that is the key of the load, so changing one of them loads again, as does a new
 * refreshNonce from the parent. Earlier entries stay visible while a search or refresh runs, but
 * are hidden as soon as the folder differs from the one they were loaded for. Selection and
 * creation are handed up to the parent.
 */
import { KeyRound, Plus, Star } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useLoad } from '~/foundation/async/use-load'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { LongList } from '~/foundation/kit/lists/LongList'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../../failure-text'
import { listEntries } from '../../service'
import { rotationDueCount } from './entry-facts'
import { VaultEntryRow } from './VaultEntryRow'

/**
 * Serves both as the limit in the query and as the mark at which the summary says that there may
 * be more.
 */
const mostShown = 200

interface VaultEntryListProps {
  scope: 'mine' | 'shared'
  /** Null for all. */
  folderId: string | null
  selectedId: string | null
  onSelect(id: string): void
  onCreate(): void
  /** Any change loads the list anew. */
  refreshNonce: number
}

export function VaultEntryList({ scope, folderId, selectedId, onSelect, onCreate, refreshNonce }: VaultEntryListProps) {
  // Both filters live here and are lost when the list is mounted anew.
  const [search, setSearch] = useState('')
  const [onlyFavorites, setOnlyFavorites] = useState(false)
  // A filter that is not set is left out entirely instead of being sent empty. A search of "  mail
  // " is sent as "mail", and one of spaces alone adds no q.
  const query = {
    scope,
    ...(folderId !== null && { folderId }),
    ...(search.trim() && { q: search.trim() }),
    ...(onlyFavorites && { favorite: 'true' as const }),
    limit: mostShown,
  }
  // The nonce is part of the key but is not sent to the service. The folder is taken from the key
  // and stored beside the entries, so a result tells which folder it belongs to even after the
  // props have moved on. Without a folder it is undefined on both sides and the comparison below
  // still matches.
  const found = useLoad({ query, refreshNonce }, async (key) => ({ folderId: key.query.folderId, items: await listEntries(key.query) }), {
    keepPrevious: true,
    errorText: vaultFailureText,
  })
  // The entries stay while they are searched, but never stand under another folder.
  const entries = found.data?.folderId === query.folderId ? found : { ...found, data: undefined }
  // Entries can be created only among one's own; under "shared" both the toolbar button and the
  // one in the empty state are missing.
  const canCreate = scope === 'mine'
  return (
    <>
      <Toolbar
        className="px-5 pt-2 pb-1"
        search={<SearchField placeholder="제목·사용자·URL·태그" value={search} onSearch={setSearch} />}
        actions={
          canCreate && (
            <Button variant="primary" icon={<Plus size={14} />} onClick={onCreate}>
              새 항목
            </Button>
          )
        }
      >
        <IconButton label="즐겨찾기만" active={onlyFavorites} onClick={() => setOnlyFavorites(!onlyFavorites)}>
          <Star />
        </IconButton>
        {entries.data && <Summary entries={entries.data.items} />}
      </Toolbar>
      <div className="flex min-h-0 flex-1 flex-col">
        <Loaded load={entries}>
          {({ items }) =>
            items.length > 0 ? (
              <LongList label="비밀번호 목록" items={items} itemKey={({ _id }) => _id} focusable={false}>
                {(entry) => (
                  <RowBoundary record={entry}>
                    <VaultEntryRow entry={entry} isSelected={entry._id === selectedId} onSelect={() => onSelect(entry._id)} />
                  </RowBoundary>
                )}
              </LongList>
            ) : (
              entries.error === undefined && (
                <EmptyState
                  icon={<KeyRound size={20} />}
                  title="항목이 없습니다."
                  action={canCreate && <Button onClick={onCreate}>새 항목 만들기</Button>}
                />
              )
            )
          }
        </Loaded>
      </div>
    </>
  )
}

/**
 * Counts what was loaded, not what the vault holds: 199 entries read as exactly 199, while 200 get
 * "or more" because the limit may have cut the list. The rotation count covers the same loaded
 * entries.
 */
function Summary({ entries }: { entries: readonly VaultEntry[] }) {
  // Depends on the present time as well as on the entries. The hook deals in text, hence the
  // comparison with '0' below.
  const due = useTimeText(() => String(rotationDueCount(entries, Date.now())))
  return (
    <p role="status" className="flex gap-2 text-muted text-small">
      {entries.length} 항목{entries.length === mostShown && ' 이상'}
      {due !== '0' && <span className="font-medium text-amber-700">⚠ 교체 임박 {due}</span>}
    </p>
  )
}
