/*
 * A drawer at the right edge from which a shared Android device is operated. An effect keeps one
 * `AndroidControl` for the session and hands it `setState`, so every change it publishes renders
 * the panel again. The buttons change no state themselves: they call the control and wait for what
 * it publishes.
 */
import { Hand, Smartphone } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { AndroidControl, androidSessionStatusText, initialAndroidControl, isControlPossible } from './android-control'
import { androidKeys } from './android-keys'

interface AndroidControlPanelProps {
  /**
   * Another id closes the running control and opens a new one.
   */
  remoteSessionId: string
  /** Until the session names its device itself. */
  deviceLabel?: string
}

/** Operates the shared device. Only its tab shows until the pointer or the focus is there. */
export function AndroidControlPanel({ remoteSessionId, deviceLabel }: AndroidControlPanelProps) {
  const [state, setState] = useState(initialAndroidControl)
  // Null until the effect has run, hence the optional calls in the buttons.
  const [control, setControl] = useState<AndroidControl | null>(null)
  useEffect(() => {
    // The constructor publishes a busy state before it returns, so what a former session showed is
    // replaced at once.
    const opened = new AndroidControl(remoteSessionId, setState)
    setControl(opened)
    // Ends the subscription and the heartbeat. Without it an unmounted panel would go on holding
    // the device.
    return () => opened.close()
  }, [remoteSessionId])

  const { session, hasControl, isBusy, error } = state
  // Decides who may ask for control; the keys and giving back depend on `hasControl` instead.
  // Taking by force stays possible while control is held, and the keys stay enabled while another
  // request is busy.
  const isPossible = isControlPossible(state)
  // An error turns the status line red only when nothing is busy, in step with the text, which
  // also puts busy before the error.
  const tone = isPossible ? 'text-emerald-500' : 'text-muted'
  return (
    <aside className="absolute top-1/2 right-0 flex translate-x-56 -translate-y-1/2 items-center transition-transform duration-move ease-move focus-within:translate-x-0 hover:translate-x-0">
      <button
        type="button"
        aria-label="Android 제어 패널"
        className="flex flex-col items-center gap-1.5 rounded-l-8 bg-sheet/90 px-1.5 py-3 font-medium text-caption"
      >
        <Smartphone size={16} className={tone} />
        <span aria-hidden="true" className="[writing-mode:vertical-rl]">
          제어
        </span>
      </button>
      <div className="flex w-56 flex-col gap-3 rounded-l-8 bg-sheet/95 p-3">
        <div>
          <h2 className="truncate font-semibold text-ink">{session?.device_label || deviceLabel || 'Android 공동 테스트'}</h2>
          <p role="status" className={classes('flex items-center gap-1.5 text-small', error && !isBusy ? 'text-rose-500' : tone)}>
            {isBusy && <Spinner size={12} />}
            {androidSessionStatusText(state)}
          </p>
        </div>
        <div className="grid grid-cols-3 gap-1.5">
          <AndroidPanelButton
            icon={<Hand size={14} />}
            disabled={!isPossible || hasControl || isBusy}
            onClick={() => void control?.take(false)}
          >
            제어권
          </AndroidPanelButton>
          <AndroidPanelButton disabled={!isPossible || isBusy} onClick={() => void control?.take(true)}>
            가져오기
          </AndroidPanelButton>
          <AndroidPanelButton disabled={!hasControl || isBusy} onClick={() => void control?.giveBack()}>
            반납
          </AndroidPanelButton>
        </div>
        <div className="grid grid-cols-2 gap-1.5">
          {androidKeys.map(({ key, label, icon }) => (
            <AndroidPanelButton key={key} icon={icon} disabled={!hasControl} onClick={() => void control?.press(key)}>
              {label}
            </AndroidPanelButton>
          ))}
        </div>
      </div>
    </aside>
  )
}

interface AndroidPanelButtonProps {
  icon?: ReactNode
  disabled: boolean
  onClick(): void
  children: string
}

/**
 * `disabled`, `onClick` and the label in `children` pass through to `Button` in the rest.
 */
function AndroidPanelButton({ icon, ...button }: AndroidPanelButtonProps) {
  return <Button size="small" icon={icon} {...button} className="px-1" />
}
