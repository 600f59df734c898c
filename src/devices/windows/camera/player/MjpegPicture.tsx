import { useEffect, useRef } from 'react'

interface MjpegPictureProps {
  src: string
  name: string
  className: string
  onReady(size: { width: number; height: number }): void
  onError(): void
}

/** A picture that the camera replaces by itself. */
export function MjpegPicture({ src, name, className, onReady, onError }: MjpegPictureProps) {
  const imageRef = useRef<HTMLImageElement>(null)
  useEffect(() => {
    const image = imageRef.current
    if (!image) return
    image.src = src
    // An element that is only removed would keep its connection.
    return () => image.removeAttribute('src')
  }, [src])
  return (
    <img
      ref={imageRef}
      alt={name}
      className={className}
      onLoad={({ currentTarget: image }) => onReady({ width: image.naturalWidth, height: image.naturalHeight })}
      onError={onError}
    />
  )
}
