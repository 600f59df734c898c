/*
 * Starts and stops a camera recording through the camera service. The recording's id is the only
 * state: it says that one is running, is needed to stop it, and is what the end of the window uses
 * to stop it too.
 */
import { useEffect, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useTWith } from '~/foundation/i18n/provider'
import { endWithWindow } from '~/foundation/window/end-with-window'
import { hasPluginServices } from '~/platform/bridge/host-part'
import { cameraService } from '../../../cameras/camera-service'
import type { PlayerParams } from './player-params'
import { playerTexts } from './texts'

const stop = (rec_id: string) => void cameraService.stopRecording(rec_id).catch(() => undefined)

/** A recording that goes on for as long as this window shows the stream. */
export function useStreamRecording({ rtsp, session_id, name }: Pick<PlayerParams, 'rtsp' | 'session_id' | 'name'>) {
  const t = useTWith(playerTexts)
  const [recId, setRecId] = useState<string | null>(null)
  // Registered anew for each id; without a recording there is nothing to end.
  useEffect(() => (recId ? endWithWindow(() => stop(recId)) : undefined), [recId])

  const toggle = useAction(
    async () => {
      if (!hasPluginServices()) return window.alert(t('player.recordNeedsUpdate'))
      if (recId) {
        // If this fails the id stays, so the recording still counts as running and can be stopped
        // again.
        await cameraService.stopRecording(recId)
        return setRecId(null)
      }
      if (!rtsp && !session_id) return window.alert(t('player.recordNoInfo'))
      const { rec_id } = await cameraService.startRecording({ session_id, rtsp_url: rtsp || undefined, name })
      setRecId(rec_id)
    },
    { inline: true },
  )
  return { isRecording: recId !== null, toggle }
}
