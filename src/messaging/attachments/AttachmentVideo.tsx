import { useMediaAddress } from '~/foundation/server/media-url'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** Has its size from the start, so that the list stands still when the video arrives. */
export function AttachmentVideo({ video }: { video: AttachmentRecord }) {
  const address = useMediaAddress()(video.url)
  const { width = 16, height = 9 } = video
  return (
    // biome-ignore lint/a11y/useMediaCaption: people send videos without captions
    <video
      src={address}
      controls
      playsInline
      preload="metadata"
      className="block max-h-vh-60 w-full max-w-100 rounded-8 bg-black"
      style={{ aspectRatio: `${width || 16} / ${height || 9}` }}
    >
      <a href={address} download={video.name}>
        {video.name}
      </a>
    </video>
  )
}
