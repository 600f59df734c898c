/*
 * Shows the colleagues' picks with filters, a strip of popular ones, the full list, and the
 * dialogs for detail and editing. A store made for this mounting holds the picks, while the typed
 * filters and the open editor are component state. A changed filter runs an effect that asks the
 * store for a first page, and the store's new state comes back through `useSyncExternalStore`. The
 * detail can hand its pick to the editor, and what the editor saves goes back into the store.
 */
import { Flame, Plus, Search } from 'lucide-react'
import { useEffect, useState, useSyncExternalStore } from 'react'
import { useDebounced } from '~/foundation/async/pacing/debounce'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import type { RestPick } from '~/platform/bridge/tool-records/rest-picks'
import { RestPickEditor } from './editor/RestPickEditor'
import { restPickCategoryLabels } from './labels'
import { PickFilters } from './PickFilters'
import { PickGrid, PickGridSkeleton, PopularPicksStrip } from './PickLists'
import { createPickStore, isUnfiltered, type PickChoice } from './pick-store'
import { RestPickDetailDialog } from './RestPickDetailDialog'

/**
 * Only the search text waits this long; category and sort take effect at once.
 */
const searchSettlesMs = 300

/** Where colleagues like to eat and to go. */
export function RestPicksSection() {
  // The function itself is passed, not its result, so later renders keep the first store instead
  // of building new ones.
  const [store] = useState(createPickStore)
  const picks = useSyncExternalStore(store.subscribe, store.getState)
  const [typed, setTyped] = useState<PickChoice>({ category: 'all', sort: 'new', search: '' })
  // Undefined is closed, `{ initial: null }` is a new pick and `{ initial: pick }` an edit. Each
  // opening makes a new object, and `onSaved` below tells openings apart by that identity.
  const [editor, setEditor] = useState<{ initial: RestPick | null }>()
  const { category, sort } = typed
  // Trimmed after the wait, so typing a blank behind a word leaves the same string and loads
  // nothing again.
  const search = useDebounced(typed.search, searchSettlesMs).trim()
  const choice = { category, sort, search }
  // The parts are listed as dependencies because `choice` is a new object at each render: with it,
  // every load would change the store, render, and load again. `void` keeps the promise from being
  // returned to React, which expects a cleanup function or nothing.
  useEffect(() => void store.loadFirstPage({ category, sort, search }), [store, category, sort, search])

  const { items, popular, opened } = picks
  // The store keeps its last popular picks while a filtered list is shown, so the filter has to be
  // asked here too. Sorting is no filter: the strip stays when `sort` is `top`.
  const showsPopular = isUnfiltered(choice) && popular.length > 0
  const recommend = () => setEditor({ initial: null })

  // `items` is undefined both while loading and after a failure, so `hasFailed` is asked first in
  // each of the four cases below and just one of them shows.
  return (
    <section aria-label="오늘 뭐 하지?" className="@container space-y-4">
      <div className="flex items-end justify-between gap-3">
        <div>
          <p className="text-accent-ink text-caption uppercase tracking-[0.06em]">Weekend Picks</p>
          <h2 className="text-figure text-ink">오늘 뭐 하지?</h2>
          <p className="text-soft">직원들이 직접 추천하는 맛집과 나들이 명소</p>
        </div>
        <Button variant="primary" icon={<Plus size={14} />} onClick={recommend}>
          추천하기
        </Button>
      </div>
      <PickFilters typed={typed} settledSearch={search} counts={picks.counts} areas={picks.areas} onChange={setTyped} />

      {showsPopular && (
        <section aria-label="지금 인기" className="space-y-2">
          <div className="flex items-center gap-1.5">
            <Flame size={16} className="text-rose-500" />
            <h3 className="font-semibold text-ink text-reading">지금 인기</h3>
            <p className="text-muted text-small">동료들이 좋아한 추천</p>
          </div>
          <PopularPicksStrip items={popular} onOpen={store.open} onLike={store.toggleLike} />
        </section>
      )}

      {picks.hasFailed && <ErrorState title="추천을 불러오지 못했습니다." onRetry={() => store.loadFirstPage(choice)} />}
      {!picks.hasFailed && !items && <PickGridSkeleton />}
      {!picks.hasFailed && items?.length === 0 && <NoPicks choice={choice} onRecommend={recommend} />}
      {!picks.hasFailed && items && items.length > 0 && (
        <section aria-label="전체 추천" className="space-y-2">
          {showsPopular && <h3 className="font-semibold text-ink text-reading">전체 추천</h3>}
          <PickGrid
            items={items}
            cursor={picks.cursor}
            isLoadingMore={picks.isLoadingMore}
            onNearEnd={store.loadNextPage}
            onOpen={store.open}
            onLike={store.toggleLike}
          />
        </section>
      )}

      {opened && (
        <RestPickDetailDialog
          item={opened}
          onClose={() => store.open(undefined)}
          onLike={store.toggleLike}
          onDelete={store.remove}
          onEdit={(initial) => {
            // Without this the detail would stay mounted along with the editor.
            store.open(undefined)
            setEditor({ initial })
          }}
        />
      )}
      {editor && (
        <RestPickEditor
          initial={editor.initial}
          onClose={() => setEditor(undefined)}
          onSaved={(saved) => {
            // This runs even when the editor was closed during the save, so the list still gets
            // the pick. `editor` is the opening this callback was rendered for, not the one shown
            // by now.
            store.takeSaved(saved, editor.initial === null)
            // A slow save must not close the editor that was opened since.
            setEditor((shown) => (shown === editor ? undefined : shown))
          }}
        />
      )}
    </section>
  )
}

/**
 * The category `all` has no mark of its own and gets the one for food; a search shows the
 * magnifier whatever the category.
 */
function NoPicks({ choice: { category, search }, onRecommend }: { choice: PickChoice; onRecommend(): void }) {
  const Mark = search ? Search : restPickCategoryLabels[category === 'place' ? 'place' : 'food'].Mark
  return (
    <EmptyState
      icon={<Mark size={20} />}
      title={search ? `‘${search}’ 검색 결과가 없어요` : '아직 추천이 없어요'}
      description={search ? '다른 검색어를 써보거나, 직접 첫 추천을 남겨보세요.' : '첫 추천을 남겨보세요 — 동료들의 주말이 풍성해져요.'}
      action={<Button onClick={onRecommend}>추천하기</Button>}
    />
  )
}
