/*
 * Shows a camera as a large button with its picture, badge and title, and plays it through
 * `openCameraPlayer`. Failures of the player end here as a toast, so the click handler needs no
 * care of its own.
 */
import { Cctv, Play } from 'lucide-react'
import { CardAction } from '~/foundation/kit/cards/MessageCard'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { toast } from '~/foundation/toast/toast'
import type { CameraPayload } from '~/platform/bridge/card-records'
import { errorMessage } from '~/platform/bridge/errors'
import { cameraTitle, openCameraPlayer } from './camera-player'

/**
 * The player throws errors with a text for the user. They are caught here because `onClick` drops
 * the promise, and a rejection would otherwise go unhandled.
 */
async function play(camera: CameraPayload): Promise<void> {
  try {
    await openCameraPlayer(camera)
  } catch (failure) {
    toast(errorMessage(failure), 'error', { title: '재생 실패' })
  }
}

/** A camera with its last picture; a click plays it. */
export function CameraCard({ camera, caption }: { camera: CameraPayload; caption: string }) {
  const { name, vendor, location, protocol, thumbnail } = camera
  // With only one of the two known, it stands alone without a separator; with neither, the line is
  // left out.
  const place = [vendor, location].filter(Boolean).join(' · ')
  // "whep" reads LIVE, while another protocol shows its own name, put in capitals by the style:
  // "mse" appears as MSE. Without a protocol there is no badge.
  const badge = protocol === 'whep' ? 'LIVE' : protocol
  // The button holds only spans and images, since HTML allows no block elements such as `div` or
  // `p` inside one. The caption stays outside it, so a click on that text doesn't start the
  // camera.
  return (
    <>
      <button
        type="button"
        {...tooltip('카메라 재생')}
        onClick={() => play(camera)}
        className="group/camera my-1 block w-full max-w-100 overflow-hidden rounded-8 border border-line-strong bg-sheet text-left text-base"
      >
        <span className="relative grid aspect-video place-items-center bg-black text-white">
          {thumbnail ? (
            <img src={thumbnail} alt={name} className="absolute inset-0 size-full object-cover" />
          ) : (
            <Cctv size={40} className="text-white/40" />
          )}
          <span className="absolute inset-0 grid place-items-center bg-black/40 opacity-0 transition-opacity group-hover/camera:opacity-100">
            <span className="grid size-12 place-items-center rounded-full bg-white/90 text-ink">
              <Play size={20} className="translate-x-px fill-current" />
            </span>
          </span>
          {badge && <span className="absolute top-2 left-2 rounded-4 bg-rose-600 px-1.5 text-micro uppercase">{badge}</span>}
        </span>
        <span className="flex items-start gap-2 px-3 py-2">
          <Cctv size={16} className="mt-0.5 shrink-0 text-faint" />
          <span className="block min-w-0 flex-1">
            <span className="block truncate font-semibold text-ink">{cameraTitle(camera)}</span>
            {place && <span className="block truncate text-small text-soft">{place}</span>}
          </span>
          <span className="flex h-5 shrink-0 items-center font-semibold text-small">
            <CardAction icon={<Play size={14} />}>재생</CardAction>
          </span>
        </span>
      </button>
      {caption && <p className="max-w-170 whitespace-pre-wrap">{caption}</p>}
    </>
  )
}
