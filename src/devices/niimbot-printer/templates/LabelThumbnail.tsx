import { Tag } from 'lucide-react'

/** A label in the room of an icon. It is smoothed: of so many dots in so little room, the sharp ones say nothing. */
export function LabelThumbnail({ picture }: { picture: string | undefined }) {
  return (
    <span className="flex h-9 w-12 shrink-0 items-center justify-center overflow-hidden rounded-6 border border-line bg-sheet text-faint">
      {picture ? <img src={picture} alt="" className="size-full object-contain p-0.5" /> : <Tag size={16} />}
    </span>
  )
}
