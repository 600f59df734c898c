import type { SyntheticEvent } from 'react'
import { classes } from '~/foundation/kit/classes'
import { useMediaAddress } from '~/foundation/server/media-url'
import { createUserStore } from '~/foundation/store/user-change'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { AttachmentFiles } from './AttachmentFiles'
import { useShownFile } from './unshown-files'

/** By address, whether a video is only heard: a voice recording, or a film whose pictures this browser can't read. */
const useHeardVideos = createUserStore<Record<string, boolean>>(() => ({}))

/** Safari has the first data of a film some moments before it knows the width. */
const widthMs = 300

/** Has its size from the start, so that the list stands still when the video arrives. */
export function AttachmentVideo({ video }: { video: AttachmentRecord }) {
  const address = useMediaAddress()(video.url)
  const { width = 16, height = 9 } = video
  const { loading, onFailure } = useShownFile(video.url)
  const isHeard = useHeardVideos((heard) => heard[video.url] === true)
  const noteWidth = ({ currentTarget: player }: SyntheticEvent<HTMLVideoElement>) =>
    setTimeout(() => useHeardVideos.setState({ [video.url]: player.videoWidth === 0 }), widthMs)
  return (
    <>
      {/* biome-ignore lint/a11y/useMediaCaption: people send videos without captions */}
      <video
        key={loading}
        src={address}
        controls
        playsInline
        preload="metadata"
        // Not when it breaks off later on.
        onError={({ currentTarget }) => currentTarget.readyState === 0 && void onFailure(currentTarget.src)}
        onLoadedData={noteWidth}
        onResize={noteWidth}
        className={classes('block w-full max-w-100 rounded-8', isHeard ? 'h-14' : 'max-h-vh-60 bg-black')}
        style={isHeard ? undefined : { aspectRatio: `${width || 16} / ${height || 9}` }}
      >
        <a href={address} download={video.name}>
          {video.name}
        </a>
      </video>
      {isHeard && <AttachmentFiles files={[{ attachment: video, index: 0 }]} />}
    </>
  )
}
