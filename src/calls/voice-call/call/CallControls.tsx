/*
 * Renders the row of round buttons under a call and passes their clicks to the session. Which
 * buttons are enabled and how they look follows from the shared call state, not from the clicks,
 * so a button changes when that state does. Inviting is left to the parent, while the device sheet
 * is opened and held here.
 */
import { Circle, Mic, MicOff, PhoneOff, Settings2, Square, UserPlus } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { DeviceSheet } from './DeviceSheet'
import type { CallSession } from './session/call-session'
import { useCall } from './session/call-state'

interface CallControlsProps {
  session: CallSession
  onInvite(): void
}

export function CallControls({ session, onInvite }: CallControlsProps) {
  const status = useCall((state) => state.status)
  const isMuted = useCall((state) => state.isMuted)
  const isRecording = useCall((state) => state.isRecording)
  // Holds the button that opened the sheet, and so serves both as the open flag and as the element
  // that the sheet takes as its trigger. A second click finds it set and puts it back to null.
  const [sheetOpener, setSheetOpener] = useState<HTMLElement | null>(null)
  // Ending disables every control. Recording is stricter and needs an active call, so it is
  // disabled while the call is still connecting too.
  const isOver = status === 'ended'
  return (
    <footer
      ref={keepClearOfCorner}
      className="flex shrink-0 flex-wrap items-center justify-center gap-3 px-4 pt-3 pb-5 [-webkit-app-region:no-drag]"
    >
      <CallControl label={isMuted ? '음소거 해제' : '음소거'} pressed={isMuted} disabled={isOver} onClick={() => session.toggleMuted()}>
        {isMuted ? <MicOff /> : <Mic />}
      </CallControl>
      <CallControl
        label={isRecording ? '녹음 중지' : '녹음 시작'}
        {...tooltip(isRecording ? '녹음 중지' : '통화 녹음 (녹화함에 저장)')}
        disabled={status !== 'active'}
        onClick={() => session.toggleRecording()}
      >
        {isRecording ? <Square className="fill-rose-500 text-rose-500" /> : <Circle className="fill-rose-500 text-rose-500" />}
      </CallControl>
      <CallControl label="초대" disabled={isOver} onClick={onInvite}>
        <UserPlus />
      </CallControl>
      <CallControl
        label="장치 선택"
        aria-haspopup="menu"
        aria-expanded={sheetOpener !== null}
        disabled={isOver}
        onClick={({ currentTarget }) => setSheetOpener(sheetOpener ? null : currentTarget)}
      >
        <Settings2 />
      </CallControl>
      <CallControl
        label="통화 종료"
        disabled={isOver}
        onClick={() => void session.end('normal')}
        className="size-14! bg-rose-600! text-white! enabled:hover:bg-rose-700! *:[svg]:size-6"
      >
        <PhoneOff />
      </CallControl>
      {sheetOpener && <DeviceSheet session={session} opener={sheetOpener} onClose={() => setSheetOpener(null)} />}
    </footer>
  )
}

interface CallControlProps extends ComponentProps<'button'> {
  /** Accessible name, and the tooltip unless another is given. */
  label: string
  /**
   * Left out for buttons that don't toggle: undefined omits `aria-pressed`, whereas false would
   * announce a toggle that is off.
   */
  pressed?: boolean
}

/**
 * The order of the attributes counts. The caller's props come after the default tooltip, so that
 * the recording button can replace it with a longer text, and `type` comes after them, so that it
 * stays "button". `className` is taken out and merged last instead of replacing the base classes.
 */
function CallControl({ label, pressed, className, ...button }: CallControlProps) {
  return (
    <button
      aria-label={label}
      aria-pressed={pressed}
      {...tooltip(label)}
      {...button}
      type="button"
      className={classes(
        'grid size-11 shrink-0 place-items-center rounded-full transition-colors disabled:opacity-40 *:[svg]:size-5',
        pressed ? 'bg-slate-200 text-slate-900' : 'bg-well text-ink enabled:hover:bg-line-strong',
        className,
      )}
    />
  )
}
