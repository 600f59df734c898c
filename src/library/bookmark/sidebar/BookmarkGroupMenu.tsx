/*
 * Draws one group of the sidebar tree and, by rendering itself, the groups below it. A row
 * combines a toggle for its subgroups, a button that selects the group, and a menu to add a
 * subgroup, rename or delete. Selection and folding are not kept here: they arrive as props, pass
 * unchanged to the nested rows, and clicks go out through the handlers. The only local state is
 * where the open menu is anchored.
 */
import { ChevronDown, ChevronRight, Ellipsis, Folder, FolderOpen, FolderPlus, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { Popover } from '~/foundation/kit/popups/Popover'
import type { BookmarkGroup } from '../store/records'
import type { BookmarkSelection, BookmarkTreeNode } from './group-tree'

/**
 * The group actions may return anything, a promise included; the rows neither wait for the result
 * nor read it.
 */
export interface GroupHandlers {
  onSelect(selection: BookmarkSelection): void
  /**
   * Null asks for a group at the top level; a row's menu passes its own group's id.
   */
  onAddGroup(parentId: string | null): unknown
  onRenameGroup(group: BookmarkGroup): unknown
  onDeleteGroup(group: BookmarkGroup): unknown
}

interface BookmarkGroupMenuProps extends GroupHandlers {
  node: BookmarkTreeNode
  /**
   * Zero at the top level and one more for each level below. It sets the indent: depth 2 gives 6 +
   * 12 * 2 = 30 pixels.
   */
  depth: number
  selection: BookmarkSelection
  /**
   * Ids of the folded groups. A group not listed is open, so a new one needs no entry.
   */
  collapsed: readonly string[]
  onToggle(id: string): void
}

/** A group's row with its menu, and the rows of its subgroups. */
export function BookmarkGroupMenu(props: BookmarkGroupMenuProps) {
  // The props are also kept whole, because nested rows get all of them by spread. There node and
  // depth come after the spread, so that they replace the parent's.
  const { node, depth, selection, collapsed, onToggle, onSelect } = props
  const { group, children, totalCount } = node
  // The kind has to be checked first, since only a group selection carries an id.
  const isSelected = selection.kind === 'group' && selection.id === group.id
  // A group without subgroups never counts as expanded, so it shows the closed folder and an empty
  // space in place of the toggle.
  const isExpanded = children.length > 0 && !collapsed.includes(group.id)
  // Capitalised because JSX takes a lower-case name for an HTML tag.
  const FolderMark = isExpanded ? FolderOpen : Folder
  return (
    <>
      <div
        className={classes(
          'has-row-controls mx-1.5 flex min-h-7.5 items-center rounded-6',
          isSelected ? 'bg-accent-tint font-medium text-accent-ink' : 'text-soft hover:bg-hover',
        )}
        style={{ paddingLeft: 6 + 12 * depth }}
      >
        {children.length > 0 ? (
          <button
            type="button"
            aria-label={`${group.name} 하위 그룹`}
            aria-expanded={isExpanded}
            className="w-4.5 shrink-0 self-stretch text-faint"
            onClick={() => onToggle(group.id)}
          >
            {isExpanded ? <ChevronDown size={14} /> : <ChevronRight size={14} />}
          </button>
        ) : (
          <span className="w-4.5 shrink-0" />
        )}
        <button
          type="button"
          aria-current={isSelected}
          className="flex min-w-0 flex-1 items-center gap-2 self-stretch text-left -outline-offset-2"
          onClick={() => onSelect({ kind: 'group', id: group.id })}
        >
          <FolderMark size={16} className="shrink-0" color={group.color ?? undefined} />
          <span title={group.name} className="flex-1 truncate">
            {group.name}
          </span>
          <span className="pr-1 font-normal text-muted text-small">{totalCount}</span>
        </button>
        <GroupMenuButton {...props} group={group} />
      </div>
      {isExpanded && children.map((child) => <BookmarkGroupMenu key={child.group.id} {...props} node={child} depth={depth + 1} />)}
    </>
  )
}

/** A popover and no `Menu`, which would close before its entry has asked the question. */
function GroupMenuButton({ group, onAddGroup, onRenameGroup, onDeleteGroup }: GroupHandlers & { group: BookmarkGroup }) {
  // The button element the popover hangs on, which is also the open flag: null means closed.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  // Makes a handler that closes the menu and then runs the action, dropping its result. For
  // deletion it goes to the confirmation and not to the row, so the menu stays until the user has
  // confirmed.
  const closeAnd = (action: () => unknown) => () => {
    setAnchor(null)
    action()
  }
  return (
    <>
      <IconButton
        size="small"
        label="그룹 메뉴"
        aria-expanded={anchor !== null}
        className="row-control"
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        <Ellipsis />
      </IconButton>
      {anchor && (
        <Popover anchor={anchor} label="그룹 메뉴" className="min-w-35 px-0! py-1.5!" onClose={() => setAnchor(null)}>
          <ListRow startElement={<FolderPlus size={16} />} title="하위 그룹 추가" onClick={closeAnd(() => onAddGroup(group.id))} />
          <ListRow startElement={<Pencil size={16} />} title="이름 바꾸기" onClick={closeAnd(() => onRenameGroup(group))} />
          <ConfirmPopover
            title="그룹 삭제"
            description={`"${group.name}" 그룹을 삭제. 하위 그룹은 루트로 이동, 북마크는 미분류로 이동합니다.`}
            confirmLabel="삭제"
            variant="danger"
            placement="bottom-start"
            onConfirm={closeAnd(() => onDeleteGroup(group))}
          >
            <ListRow startElement={<Trash2 size={16} />} title="삭제" className="text-rose-700!" />
          </ConfirmPopover>
        </Popover>
      )}
    </>
  )
}
