/*
 * Lets the user pick one vault entry, or create one and have it picked. The caller owns the
 * choice: with an `entry` the component shows just that one and a button to clear it, without one
 * it shows the search, the list and the editor. The list is loaded for the current search text and
 * refreshed when `entriesChanged` fires. Personal entries are listed but can't be picked, neither
 * by click nor after creation.
 */
import { KeyRound, Plus } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { tellApart, withKey } from '~/foundation/text/tell-apart'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../failure-text'
import { VaultEntryEditor } from '../password-manager/editor/VaultEntryEditor'
import { hostNameOf } from '../password-manager/workspace/entry-facts'
import { entriesChanged, listEntries } from '../service'

/**
 * The limit sent with each request. Entries beyond it are reached by searching.
 */
const mostShown = 50

/**
 * Two entries count as namesakes only if title and username both match; the host then tells them
 * apart.
 */
const nameOf = ({ title, username }: VaultEntry) => `${title}/${username}`
const hostOf = ({ url }: VaultEntry) => hostNameOf(url)

interface EntryChoiceProps {
  entry: VaultEntry | null
  /**
   * Called with null when the choice is cleared.
   */
  onChoose(entry: VaultEntry | null): void
}

/** One of the user's own entries. Personal ones can't be shared. */
export function EntryChoice({ entry, onChoose }: EntryChoiceProps) {
  const [search, setSearch] = useState('')
  const [isCreating, setCreating] = useState(false)
  /** Before any search, which may find only one of two with the same name. */
  const [all, setAll] = useState<readonly VaultEntry[]>([])
  // Spaces alone count as no search.
  const q = search.trim()
  // An empty `q` spreads to nothing, so the request then has no `q` at all.
  const entries = useLoad({ q }, () => listEntries({ scope: 'mine', limit: mostShown, ...(q && { q }) }), {
    keepPrevious: true,
    errorText: vaultFailureText,
    // Only a list loaded without a search is remembered.
    onLoaded: (items) => q || setAll(items),
  })
  useSubscription(entriesChanged.listen, entries.refresh)
  // Compares with the remembered list as well as the current results. If a search finds just one
  // of two entries named "Mail/admin", the other is still in `all`, so the host doesn't vanish
  // from the title while searching.
  const hostOfNamesake = tellApart([...all, ...(entries.data ?? [])], nameOf, hostOf)
  const titleOf = (one: VaultEntry) => withKey(one.title, hostOfNamesake(one))
  // This return must stay below the hooks, which have to run in the same order whether or not an
  // entry is chosen.
  if (entry) {
    return (
      <div className="flex items-center gap-2.5 rounded-8 border border-accent-line bg-accent-row px-3 py-2">
        <KeyRound size={16} className="shrink-0 text-accent" />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-medium text-ink">{titleOf(entry)}</span>
          {entry.username && <span className="block truncate text-muted text-small">{entry.username}</span>}
        </span>
        <Button variant="plain" size="small" onClick={() => onChoose(null)}>
          선택 해제
        </Button>
      </div>
    )
  }
  // The editor calls this however it closes. Without a save, only the editor goes, and the search
  // text stays.
  const closeEditor = (isSaved?: boolean, saved?: VaultEntry) => {
    setCreating(false)
    if (!isSaved) return
    setSearch('')
    // Needed even though the search is cleared: if it was empty already, clearing it changes
    // nothing and would not bring in the new entry.
    void entries.reload()
    // A new entry is chosen at once, unless it is personal (version 2), the same rule as in
    // `EntryRow`.
    if (saved && saved.cipherVersion !== 2) onChoose(saved)
  }
  return (
    <>
      <SearchField autoFocus placeholder="비밀번호 검색 (제목·아이디·URL)" value={search} onSearch={setSearch} />
      <div className="my-2 h-36 overflow-y-auto rounded-8 border border-line py-1">
        <Loaded load={entries}>
          {(items) =>
            items.length > 0 ? (
              items.map((item) => <EntryRow key={item._id} entry={item} title={titleOf(item)} onChoose={() => onChoose(item)} />)
            ) : (
              <p className="px-3 py-6 text-center text-muted text-small">
                {q ? '검색 결과 없음' : '등록된 비밀번호가 없어요 — 아래에서 바로 등록하세요'}
              </p>
            )
          }
        </Loaded>
      </div>
      <Button size="small" icon={<Plus size={14} />} onClick={() => setCreating(true)}>
        새 비밀번호 등록
      </Button>
      {isCreating && <VaultEntryEditor entryId={null} onClose={closeEditor} />}
    </>
  )
}

/**
 * A personal entry stays visible but disabled, with a tag and a tooltip that gives the reason. The
 * tooltip belongs to the surrounding div because a disabled control may not report the pointer.
 */
function EntryRow({ entry, title, onChoose }: { entry: VaultEntry; title: string; onChoose(): void }) {
  const isPersonal = entry.cipherVersion === 2
  return (
    <div {...tooltip(isPersonal ? '개인 암호화(V2) 항목은 공유할 수 없습니다' : undefined)}>
      <ListRow
        disabled={isPersonal}
        className="disabled:opacity-50"
        title={title}
        metaElements={[entry.username]}
        endElement={isPersonal && <Tag>V2</Tag>}
        onClick={onChoose}
      />
    </div>
  )
}
