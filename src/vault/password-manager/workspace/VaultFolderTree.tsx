/*
 * Shows the folders as a tree below an "all" row and lets the user create, rename and delete them.
 * Every change goes through one action, which sends the work in turn and then loads the folders
 * again, so the tree is drawn from what the server returns and not from local edits. The parent
 * holds the selected folder; which folders are open and which one awaits deletion is kept here.
 */
import { FolderPlus, Folders } from 'lucide-react'
import { useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { toggled } from '~/foundation/kit/choices/toggled'
import { ConfirmDialog } from '~/foundation/kit/dialogs/ConfirmDialog'
import { useInlineEdit } from '~/foundation/kit/fields/inline-edit'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { vaultFailureText } from '../../failure-text'
import { listFolders, passwordBridge } from '../../service'
import { FolderRow } from './FolderRow'
import { buildFolderTree } from './folder-tree'

interface VaultFolderTreeProps {
  /** Null for all entries. */
  selectedId: string | null
  onSelect(id: string | null): void
}

export function VaultFolderTree({ selectedId, onSelect }: VaultFolderTreeProps) {
  const folders = useLoad('vault-folders', listFolders, { errorText: vaultFailureText })
  // Ids and not nodes, because the tree is built anew after each reload.
  const [opened, setOpened] = useState<readonly string[]>([])
  // The folder whose deletion awaits confirmation; null keeps the dialog closed.
  const [removedId, setRemovedId] = useState<string | null>(null)
  /** Of two names for a folder the later one must also reach the server last. */
  const [inTurn] = useState(createTurns)
  // Changes may overlap, so a second rename need not wait for the first to finish before it is
  // entered; inTurn then keeps the requests in order. A failed one skips the reload and leaves its
  // message below the tree.
  const change = useAction(
    async (work: () => Promise<unknown>) => {
      await inTurn(work)
      await folders.reload()
    },
    { inline: true, errorText: vaultFailureText, overlapping: true },
  )
  /** A blank name changes nothing. */
  const save = async (text: string, work: (name: string) => Promise<unknown>) => {
    const name = text.trim()
    // A blank name yields true, which counts as done: the edit can end without a request.
    // Otherwise the result is that of the action.
    return !name || change.run(() => work(name))
  }
  // Starts from an empty value each time, as there is no folder yet whose name could be edited.
  const creation = useInlineEdit({ value: '', onSave: (text) => save(text, (name) => passwordBridge().folders.create({ name })) })

  const remove = (id: string) =>
    change.run(async () => {
      await passwordBridge().folders.delete(id)
      // Comes after the deletion, so that a failure leaves the selection alone. It must happen, or
      // the entry list would go on asking for a folder that is gone.
      if (id === selectedId) onSelect(null)
    })
  // The message of a change comes before that of the load, as there is room for one.
  const error = change.error ?? folders.error
  return (
    <section aria-label="폴더" className="pb-2">
      <div className="flex min-h-7 items-center justify-between pr-2.75 pl-3.5 font-medium text-muted text-small">
        폴더
        <IconButton size="small" label="새 폴더" {...creation.opener}>
          <FolderPlus />
        </IconButton>
      </div>
      <ListRow
        active={selectedId === null}
        aria-current={selectedId === null || undefined}
        startElement={<Folders size={16} />}
        title="전체"
        onClick={() => onSelect(null)}
      />
      {buildFolderTree(folders.data ?? []).map((node) => (
        <FolderRow
          key={node._id}
          node={node}
          depth={0}
          selectedId={selectedId}
          opened={opened}
          onToggle={(id) => setOpened(toggled(opened, id))}
          onSelect={onSelect}
          onRename={(id, text) => save(text, (name) => passwordBridge().folders.update(id, { name }))}
          onDelete={setRemovedId}
        />
      ))}
      {creation.isEditing && <TextField aria-label="새 폴더 이름" placeholder="새 폴더 이름" className="px-2 py-1" {...creation.field} />}
      {error && (
        <p role="alert" className="px-3.5 py-1 text-rose-700 text-small">
          {error}
        </p>
      )}
      <ConfirmDialog
        open={removedId !== null}
        onClose={() => setRemovedId(null)}
        variant="danger"
        title="폴더를 삭제할까요? 항목은 폴더 외부로 이동합니다."
        confirmLabel="삭제"
        onConfirm={() => removedId !== null && remove(removedId)}
      />
    </section>
  )
}
