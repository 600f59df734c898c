/*
 * Turns the query inside the location hash into props for the viewer, or shows an alert when no
 * call id is given. Once the viewer reports the end, the host is asked to close the window of that
 * call.
 */
import { useState } from 'react'
import { ScreenShareViewer } from './viewer/ScreenShareViewer'

/** A window for one shared screen, opened by the host with what it needs in the location hash. */
export function ScreenShareViewerWindow() {
  // A hash without '?' gives undefined here and thus an empty query, which leads to the alert.
  const [query] = useState(() => new URLSearchParams(location.hash.split('?')[1]))
  const field = (name: string) => query.get(name) ?? ''
  const callId = field('call_id')
  if (!callId) {
    return (
      <p role="alert" className="grid h-full place-items-center bg-black text-reading text-white">
        잘못된 공유 세션입니다.
      </p>
    )
  }
  // A missing mode means 'join', but an unknown or empty one becomes 'push' below.
  const mode = query.get('mode') ?? 'join'
  return (
    <main className="h-full">
      <ScreenShareViewer
        callId={callId}
        fromName={field('from_name')}
        mode={mode === 'join' || mode === 'broadcast' ? mode : 'push'}
        sharerDeviceId={field('sharer_device_id')}
        broadcastId={field('broadcast_id')}
        androidSessionId={field('android_session_id')}
        androidDeviceLabel={field('android_device_label')}
        onEnded={() => void api.screenShare.closeViewer(callId)}
      />
    </main>
  )
}
