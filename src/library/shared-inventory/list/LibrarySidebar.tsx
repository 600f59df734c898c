/*
 * Shows the scopes, collections and tags by which the library list can be narrowed. It holds no
 * state: what is marked comes from the filter prop, and each click sends a complete new filter to
 * the parent. A scope is switched to, while a collection or a tag is toggled, and one of each can
 * be active together.
 */
import { Building2, Folder, FolderPlus, Inbox, Users } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { LibraryCollection } from '~/platform/bridge/tool-records/library'
import { libraryScopes } from '../labels'
import type { LibraryFilter } from './use-library-list'

interface LibrarySidebarProps {
  filter: LibraryFilter
  collections: LibraryCollection[]
  tags: string[]
  /**
   * Gets the whole next filter, not a change to be merged. A merge would keep the collection and
   * tag that a switch of scope leaves out.
   */
  onFilter(filter: LibraryFilter): void
  onNewCollection(): void
}

/**
 * Needs a key for each entry of libraryScopes, by which it is indexed.
 */
const scopeIcons = { mine: <Inbox size={16} />, org: <Building2 size={16} />, shared: <Users size={16} /> }
const heading = 'px-3.5 pt-4 pb-1 font-semibold text-caption text-muted'

/** Beside the list, or above it where the view is narrow. */
export function LibrarySidebar({ filter, collections, tags, onFilter, onNewCollection }: LibrarySidebarProps) {
  // A tag that no listed item carries any more must still be there to be switched off.
  const chips = filter.tag && !tags.includes(filter.tag) ? [...tags, filter.tag] : tags
  // Choosing a scope keeps the kind but drops collection and tag, which may have no items there.
  // Clicking the active collection or tag again sets it to undefined and leaves the rest of the
  // filter as it was. With tags a and b and an active tag z, the chips are a, b, z; once z is
  // switched off, its chip goes too.
  return (
    <nav aria-label="자료실" className="flex @max-xl:max-h-2/5 @xl:w-52 shrink-0 flex-col border-line @xl:border-r @max-xl:border-b">
      <div className="min-h-0 flex-1 overflow-y-auto pt-3">
        {libraryScopes.map(({ key, label }) => (
          <ListRow
            key={key}
            title={label}
            startElement={scopeIcons[key]}
            active={filter.scope === key}
            aria-current={filter.scope === key}
            onClick={() => onFilter({ scope: key, kind: filter.kind })}
          />
        ))}
        {collections.length > 0 && <h3 className={heading}>컬렉션</h3>}
        {collections.map(({ id, name }) => (
          <ListRow
            key={id}
            title={name}
            startElement={<Folder size={16} className="shrink-0" />}
            active={filter.collection === id}
            aria-pressed={filter.collection === id}
            onClick={() => onFilter({ ...filter, collection: filter.collection === id ? undefined : id })}
          />
        ))}
        {chips.length > 0 && <h3 className={heading}>태그</h3>}
        <div className="flex flex-wrap gap-1.5 px-3.5 py-1">
          {chips.map((tag) => (
            <Tag
              key={tag}
              tone={filter.tag === tag ? 'indigo' : 'slate'}
              aria-pressed={filter.tag === tag}
              className="max-w-full"
              onClick={() => onFilter({ ...filter, tag: filter.tag === tag ? undefined : tag })}
            >
              <span className="truncate">{tag}</span>
            </Tag>
          ))}
        </div>
      </div>
      <Button variant="plain" className="m-1.5 justify-start!" icon={<FolderPlus size={14} />} onClick={onNewCollection}>
        새 컬렉션
      </Button>
    </nav>
  )
}
