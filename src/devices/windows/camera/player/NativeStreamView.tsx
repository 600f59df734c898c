/*
 * Plays a stream or file with the browser's video element, or as an MJPEG picture when the address
 * calls for it. An effect starts the video for the current address, and the element's events then
 * feed one playback state from which the badge, the figures and the error notice are drawn.
 * Pausing and snapshots act directly on the video element through its ref. A change of address
 * stops the old video and sets the playback state back to loading.
 */
import { Camera, Pause, Play } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useTWith } from '~/foundation/i18n/provider'
import { isMjpegAddress, playMedia } from '../stream/media-source'
import { type FitProps, fitLook } from './fit'
import { MjpegPicture } from './MjpegPicture'
import { PlayerBadge, PlayerFrame } from './PlayerFrame'
import { PlayerToolButton } from './PlayerToolButton'
import { formatPlaybackTime } from './playback-time'
import { saveSnapshotImage, videoToPng } from './snapshot'
import { playerTexts } from './texts'

interface NativeStreamViewProps extends FitProps {
  src: string
  name: string
}

interface Playback {
  isReady: boolean
  width: number
  height: number
  /**
   * In seconds. NaN until the metadata is there, and Infinity for a stream without a known end, so
   * whatever formats it must cope with both.
   */
  duration: number
  time: number
  /** The stream or file is over. */
  isEnded: boolean
  /**
   * Null means no error. An empty string is an error without a message of its own, for which the
   * view shows a general text.
   */
  error: string | null
}

const loading: Playback = { isReady: false, width: 0, height: 0, duration: Number.NaN, time: 0, isEnded: false, error: null }

/** A stream or file that the platform's own elements play. */
export function NativeStreamView({ src, name, fit, onFitChange }: NativeStreamViewProps) {
  const t = useTWith(playerTexts)
  const videoRef = useRef<HTMLVideoElement>(null)
  const [playback, setPlayback] = useState(loading)
  const [isPaused, setPaused] = useState(false)
  // Merges into the latest state instead of the rendered one, so events that arrive before the
  // next render do not undo each other's changes.
  const change = (changes: Partial<Playback>) => setPlayback((before) => ({ ...before, ...changes }))
  const isMjpeg = isMjpegAddress(src)

  // Depends on the address alone, so renders caused by time updates do not restart playback. For
  // an MJPEG picture the ref is null and there is nothing to start.
  useEffect(() => {
    const video = videoRef.current
    if (!video || !src) return
    const fail = (error: string) => setPlayback((before) => ({ ...before, error }))
    const stop = playMedia(video, src, fail)
    // Stops first and resets afterwards, so the next address does not begin with the size, end or
    // error of the last one.
    return () => {
      stop()
      setPlayback(loading)
    }
  }, [src])

  // Tells just the element. The isPaused state follows from its play and pause events, so a pause
  // that did not come from this button shows as well.
  const togglePause = () => {
    const video = videoRef.current
    if (!video) return
    if (video.paused) void video.play()
    else video.pause()
  }
  const snapshot = useAction(
    async () => {
      const video = videoRef.current
      const image = video && (await videoToPng(video))
      // The time is cut to whole seconds: a camera named Door at 12.7 seconds gives Door-12s, and
      // one without a name gives snapshot-12s.
      if (image) await saveSnapshotImage(`${name || 'snapshot'}-${Math.floor(video.currentTime)}s`, image)
    },
    { inline: true },
  )

  const { isReady, width, height, duration, time } = playback
  // A failed snapshot is left out here on purpose of the badge: it shows a notice but does not
  // mean that playback is over.
  const isOver = playback.isEnded || playback.error !== null
  // A playback error goes before a snapshot error. The ?? operator keeps an empty message as an
  // error, where || would drop it.
  const error = playback.error ?? snapshot.error
  return (
    <PlayerFrame
      name={name || t('player.fallbackVideoName')}
      fit={fit}
      onFitChange={onFitChange}
      notice={error === null || error === undefined ? null : { level: 'error', text: error || t('player.playFail') }}
      status={
        <>
          {isOver ? (
            <PlayerBadge tone="rose">{t('player.statusEnded')}</PlayerBadge>
          ) : (
            <PlayerBadge tone={isReady ? 'green' : 'amber'}>{t(isReady ? 'player.statusPlay' : 'player.statusLoading')}</PlayerBadge>
          )}
          {isReady && (
            <p className="ml-auto min-w-0 shrink-99 truncate text-muted text-small">
              {width}×{height} · {formatPlaybackTime(time)} / {formatPlaybackTime(duration)}
            </p>
          )}
        </>
      }
      tools={
        <>
          <PlayerToolButton title={t(isPaused ? 'player.play' : 'player.pause')} active={isPaused} onClick={togglePause}>
            {isPaused ? <Play size={14} /> : <Pause size={14} />}
            {t(isPaused ? 'player.play' : 'player.pause')}
          </PlayerToolButton>
          <PlayerToolButton title={t('player.snapshotTitle')} busy={snapshot.isBusy} onClick={() => snapshot.run()}>
            <Camera size={14} />
            {t('player.snapshot')}
          </PlayerToolButton>
        </>
      }
    >
      {isMjpeg ? (
        <MjpegPicture
          src={src}
          name={name}
          className={fitLook(fit)}
          onReady={(size) => change({ isReady: true, ...size })}
          onError={() => change({ error: t('player.mjpegLoadFail') })}
        />
      ) : (
        <video
          ref={videoRef}
          autoPlay
          muted
          playsInline
          aria-label={name}
          className={fitLook(fit)}
          onLoadedMetadata={({ currentTarget: video }) =>
            change({ isReady: true, width: video.videoWidth, height: video.videoHeight, duration: video.duration })
          }
          onTimeUpdate={({ currentTarget: video }) => change({ time: video.currentTime })}
          onPlay={() => {
            // Playing a video that has ended starts it again from the beginning, so the ended mark
            // has to go too.
            setPaused(false)
            change({ isEnded: false })
          }}
          onEnded={() => change({ isEnded: true })}
          onPause={() => setPaused(true)}
          onError={({ currentTarget: video }) => video.getAttribute('src') && change({ error: video.error?.message ?? '' })}
        />
      )}
    </PlayerFrame>
  )
}
