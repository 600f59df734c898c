/*
 * Lays out the bookmark page: the groups beside a list with two tabs, and the dialogs that open
 * over them. One library feeds the sidebar, the list and the dialogs, and is also handed to the
 * actions and to sharing. This component itself keeps only what is on the screen: the tab, the
 * chosen group, and which dialog is open. The sidebar sets the selection, which narrows what the
 * list is given and also presets the group of the editor.
 */
import { ArrowDownUp, Bookmark, Users } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { PageTabs } from '~/foundation/kit/page/PageTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { bookmarkActions } from './actions'
import { BookmarkCommandPalette } from './BookmarkCommandPalette'
import { BookmarkEditDialog } from './edit/BookmarkEditDialog'
import { BookmarkImportExportDialog } from './exchange/BookmarkImportExportDialog'
import { useCommandKey } from './keys'
import { BookmarkList } from './list/BookmarkList'
import { DuplicateBookmarkDialog } from './sharing/DuplicateBookmarkDialog'
import { useSharing } from './sharing/use-sharing'
import { BookmarkSidebar } from './sidebar/BookmarkSidebar'
import type { BookmarkSelection } from './sidebar/group-tree'
import { type BookmarkRecord, type BookmarkScope, isMine, isShared } from './store/records'
import { useBookmarkLibrary } from './use-library'

const everything: BookmarkSelection = { kind: 'all' }

export function BookmarksView({ ctx: context }: { ctx: PluginContext }) {
  const library = useBookmarkLibrary(context)
  const actions = bookmarkActions(context, library)
  const sharing = useSharing(context, library)
  // Tab and selection are independent: changing the tab leaves the chosen group as it was.
  const [tab, setTab] = useState<BookmarkScope>('mine')
  const [chosen, setChosen] = useState<BookmarkSelection>(everything)
  // Three states: null is closed, `{ edited: null }` is open for a new bookmark, and `{ edited:
  // bookmark }` is open for an existing one.
  const [editor, setEditor] = useState<{ edited: BookmarkRecord | null } | null>(null)
  const [isPaletteOpen, setPaletteOpen] = useState(false)
  const [isExchangeOpen, setExchangeOpen] = useState(false)

  const { bookmarks, groups } = library
  // The sidebar gets only these; the list, the editor's lookup and the export dialog work on all
  // bookmarks.
  const mine = bookmarks.filter(isMine)
  // Worked out at each render rather than reset in an effect, so no render uses a group that is
  // gone. With `g1` chosen and missing from `groups`, everything is selected; should `g1` come
  // back, the choice holds again.
  const isChoiceDeleted = chosen.kind === 'group' && !groups.some(({ id }) => id === chosen.id)
  const selection = isChoiceDeleted ? everything : chosen

  // Without a record the lookup by id finds nothing and the dialog gets null. A selected group
  // becomes its default group.
  const addBookmark = () => setEditor({ edited: null })
  useCommandKey('n', addBookmark)
  // Pressing it again while the palette is open changes nothing. Closing unmounts the palette,
  // whereas the import and export dialog stays mounted and is switched by `open`.
  useCommandKey('k', () => setPaletteOpen(true))

  return (
    <div className="@container h-full min-h-0 bg-sheet">
      <div className="flex h-full @max-xl:flex-col">
        <BookmarkSidebar
          bookmarks={mine}
          groups={groups}
          selection={selection}
          onSelect={setChosen}
          onAddBookmark={addBookmark}
          onAddGroup={actions.addGroup}
          onRenameGroup={actions.renameGroup}
          onDeleteGroup={actions.removeGroup}
        />
        <div className="flex min-h-0 min-w-0 flex-1 flex-col">
          <PageTabs
            label="북마크"
            selected={tab}
            onSelect={setTab}
            items={[
              { key: 'mine', label: '내 북마크', icon: <Bookmark size={14} />, count: mine.length },
              { key: 'shared', label: '공유 인벤토리', icon: <Users size={14} />, count: bookmarks.filter(isShared).length },
            ]}
          >
            <IconButton label="가져오기 / 내보내기" onClick={() => setExchangeOpen(true)}>
              <ArrowDownUp />
            </IconButton>
          </PageTabs>
          <BookmarkList
            context={context}
            library={library}
            tab={tab}
            selection={selection}
            handlers={{
              open: actions.openBookmark,
              // The record kept here serves mainly for its id: the dialog is given the current one
              // from the library, and this copy only when the library no longer lists it.
              edit: (edited) => setEditor({ edited }),
              remove: actions.removeBookmark,
              togglePin: actions.togglePin,
              share: sharing.share.run,
              withdraw: sharing.withdraw.run,
              subscribe: sharing.subscribe.run,
            }}
          />
        </div>
      </div>
      {editor && (
        <BookmarkEditDialog
          key={editor.edited?.id}
          context={context}
          edited={bookmarks.find(({ id }) => id === editor.edited?.id) ?? editor.edited}
          groups={groups}
          defaultGroupId={selection.kind === 'group' ? selection.id : null}
          onSave={actions.saveBookmarkDraft}
          onClose={() => setEditor(null)}
        />
      )}
      {sharing.conflict && (
        <DuplicateBookmarkDialog
          conflict={sharing.conflict}
          adopt={sharing.adopt}
          override={sharing.override}
          onClose={sharing.dismissConflict}
        />
      )}
      {isPaletteOpen && <BookmarkCommandPalette context={context} onOpen={actions.openBookmark} onClose={() => setPaletteOpen(false)} />}
      <BookmarkImportExportDialog
        context={context}
        open={isExchangeOpen}
        bookmarks={bookmarks}
        groups={groups}
        onClose={() => setExchangeOpen(false)}
        onImported={library.reload}
      />
    </div>
  )
}
