/*
 * The drawer for one library item, where its title, tags, visibility and stored file are changed.
 * Edits and refreshes go through one queue, and each answer is passed up as the whole item, which
 * then comes back as the new item prop. The drawer therefore keeps no copy of the item, only which
 * dialog is open. It also fetches the item again when the library reports a change or the
 * connection returns.
 */
import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { useSubscription } from '~/foundation/async/use-subscription'
import { mergeList } from '~/foundation/edits/merge'
import { isEditableTextItem } from '~/foundation/format/library-items'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useInlineEdit } from '~/foundation/kit/fields/inline-edit'
import { TagField } from '~/foundation/kit/fields/TagField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { SideDrawer } from '~/foundation/kit/panels/SideDrawer'
import type { LibraryItem } from '~/platform/bridge/tool-records/library'
import { VaultTextCoEditor } from '../../stored-files/VaultTextCoEditor'
import { VaultVersionHistory } from '../../stored-files/VaultVersionHistory'
import { formatItemSize, kindLabel } from '../labels'
import { inventoryApi, uploadCategory } from '../service'
import { ItemActions } from './ItemActions'
import { ItemFacts } from './ItemFacts'
import { ItemPreview } from './ItemPreview'

/**
 * The parent owns the item: onUpdated has to hand the new one back as the item prop, or an edit
 * would not show.
 */
interface LibraryItemDetailProps {
  item: LibraryItem
  onClose(): void
  onUpdated(item: LibraryItem): void
  onDeleted(id: string): void
  onShare(): void
}

/** Every action is offered on every item: the host's rights decide. */
export function LibraryItemDetail({ item, onClose, onUpdated, onDeleted, onShare }: LibraryItemDetailProps) {
  const [dialog, setDialog] = useState<'versions' | 'editor'>()
  // Versions and the text editor need a vault file, so for other kinds this stays undefined and
  // hides both.
  const fileId = item.kind === 'file' ? item.vault_file_id : undefined

  // Each answer is the whole item, which must know of the changes before it.
  const [inTurn] = useState(createTurns)
  // Runs a request after those already waiting, then passes its answer up. Without the queue, the
  // answer to an earlier request could arrive last and bring back old values. An empty answer
  // leaves the shown item as it is.
  async function change(request: () => Promise<LibraryItem | undefined>) {
    const reply = await inTurn(request)
    if (reply) onUpdated(reply)
  }
  const rename = useAction(
    async (typed: string) => {
      const title = typed.trim()
      // ' Plan ' is saved as 'Plan'. An empty or unchanged title sends nothing, so the old one
      // stays.
      if (title && title !== item.title) await change(() => inventoryApi.patch(item.id, { title }))
    },
    { errorText: () => '이름 변경 실패', overlapping: true },
  )
  // The key holds the item's id, so that a draft for one item does not turn up in another.
  const title = useInlineEdit({ value: item.title, onSave: rename.run, draftKey: `library-title:${item.id}` })

  /** Only the whole list is taken, which another window may have changed since. */
  const saveTags = (tags: string[]) =>
    change(async () => {
      // Read inside the queued request and not before it, so that it already contains the changes
      // sent earlier.
      const newest = await inventoryApi.get(item.id)
      // Merges three lists: the tags the user started from, the tags as the user left them, and
      // the newest ones. If the item could not be read again, the shown tags stand in for the
      // newest.
      return inventoryApi.patch(item.id, { tags: mergeList(item.tags, tags, newest?.tags ?? item.tags) })
    })
  // Adding and removing save in the same way and are kept apart only for how a failure is told.
  const addTag = useAction(saveTags, { errorText: () => '태그 추가 실패', overlapping: true })
  // The chip that stays says enough.
  const removeTag = useAction(saveTags, { inline: true })

  // A save and the closing of the editor ask in quick succession.
  const refresh = useAction(() => change(() => inventoryApi.get(item.id)), { inline: true, overlapping: true })
  useSubscription(inventoryApi.onChanged, refresh.run)
  // Changes made while the connection was down may not have been reported, so the item is fetched
  // again.
  useSubscription(api.onWsReconnected, refresh.run)
  // Shared by the version history and the editor, which both refresh the item after a change.
  const fileDialog = { fileName: item.title, onClose: () => setDialog(undefined), onChanged: refresh.run }

  // Closes the drawer. The blur has to come before onClose, because afterwards the field is gone
  // and what was typed would be lost.
  function close() {
    // The tag field adds what was typed when it is left, which it must notice also when a key closes the item.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    onClose()
  }

  // The tag field reports the whole new list, so its length tells what happened: from two tags to
  // three is an addition, from two to one a removal. The edit button needs a vault file whose type
  // or name marks it as editable text. Both file dialogs check fileId again, as they cannot work
  // without it.
  return (
    <SideDrawer
      title={kindLabel(item.kind)}
      onClose={close}
      bodyClassName="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-4 *:shrink-0"
      footer={
        <ItemActions
          item={item}
          change={change}
          onDeleted={onDeleted}
          onShare={onShare}
          onVersions={fileId ? () => setDialog('versions') : undefined}
          onEdit={fileId && isEditableTextItem(item.file?.mime, item.title) ? () => setDialog('editor') : undefined}
        />
      }
    >
      {title.isEditing ? (
        <TextField aria-label="제목" {...title.field} />
      ) : (
        <div className="flex items-start gap-2">
          <h2 className="min-w-0 flex-1 text-heading text-ink">{item.title}</h2>
          <IconButton size="small" label="이름 변경" {...title.opener}>
            <Pencil />
          </IconButton>
        </div>
      )}
      <ItemPreview item={item} />
      {item.description && <p className="whitespace-pre-wrap text-body">{item.description}</p>}
      <ItemFacts item={item} />
      <TagField
        label="태그"
        placeholder="+ 태그"
        removeByButtonOnly
        value={item.tags}
        busy={addTag.isBusy || removeTag.isBusy}
        onChange={(tags) => (tags.length > item.tags.length ? addTag : removeTag).run(tags)}
      />
      {fileId && dialog === 'versions' && (
        <VaultVersionHistory fileId={fileId} uploadCategory={uploadCategory} formatSize={formatItemSize} {...fileDialog} />
      )}
      {fileId && dialog === 'editor' && <VaultTextCoEditor fileId={fileId} {...fileDialog} />}
    </SideDrawer>
  )
}
