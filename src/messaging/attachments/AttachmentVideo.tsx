import { useMediaAddress } from '~/foundation/server/media-url'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { useShownFile } from './unshown-files'

/** Has its size from the start, so that the list stands still when the video arrives. */
export function AttachmentVideo({ video }: { video: AttachmentRecord }) {
  const address = useMediaAddress()(video.url)
  const { width = 16, height = 9 } = video
  const { loading, onFailure, markUnshown } = useShownFile(video.url)
  return (
    // biome-ignore lint/a11y/useMediaCaption: people send videos without captions
    <video
      key={loading}
      src={address}
      controls
      playsInline
      preload="metadata"
      // Not when it breaks off later on.
      onError={({ currentTarget }) => currentTarget.readyState === 0 && void onFailure(currentTarget.src)}
      // Of a film whose pictures it can't read, a browser plays the sound.
      onLoadedData={({ currentTarget }) => currentTarget.videoWidth === 0 && markUnshown()}
      className="block max-h-vh-60 w-full max-w-100 rounded-8 bg-black"
      style={{ aspectRatio: `${width || 16} / ${height || 9}` }}
    >
      <a href={address} download={video.name}>
        {video.name}
      </a>
    </video>
  )
}
