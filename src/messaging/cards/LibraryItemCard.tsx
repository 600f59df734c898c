/*
 * Shows an entry of the shared library as a card, with its thumbnail if it has one, else an icon
 * for its kind. Kinds that the tables here don't know still get a card.
 */
import { ChevronRight, FileText, Image, Library, Link, Mic, StickyNote } from 'lucide-react'
import type { ReactNode } from 'react'
import { libraryDetailKindLabels } from '~/foundation/format/library-items'
import { CardAction, MessageCard } from '~/foundation/kit/cards/MessageCard'
import { useDisplayName } from '~/foundation/people/names'
import { useMediaAddress } from '~/foundation/server/media-url'
import type { InventoryPayload } from '~/platform/bridge/card-records'

/**
 * A map finds only the listed kinds, whereas indexing the object with a string such as
 * "constructor" would find inherited members.
 */
const libraryKindLabels = new Map<string, string>(Object.entries(libraryDetailKindLabels))

/**
 * An unlisted kind falls back to the library icon, and where its label is missing too, the raw
 * kind is shown.
 */
const kindIcons = new Map<string, ReactNode>([
  ['file', <FileText key="file" size={18} />],
  ['recording', <Mic key="recording" size={18} />],
  ['image', <Image key="image" size={18} />],
  ['link', <Link key="link" size={18} />],
  ['note', <StickyNote key="note" size={18} />],
])

/** An entry of the shared library. */
export function LibraryItemCard({ item, onOpen }: { item: InventoryPayload; onOpen(): void }) {
  const { kind = '', title, owner_user_tag, thumb_url } = item
  const owner = useDisplayName(owner_user_tag)
  const thumbnail = useMediaAddress()(thumb_url)
  return (
    <MessageCard
      icon={thumbnail ? <img src={thumbnail} alt="" className="size-full object-cover" /> : (kindIcons.get(kind) ?? <Library size={18} />)}
      title={title}
      detail={['자료실', libraryKindLabels.get(kind) ?? kind, owner].filter(Boolean).join(' · ')}
      endElement={
        <CardAction>
          열기
          <ChevronRight size={14} />
        </CardAction>
      }
      tip="자료실 공유 항목 — 클릭하여 열기"
      onOpen={onOpen}
    />
  )
}
