/*
 * Shows a camera's WebRTC stream in a player frame and lets the viewer save the current picture.
 * An effect gives the video element to a CameraWhepClient, whose callbacks drive a single
 * connection state; the badges, the figures and the error notice are all drawn from that state. A
 * change of address destroys the client and begins again with a new one.
 */
import { Camera } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { saveBlob } from '~/foundation/files/save-file'
import { useTWith } from '~/foundation/i18n/provider'
import { CameraWhepClient, type WhepStats } from '../stream/whep-client'
import { type FitProps, fitLook } from './fit'
import { PlayerBadge, PlayerFrame } from './PlayerFrame'
import { PlayerToolButton } from './PlayerToolButton'
import { videoToPng } from './snapshot'
import { playerTexts } from './texts'

interface WhepStreamViewProps extends FitProps {
  src: string
  name: string
}

type Connection = { kind: 'connecting' } | { kind: 'connected'; stats: WhepStats } | { kind: 'failed'; text: string }

const connecting: Connection = { kind: 'connecting' }
/**
 * Shown from the moment of connection until the client has two samples to compare.
 */
const noStats: WhepStats = { kbps: 0, fps: 0, w: 0, h: 0 }

/** A stream over WebRTC. */
export function WhepStreamView({ src, name, fit, onFitChange }: WhepStreamViewProps) {
  const t = useTWith(playerTexts)
  const videoRef = useRef<HTMLVideoElement>(null)
  const [connection, setConnection] = useState(connecting)

  useEffect(() => {
    const video = videoRef.current
    // Without an address no client is made, and the view stays at connecting.
    if (!video || !src) return
    const client = new CameraWhepClient({
      video,
      url: src,
      onInterrupted: () => setConnection(connecting),
      onConnected: () => setConnection({ kind: 'connected', stats: noStats }),
      onError: ({ message }) => setConnection({ kind: 'failed', text: message }),
      // The client goes on measuring through an interruption, so figures that come then must not
      // turn the state back to connected.
      onStats: (stats) => setConnection((before) => (before.kind === 'connected' ? { ...before, stats } : before)),
    })
    return () => {
      client.destroy()
      // A destroyed client reports nothing more, so the old stream's figures or error would
      // otherwise stay until the new client calls back.
      setConnection(connecting)
    }
  }, [src])

  const snapshot = async () => {
    // Before the first frame there is no picture, and the click saves nothing.
    const image = videoRef.current && (await videoToPng(videoRef.current))
    if (image) saveBlob(`${name || 'snapshot'}-${Date.now()}.png`, image)
  }

  return (
    <PlayerFrame
      name={name || t('player.fallbackVideoName')}
      fit={fit}
      onFitChange={onFitChange}
      notice={connection.kind === 'failed' ? { level: 'error', text: connection.text } : null}
      status={
        <>
          <PlayerBadge tone="plain">WebRTC</PlayerBadge>
          {connection.kind === 'connecting' && <PlayerBadge tone="amber">{t('player.statusLoading')}</PlayerBadge>}
          {connection.kind === 'failed' && <PlayerBadge tone="rose">ERROR</PlayerBadge>}
          {connection.kind === 'connected' && (
            <>
              <PlayerBadge tone="green">{t('player.statusPlay')}</PlayerBadge>
              <p className="ml-auto min-w-0 shrink-99 truncate text-muted text-small">
                {connection.stats.w}×{connection.stats.h} · {connection.stats.fps}fps · {connection.stats.kbps}kbps
              </p>
            </>
          )}
        </>
      }
      tools={
        <PlayerToolButton title={t('player.snapshotTitle')} onClick={snapshot}>
          <Camera size={14} />
          {t('player.snapshot')}
        </PlayerToolButton>
      }
    >
      <video ref={videoRef} autoPlay muted playsInline aria-label={name} className={fitLook(fit)} />
    </PlayerFrame>
  )
}
