/*
 * Runs one call in its own window. The parameters are read from the location hash; without them
 * the window closes, otherwise one session is created, started after mounting and closed with the
 * window. The session is handed down to the controls, while what is shown of the participants, the
 * user and a failed start is read from the shared call state.
 */
import { useEffect, useState } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { ToastViewport } from '~/foundation/toast/ToastViewport'
import { endWithWindow } from '~/foundation/window/end-with-window'
import { CallControls } from './call/CallControls'
import { CallHeader } from './call/CallHeader'
import { CallNotices } from './call/CallNotices'
import { ParticipantGrid } from './call/ParticipantGrid'
import { RemoteAudio } from './call/RemoteAudio'
import { StartErrorCard } from './call/StartErrorCard'
import { type CallParameters, readCallParameters } from './call/session/call-parameters'
import { CallSession } from './call/session/call-session'
import { useCall } from './call/session/call-state'

/** Whoever answers is to be heard before anything is loaded for an invitation. */
const CallPickerDialog = onDemand(async () => (await import('./picker/CallPickerDialog')).CallPickerDialog, 'dialog')

/** The window of one call, which closes with it. */
export function VoiceCallWindow() {
  // Read once, in the state initializer, so a later change of the hash doesn't turn this window
  // into another call.
  const [parameters] = useState(() => readCallParameters(location.hash))
  useEffect(() => {
    // Closing is a side effect and so waits for the effect; the render itself yields null until
    // then.
    if (!parameters) window.close()
  }, [parameters])
  return parameters ? <Call parameters={parameters} /> : null
}

function Call({ parameters }: { parameters: CallParameters }) {
  // The initializer makes the session once. Its identity stays the same across renders, so the
  // effects below don't start it again whenever the state changes.
  const [session] = useState(() => new CallSession(parameters))
  const [isInviting, setIsInviting] = useState(false)
  const participants = useCall((state) => state.participants)
  const me = useCall((state) => state.me)
  const startError = useCall((state) => state.startError)
  useEffect(() => {
    void session.start()
    // What `endWithWindow` returns serves as the cleanup of this effect.
    return endWithWindow(() => session.close())
  }, [session])
  useEffect(() => {
    const finishFirst = (event: BeforeUnloadEvent) => {
      // Asked anew at each attempt to close: while the session says that it keeps the window,
      // cancelling the event holds the unload back.
      if (session.keepsWindow()) event.preventDefault()
    }
    window.addEventListener('beforeunload', finishFirst)
    return () => window.removeEventListener('beforeunload', finishFirst)
  }, [session])

  // Pairs of key and view: the key identifies each audio element, and the tags of those present
  // are excluded from the invitation picker.
  const views = [...participants]
  return (
    <main className="dark-window flex h-full select-none flex-col [-webkit-app-region:drag]">
      <CallHeader hostName={parameters.host_name} />
      <CallNotices />
      <div className="flex min-h-0 flex-1 px-3">
        <ParticipantGrid isHost={parameters.is_host} />
      </div>
      <CallControls session={session} onInvite={() => setIsInviting(true)} />
      {views.map(([key, { stream }]) => stream && <RemoteAudio key={key} voice={stream} />)}
      {isInviting && me && (
        <CallPickerDialog
          mode="invite"
          self_user_tag={me}
          excludeTags={views.map(([, { entry }]) => entry.user_tag)}
          presetChannelSlug={parameters.channel_slug}
          onInvite={(invitees) => session.invite(invitees)}
          onClose={() => setIsInviting(false)}
        />
      )}
      {startError && <StartErrorCard text={startError} />}
      <ToastViewport />
    </main>
  )
}
