/*
 * Turns the argument that the tool was opened with into a joined co-test. The argument is read
 * into an invitation and kept as state, which is the key of the load that joins. After joining,
 * the viewer opens where the card named a picture, and a notice tells the outcome. The caller sees
 * the progress and the error, and can dismiss the invitation.
 */
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { useOpeningArgument } from '~/foundation/plugins/open-plugin'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { mirrorJoinErrorText } from './labels'
import { mirrorService } from './mirror-service'

/** What a message's card opens the tool with. */
interface Invitation {
  remoteSessionId: string
  screenCallId: string | undefined
  screenSharerDeviceId: string | undefined
  hostName: string
  /** Pressing the card again asks again. */
  openedAt: number
}

/**
 * Gives null when the session id is missing or only spaces. The other fields may be missing
 * without spoiling the invitation.
 */
function invitationOf(arg: unknown): Invitation | null {
  const { remoteSessionId, screenCallId, screenSharerDeviceId, hostName } = fieldsOf(arg)
  const id = textOf(remoteSessionId)?.trim()
  if (!id) return null
  return {
    remoteSessionId: id,
    screenCallId: textOf(screenCallId),
    screenSharerDeviceId: textOf(screenSharerDeviceId),
    hostName: textOf(hostName) ?? '',
    openedAt: Date.now(),
  }
}

/** Joins the colleague's test that the tool was opened for, and opens its picture where there is one. */
export function useInvitation(notify: PluginContext['notify']) {
  const [invitation, setInvitation] = useState<Invitation | null>(null)
  useOpeningArgument('android-mirror', (arg) => setInvitation(invitationOf(arg)))
  const joining = useLoad(
    invitation,
    async (accepted) => {
      // Hands on the invitation itself, because onLoaded needs the picture's ids of the test that
      // was joined.
      await mirrorService.joinCoTest(accepted.remoteSessionId)
      return accepted
    },
    {
      onLoaded({ screenCallId, screenSharerDeviceId, hostName }) {
        // The viewer needs both ids. Without them the joining still counts and is announced.
        if (screenCallId && screenSharerDeviceId) {
          void api.screenShare.openViewer({
            call_id: screenCallId,
            from_name: hostName,
            mode: 'join',
            sharer_device_id: screenSharerDeviceId,
          })
        }
        notify('Android 공동 테스트 세션에 참여했습니다', 'success')
      },
      errorText: mirrorJoinErrorText,
      onFailure: (failure) => notify(mirrorJoinErrorText(failure), 'error'),
    },
  )
  return { isJoining: joining.isLoading, error: joining.error, dismiss: () => setInvitation(null) }
}
