/*
 * Turns a click on a card into an opened plugin or a viewer window of the host. Reports and
 * library items go to their plugins with a few fields of the card. Shared screens go to the host's
 * viewer, and a promise it rejects is left to `reportRefusedWindow`; a phone test takes either
 * way, depending on whether its screen is shared.
 */
import { openPluginWith } from '~/foundation/plugins/open-plugin'
import { reportRefusedWindow } from '~/foundation/window/refused-window'
import type { AndroidMirrorPayload, InventoryPayload, ReportPayload, ScreenSharePayload } from '~/platform/bridge/card-records'

export function openReport({ slug, share_token, portal_base, rev, title }: ReportPayload): void {
  openPluginWith('report-viewer', { slug, share_token, portal_base, rev, title })
}

export function openInventoryItem({ item_id }: InventoryPayload): void {
  openPluginWith('shared-inventory', { item_id })
}

export function openScreenShareFromCard(share: ScreenSharePayload, isOwnShareDevice: boolean): void {
  // Only "ended" closes the way: a share whose status is missing is still tried. The user's own
  // screen is not opened on the device that shares it.
  if (share.status === 'ended' || isOwnShareDevice) return
  // The tag stands in only for a name that is null or undefined; an empty name is kept.
  const viewer = { call_id: share.call_id, from_name: share.sharer_name ?? share.sharer_tag }
  reportRefusedWindow(
    api.screenShare.openViewer(
      share.mode === 'broadcast' && share.broadcast_id
        ? { ...viewer, mode: 'broadcast', broadcast_id: share.broadcast_id }
        : { ...viewer, mode: 'join', sharer_device_id: share.sharer_device_id },
    ),
  )
}

/** Joins the shared screen of a test on a phone, or its control session where no screen is shared. */
export function openAndroidMirrorFromCard(test: AndroidMirrorPayload): void {
  // Stricter than for shared screens: a missing or unknown status opens nothing.
  if (test.status !== 'live') return
  const hostName = test.host_name ?? test.host_user_tag
  // Joining needs both the call and the device that shares. With only one of them the plugin is
  // opened, which receives whatever is there.
  if (test.screen_call_id && test.screen_sharer_device_id) {
    reportRefusedWindow(
      api.screenShare.openViewer({
        call_id: test.screen_call_id,
        from_name: hostName,
        mode: 'join',
        sharer_device_id: test.screen_sharer_device_id,
        android_session_id: test.session_id,
        android_device_label: test.device_label,
      }),
    )
    // Without this the plugin would open in addition to the viewer.
    return
  }
  openPluginWith('android-mirror', {
    remoteSessionId: test.session_id,
    screenCallId: test.screen_call_id,
    screenSharerDeviceId: test.screen_sharer_device_id,
    hostName,
  })
}
