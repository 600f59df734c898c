/*
 * Draws the pictures as a scrolling row of thumbnails in the order given, falling back to the
 * picture itself where it has no thumbnail.
 */
import { useMediaAddress } from '~/foundation/server/media-url'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** The pages to be, numbered. */
export function PictureStrip({ pictures }: { pictures: AttachmentRecord[] }) {
  const addressOf = useMediaAddress()
  // The index is part of each key, so a picture that occurs twice does not give two items the same
  // key.
  return (
    <ol className="flex gap-2 overflow-x-auto pb-1">
      {pictures.map(({ url, thumbUrl, name }, index) => (
        <li key={`${index} ${url}`} className="relative size-16 shrink-0 overflow-hidden rounded-6 bg-well">
          <img src={addressOf(thumbUrl || url)} alt={name} className="size-full object-cover" />
          <span aria-hidden className="absolute top-0.5 left-0.5 rounded-4 bg-ink/60 px-1 text-micro text-white">
            {index + 1}
          </span>
        </li>
      ))}
    </ol>
  )
}
