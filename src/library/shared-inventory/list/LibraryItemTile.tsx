/*
 * Draws one library item as a row that is a single button: picture or icon, title, version, kind,
 * visibility, number of shares and age. Kinds that the tables do not know still get a row, with
 * the file icon and their raw key as label.
 */
import { Building2, FileText, Image, Link, Lock, Mic, StickyNote } from 'lucide-react'
import { formatTimeAgo } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Tag } from '~/foundation/kit/marks/Tag'
import { useMediaAddress } from '~/foundation/server/media-url'
import { entryOf } from '~/foundation/store/entry-of'
import type { LibraryItem } from '~/platform/bridge/tool-records/library'
import { kindLabel } from '../labels'

/**
 * Receipts and contacts reuse the file icon and differ from it by colour. The file entry also
 * serves as the fallback, so it must stay.
 */
const libraryKindIcons = {
  file: <FileText size={16} />,
  image: <Image size={16} />,
  recording: <Mic size={16} />,
  link: <Link size={16} />,
  note: <StickyNote size={16} />,
  receipt: <FileText size={16} className="text-amber-600" />,
  contact: <FileText size={16} className="text-sky-600" />,
}

export function LibraryItemTile({ item, onOpen }: { item: LibraryItem; onOpen(): void }) {
  const { kind, file, vault, shares } = item
  // A thumbnail wins for any kind. Without one, an image falls back to its full file, while a
  // recording or a document gives undefined and so shows its icon. A full file of another kind
  // could not be drawn as a picture.
  const picture = useMediaAddress()(file?.thumb_url ?? (kind === 'image' ? file?.url : undefined))
  // Passed as a function, so that the hook can work out the text again as time goes by.
  const age = useTimeText(() => formatTimeAgo(item.created_at))
  return (
    <button
      type="button"
      onClick={onOpen}
      className="flex h-11 w-full items-center gap-2.5 border-well border-b px-5 text-left text-muted text-small -outline-offset-2 transition-colors hover:bg-sunken narrow:px-4"
    >
      <span className="grid size-7 shrink-0 place-items-center overflow-hidden rounded-6 bg-well text-soft">
        {picture ? (
          <img src={picture} alt="" loading="lazy" className="size-7 object-cover" />
        ) : (
          (entryOf(libraryKindIcons, kind) ?? libraryKindIcons.file)
        )}
      </span>
      <span className="min-w-0 flex-1 truncate font-medium text-base text-ink">{item.title}</span>
      {kind === 'file' && vault && <Tag>v{vault.current_version_no}</Tag>}
      <span className="shrink-0">{kindLabel(kind)}</span>
      {item.visibility === 'org' ? (
        <Building2 size={14} role="img" aria-label="회사 공용" className="shrink-0 text-accent" />
      ) : (
        <Lock size={14} role="img" aria-label="비공개" className="shrink-0 text-faint" />
      )}
      <span className="w-6 shrink-0 text-accent-ink narrow:w-auto">{shares.count > 0 && `↗${shares.count}`}</span>
      <span className="min-w-16 shrink-0 text-right narrow:min-w-0">{age}</span>
    </button>
  )
}
