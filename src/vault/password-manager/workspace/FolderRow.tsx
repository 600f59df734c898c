/*
 * Draws one folder of the tree and, when it is open, its subfolders by calling itself one level
 * deeper. Selection, open folders and the callbacks come from the parent and travel down
 * unchanged; the row itself holds only the state of its inline rename. While that runs, a text
 * field stands in place of the row.
 */
import { ChevronRight, Folder, Pencil, Trash2 } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { useInlineEdit } from '~/foundation/kit/fields/inline-edit'
import { TextField } from '~/foundation/kit/fields/TextField'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { FolderNode } from './folder-tree'

interface FolderRowProps {
  node: FolderNode
  depth: number
  selectedId: string | null
  /** Those whose folders are shown below them. */
  opened: readonly string[]
  onToggle(id: string): void
  onSelect(id: string): void
  /** Resolves to whether the name was taken over. */
  onRename(id: string, text: string): Promise<boolean>
  onDelete(id: string): void
}

/**
 * Pixels for each level: the top level starts at 0, a folder two levels down at 28.
 */
const indent = 14

/**
 * The rest props are those that hold for the whole tree. They are spread onto each child, so a
 * prop added for all rows must stay in this rest, while node and depth are set anew at each level.
 */
export function FolderRow({ node, depth, ...tree }: FolderRowProps) {
  const { _id: id, name, children } = node
  const isSelected = tree.selectedId === id
  // A folder that has lost its last subfolder may still be listed as opened. That does no harm: it
  // gets a spacer instead of the arrow, which keeps the names aligned, and has nothing to show
  // below.
  const isOpen = tree.opened.includes(id)
  const rename = useInlineEdit({ value: name, onSave: (text) => tree.onRename(id, text) })
  // Replaces the subfolders along with the row, so they vanish during a rename. They return as
  // they were, because the open ids are kept by the parent. The hooks must stay above this return.
  if (rename.isEditing) {
    return <TextField aria-label="폴더 이름" className="px-2 py-0.5" {...rename.field} />
  }
  // Children follow the row as siblings instead of being nested in it, which is why the
  // indentation has to be computed from the depth.
  return (
    <>
      <div
        className={classes(
          'has-row-controls mx-1.5 flex h-7.5 items-center rounded-6 pr-1 transition-colors',
          isSelected ? 'bg-accent-tint text-accent-ink' : 'text-soft hover:bg-hover',
        )}
        style={{ paddingLeft: depth * indent }}
      >
        {children.length > 0 ? (
          <IconButton
            size="small"
            label={isOpen ? `${name} 접기` : `${name} 펼치기`}
            aria-expanded={isOpen}
            onClick={() => tree.onToggle(id)}
          >
            <ChevronRight className={classes('transition-transform', isOpen && 'rotate-90')} />
          </IconButton>
        ) : (
          <span className="w-6 shrink-0" />
        )}
        <button
          type="button"
          aria-current={isSelected || undefined}
          {...tooltip(name)}
          onClick={() => tree.onSelect(id)}
          className={classes('flex h-full min-w-0 flex-1 items-center gap-2 text-left', isSelected && 'font-medium')}
        >
          <Folder size={16} className="shrink-0" />
          <span className="truncate">{name}</span>
        </button>
        <RowControls>
          <IconButton size="small" label="이름변경" {...rename.opener}>
            <Pencil />
          </IconButton>
          <IconButton size="small" label="삭제" onClick={() => tree.onDelete(id)}>
            <Trash2 />
          </IconButton>
        </RowControls>
      </div>
      {isOpen && children.map((child) => <FolderRow key={child._id} node={child} depth={depth + 1} {...tree} />)}
    </>
  )
}
