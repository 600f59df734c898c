/*
 * Shows the shared library: a sidebar and tabs that set the filter, a list searched on the client,
 * and the drawer and dialogs for one item. Uploads, dialogs and the drawer report their results
 * through a few small functions, which patch the loaded list in place instead of loading it again.
 * The opened item is kept as a copy beside the list, so an update or a deletion has to reach both.
 * An item can also be opened from outside by a card in a conversation, and a guard makes sure that
 * a late answer does not replace what the user has opened since.
 */
import { Link, StickyNote, Upload } from 'lucide-react'
import { useState } from 'react'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { chooseFiles } from '~/foundation/files/choose-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { DropZone } from '~/foundation/kit/fields/DropZone'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { LongList } from '~/foundation/kit/lists/LongList'
import { PageBody } from '~/foundation/kit/page/Page'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { useOpeningArgument } from '~/foundation/plugins/open-plugin'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf, idOf } from '~/platform/bridge/json-fields'
import type { LibraryItem } from '~/platform/bridge/tool-records/library'
import { LibraryItemDetail } from './detail/LibraryItemDetail'
import { AddLinkDialog, AddNoteDialog, CreateCollectionDialog } from './dialogs/add-dialogs'
import { LibraryShareDialog } from './dialogs/LibraryShareDialog'
import { libraryKindFilters } from './labels'
import { searchItems, tagChips, withNewItem, withoutItem, withUpdatedItem } from './list/items'
import { LibraryEmptyState } from './list/LibraryEmptyState'
import { LibraryItemTile } from './list/LibraryItemTile'
import { LibrarySidebar } from './list/LibrarySidebar'
import { type LibraryFilter, useLibraryList } from './list/use-library-list'
import { inventoryApi, uploadToLibrary } from './service'

export function LibraryView({ ctx }: { ctx: PluginContext }) {
  const [filter, setFilter] = useState<LibraryFilter>({ scope: 'mine', kind: 'all' })
  const [search, setSearch] = useState('')
  // Holds the item itself and not its id, so the drawer stays open when a filter or a search takes
  // the item off the list.
  const [openItem, setOpenItem] = useState<LibraryItem>()
  // One value for all four dialogs, so that at most one is open.
  const [dialog, setDialog] = useState<'link' | 'note' | 'collection' | 'share'>()
  // Spaces alone are no search.
  const isSearching = search.trim() !== ''
  const list = useLibraryList(filter, ctx.log.warn, isSearching)
  const collections = useLoad('collections', inventoryApi.collections.list)
  const shown = searchItems(list.items, search)
  // The search covers only the items loaded so far, so its result is not final while there are
  // more to load.
  const isIncomplete = isSearching && list.hasMore
  // An error takes over the page only when there is nothing else to show. With 40 items loaded and
  // no search, a failed further load leaves the list standing; a search without a match among
  // those 40 shows the error, since the match may lie in what did not load.
  const hasFailed = !list.isLoading && list.error !== undefined && (list.items.length === 0 || (isIncomplete && shown.length === 0))
  // Without this a search would claim that nothing was found while further items are still to
  // come.
  const isLoading = list.isLoading || (isIncomplete && shown.length === 0 && !hasFailed)

  // Only the last card counts, and not once the user has opened something else.
  const [handOver] = useState(createStaleGuard)
  useOpeningArgument('shared-inventory', async (arg) => {
    const isAwaited = handOver.begin()
    const item = await findHandedItem(arg).catch((failure) => ctx.log.warn('inventory deep-link failed', errorMessage(failure)))
    // Nothing opens when the card names no item, when the lookup failed, or when a newer opening
    // has overtaken it.
    if (!item || !isAwaited()) return
    setOpenItem(item)
    // It would go on to share this item in place of the one it was opened for.
    setDialog((shown) => (shown === 'share' ? undefined : shown))
  })
  // Opens an item from the list. A card whose item is still being fetched is given up first, or
  // its answer would replace this one.
  function open(item: LibraryItem) {
    handOver.invalidate()
    setOpenItem(item)
  }

  const closeDialog = () => setDialog(undefined)
  const putOnTop = (item: LibraryItem) => list.change((items) => withNewItem(items, item))
  // The item goes into the list before the dialog closes, without a reload.
  function showCreated(item: LibraryItem) {
    putOnTop(item)
    closeDialog()
  }
  function showUpdated(item: LibraryItem) {
    // The scope goes along because a change, such as one of visibility, can bear on whether the
    // item still belongs in the list shown.
    list.change((items) => withUpdatedItem(items, item, filter.scope))
    // The answer may come after the user has moved on to another item, so the drawer takes it only
    // when the ids match.
    setOpenItem((open) => (open?.id === item.id ? item : open))
  }
  function dropDeleted(id: string) {
    list.change((items) => withoutItem(items, id))
    // Clearing the opened item closes the drawer, but only if it still shows the deleted one.
    setOpenItem((open) => (open?.id === id ? undefined : open))
  }

  const upload = useAction(
    async (files: File[]) => {
      // No files means no upload, and no message that 0 items were added.
      if (files.length === 0) return
      // Passes putOnTop along so that uploaded items can enter the list without a reload.
      await uploadToLibrary(files, putOnTop)
      toast(`${files.length}개 항목을 자료실에 추가했습니다`, 'success')
    },
    { errorText: '업로드 실패: ', overlapping: true },
  )
  // The button and the empty state choose files here and then take the same way as a drop, which
  // calls upload.run directly.
  const chooseUploads = async () => upload.run(await chooseFiles({ multiple: true }))
  // The list's footer while there is more to load. A search shows a spinner in place of the
  // button, and the button comes back after an error so that the user can try again.
  const more = list.hasMore && (
    <div className="flex justify-center p-3">
      {isSearching && list.error === undefined ? (
        <Spinner />
      ) : (
        <Button variant="plain" onClick={list.loadMore}>
          더 보기
        </Button>
      )}
    </div>
  )

  // The three states of the page body exclude each other: loading, failed, or a list that may be
  // empty. A retry during an incomplete search asks for more items, and otherwise the list is
  // reloaded. The drawer is keyed by the item's id, so opening another item mounts it anew and no
  // dialog or half-typed title carries over. The share dialog needs an opened item as well as its
  // own dialog value.
  return (
    <div className="@container h-full bg-sheet">
      <DropZone onFiles={upload.run} hint="여기에 놓아 자료실에 추가" className="flex h-full @max-xl:flex-col border border-transparent">
        <LibrarySidebar
          filter={filter}
          collections={collections.data ?? []}
          tags={tagChips(list.items)}
          onFilter={setFilter}
          onNewCollection={() => setDialog('collection')}
        />
        <div className="relative flex min-h-0 min-w-0 flex-1 flex-col">
          <div className="flex flex-wrap items-center gap-2 px-5 pt-3 narrow:px-4">
            <div className="mr-auto min-w-28 max-w-72 flex-1">
              <SearchField placeholder="제목·태그 검색" value={search} onSearch={setSearch} />
            </div>
            <Button variant="plain" icon={<Link size={14} />} onClick={() => setDialog('link')}>
              링크
            </Button>
            <Button variant="plain" icon={<StickyNote size={14} />} onClick={() => setDialog('note')}>
              메모
            </Button>
            <Button variant="primary" icon={<Upload size={14} />} onClick={chooseUploads}>
              업로드
            </Button>
          </div>
          <div className="flex border-line border-b px-5 py-3 narrow:px-4">
            <SegmentedTabs
              label="종류"
              size="md"
              items={libraryKindFilters}
              selected={filter.kind}
              onSelect={(kind) => setFilter({ ...filter, kind })}
            />
          </div>
          <PageBody padded={false}>
            {isLoading && <Loading />}
            {hasFailed && (
              <ErrorState title="불러오지 못했습니다" description={list.error} onRetry={isIncomplete ? list.loadMore : list.reload} />
            )}
            {!isLoading && !hasFailed && shown.length === 0 && (
              <LibraryEmptyState scope={filter.scope} isSearching={list.items.length > 0} onUpload={chooseUploads} />
            )}
            {!isLoading && shown.length > 0 && (
              <LongList label="자료 목록" items={shown} itemKey={(item) => item.id} footer={more}>
                {(item) => <LibraryItemTile item={item} onOpen={() => open(item)} />}
              </LongList>
            )}
          </PageBody>
          {upload.isBusy && (
            <div
              role="status"
              className="absolute inset-0 flex items-center justify-center gap-2 border border-accent border-dashed bg-accent-row/95 font-semibold text-accent-ink"
            >
              <Spinner />
              업로드 중…
            </div>
          )}
        </div>
      </DropZone>
      {openItem && (
        <LibraryItemDetail
          key={openItem.id}
          item={openItem}
          onClose={() => setOpenItem(undefined)}
          onUpdated={showUpdated}
          onDeleted={dropDeleted}
          onShare={() => setDialog('share')}
        />
      )}
      {dialog === 'share' && openItem && <LibraryShareDialog item={openItem} onClose={closeDialog} onUpdated={showUpdated} />}
      {dialog === 'link' && <AddLinkDialog onClose={closeDialog} onCreated={showCreated} />}
      {dialog === 'note' && <AddNoteDialog onClose={closeDialog} onCreated={showCreated} />}
      {dialog === 'collection' && (
        <CreateCollectionDialog
          onClose={closeDialog}
          onCreated={(created) => {
            // Appends the new collection to those held, so the sidebar shows it without asking for
            // the list again.
            collections.update((held) => [...held, created])
            closeDialog()
          }}
        />
      )}
    </div>
  )
}

/** The item that a card in a conversation has opened the library for. */
async function findHandedItem(arg: unknown): Promise<LibraryItem | undefined> {
  // The argument comes from outside and has no known shape. Without a usable id the library simply
  // opens with no item and no message.
  const id = idOf(fieldsOf(arg).item_id)
  if (!id) return undefined
  const item = await inventoryApi.get(id)
  // Only an item that was not found is told to the user; a request that throws goes to the caller,
  // which logs it.
  if (!item) toast('항목을 찾을 수 없거나 접근 권한이 없습니다', 'error')
  return item
}
