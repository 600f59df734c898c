/*
 * Puts the head of the archive, with its explanation, figures, search field and state tabs, above
 * the list of mails found. What the user enters is kept twice: `typed` drives the fields at once,
 * and `asked` follows after a pause and drives the list. The actions for a row come from the
 * parent and go to `ArchiveList` as they are.
 */
import { Info } from 'lucide-react'
import { useState } from 'react'
import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { ArchiveIntro } from './ArchiveIntro'
import { ArchiveList, type RowActions } from './ArchiveList'
import { formatArchiveBytes, formatArchiveDate } from './formats'
import { type ArchiveQuery, getArchiveStats } from './service'

/**
 * Letters typed 100 ms apart thus lead to one request, 250 ms after the last of them.
 */
const reloadDelayMs = 250

/**
 * `as const` keeps the keys as literal types, so that a selected tab fits the `state` of a query.
 */
const states = [
  { key: 'all', label: '전체' },
  { key: 'live', label: '살아있음' },
  { key: 'deleted', label: '삭제됨' },
] as const

/** The archive's first page: what it is, how much it holds, and its mails by search and filter. */
export function ArchiveSearch(rowActions: RowActions) {
  const [showsIntro, setShowsIntro] = useState(false)
  const [typed, setTyped] = useState<ArchiveQuery>({ text: '', state: 'all' })
  // Begins as the same query as `typed`, so the first list loads without the pause.
  const [asked, setAsked] = useState(typed)
  const askSoon = useDebouncedCall(() => setAsked(typed), reloadDelayMs)

  // Takes the part that changed and keeps the other: a new text stays within the chosen tab. Tabs
  // wait for the same pause as typing.
  function change(changed: Partial<ArchiveQuery>) {
    setTyped({ ...typed, ...changed })
    askSoon()
  }

  // The list's key is made of state and text, so another query mounts a new list and drops the
  // pages of the former. No state contains a space, so two different queries cannot share a key.
  return (
    <>
      <div className="flex max-h-[70%] shrink-0 flex-col gap-2 border-line border-b px-5 py-3 narrow:px-4">
        <div className="flex items-center gap-3 narrow:flex-col narrow:items-start narrow:gap-1">
          <p className="flex-1 text-small text-soft">
            받은 메일을 원본 그대로 회사 서버에 따로 보관합니다. 메일 서버에서 지워진 메일도 여기에는 남습니다.
          </p>
          <Button
            variant="plain"
            size="small"
            className="-mx-2.5"
            icon={<Info size={14} />}
            aria-expanded={showsIntro}
            onClick={() => setShowsIntro(!showsIntro)}
          >
            보관함 안내
          </Button>
        </div>
        {showsIntro && <ArchiveIntro />}
        <Statistics />
        <div className="flex items-center gap-2 narrow:flex-col narrow:items-start">
          <SearchField className="w-full" placeholder="제목·발신자로 검색" value={typed.text} onSearch={(text) => change({ text })} />
          <SegmentedTabs size="md" label="보관 상태" items={states} selected={typed.state} onSelect={(state) => change({ state })} />
        </div>
      </div>
      <div className="min-h-0 flex-1">
        <ArchiveList key={`${asked.state} ${asked.text}`} query={asked} {...rowActions} />
      </div>
    </>
  )
}

/**
 * Loads apart from the list, under a fixed key, so searching does not ask for the figures again.
 * Until they are there nothing is drawn, and no error is shown if they fail.
 */
function Statistics() {
  const { data: stats } = useLoad('archive-stats', getArchiveStats)
  if (!stats) return null
  // The oldest date is left out when there is none, and the deleted count when it is 0. Counts are
  // grouped the Korean way, 12345 as 12,345.
  return (
    <p className="flex flex-wrap gap-x-3 text-muted text-small">
      <span>
        보관된 메일 <b className="font-semibold text-ink">{stats.count.toLocaleString('ko-KR')}</b>통
      </span>
      <span>{formatArchiveBytes(stats.bytes)}</span>
      {stats.oldest && <span>{formatArchiveDate(stats.oldest, true)}부터</span>}
      {stats.deleted > 0 && <span className="text-rose-700">메일 서버에서 삭제된 메일 {stats.deleted.toLocaleString('ko-KR')}통</span>}
    </p>
  )
}
