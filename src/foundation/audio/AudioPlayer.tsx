/*
 * Shows a small player for one recording, with play, seek, speed and download. The audio element
 * does the playing, and `createPlayback` turns its events into partial changes that are merged
 * into the state shown here. The controls for playing don't set that state themselves: they call
 * the playback, and what they caused comes back through its reports. Downloading goes its own way,
 * through an action that only disables its button while busy.
 */
import { Download, Pause, Play } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { saveFromAddress } from '~/foundation/files/download-file'
import { playbackSpeeds } from '~/foundation/format/library-items'
import { formatMediaClock } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Slider } from '~/foundation/kit/choices/Slider'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { createPlayback, notStarted, type Playback } from './playback'

interface AudioPlayerProps {
  src: string
  /** The name that a download gets. */
  fileName: string
}

/** A compact player for a recording. It starts at once where the system allows that. */
export function AudioPlayer(props: AudioPlayerProps) {
  // A new address mounts a new player, so position, speed and failure start over and the effect
  // below, which runs once, gets its new element.
  return <Player key={props.src} {...props} />
}

function Player({ src, fileName }: AudioPlayerProps) {
  const audio = useRef<HTMLAudioElement>(null)
  const playback = useRef<Playback>(undefined)
  const download = useAction(saveFromAddress, { keyOf: (from) => from, errorText: '다운로드 실패: ' })
  const [{ isPlaying, position, duration, speed, hasFailed }, setState] = useState(notStarted)

  useEffect(() => {
    if (!audio.current) return
    // A report names only what changed, so it is merged into the latest state; two reports in a
    // row would otherwise lose the first.
    playback.current = createPlayback(audio.current, (change) => setState((state) => ({ ...state, ...change })))
    // `close` uses no `this`, so it can be handed over bare. It stops the listening and pauses the
    // sound when the view goes.
    return playback.current.close
  }, [])

  // This also takes the audio element away, so a failure lasts until the player is mounted again.
  if (hasFailed) return <p className="text-rose-700 text-small">오디오를 불러올 수 없습니다(삭제됐거나 권한 문제).</p>
  // Relies on speeds listed in ascending order: with 1, 1.5 and 2, a press at 1 gives 1.5, and one
  // at 2 wraps around to 1.
  const nextSpeed = playbackSpeeds.find((other) => other > speed) ?? playbackSpeeds[0]
  return (
    <div className="flex items-center gap-2 rounded-8 border border-line p-1.5 text-muted text-small">
      {/* biome-ignore lint/a11y/useMediaCaption: recordings come without captions */}
      <audio ref={audio} src={src} preload="metadata" />
      <IconButton label={isPlaying ? '일시정지' : '재생'} onClick={() => playback.current?.toggle()}>
        {isPlaying ? <Pause /> : <Play />}
      </IconButton>
      <span>{formatMediaClock(position)}</span>
      <Slider
        aria-label="탐색"
        className="min-w-0 flex-1"
        max={duration}
        step={0.1}
        value={position}
        onChange={(seconds) => playback.current?.seek(seconds)}
      />
      <span>{formatMediaClock(duration)}</span>
      <Button
        variant="plain"
        size="small"
        {...tooltip('재생 속도')}
        className="w-10 px-0!"
        onClick={() => playback.current?.setSpeed(nextSpeed)}
      >
        {speed}x
      </Button>
      <IconButton label="다운로드" disabled={download.isBusy} onClick={() => void download.run(src, fileName)}>
        <Download />
      </IconButton>
    </div>
  )
}
