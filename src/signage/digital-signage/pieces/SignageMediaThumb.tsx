/*
 * Shows an asset as a small decorative picture, hidden from screen readers, so the name must be
 * given beside it. The thumbnail is preferred to the asset's own address, and an icon for the kind
 * of asset stands in when there is no address or the browser could not load it.
 */
import { CirclePlay, Film, Image } from 'lucide-react'
import { useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { useMediaAddress } from '~/foundation/server/media-url'
import type { SignageAsset } from '../records'

interface SignageMediaThumbProps extends Pick<SignageAsset, 'url' | 'thumb_url' | 'type'> {
  className?: string
}

/** A picture of an asset. A video without a thumbnail shows its own first frame. */
export function SignageMediaThumb({ url, thumb_url, type, className }: SignageMediaThumbProps) {
  const addressOf = useMediaAddress()
  const address = addressOf(thumb_url || url)
  // Keeps the address that failed instead of a flag, so another address is tried at once, with no
  // reset. A thumbnail that fails gives the icon; `url` is not tried after it.
  const [failed, setFailed] = useState('')
  const isVideo = type === 'video'
  const onError = () => setFailed(address)
  return (
    <span aria-hidden="true" className={classes('relative grid place-items-center overflow-hidden bg-well text-faint', className)}>
      {!address || failed === address ? (
        isVideo ? (
          <Film size={20} />
        ) : (
          <Image size={20} />
        )
      ) : isVideo && !thumb_url ? (
        <>
          <video src={address} muted playsInline preload="metadata" className="absolute inset-0 size-full object-cover" onError={onError} />
          <CirclePlay size={24} className="relative text-white drop-shadow" />
        </>
      ) : (
        <img src={address} alt="" draggable={false} className="absolute inset-0 size-full object-cover" onError={onError} />
      )}
    </span>
  )
}
