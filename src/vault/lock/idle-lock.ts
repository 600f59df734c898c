import { minuteMs } from '~/foundation/dates/durations'

/** How long a vault may stay open without mouse or keyboard. `PASSWORD_AUTOLOCK_MINUTES` sets another whole number at build time. */
export function autoLockMinutes(setting: string | undefined = import.meta.env.PASSWORD_AUTOLOCK_MINUTES): number {
  const minutes = setting?.trim() ? Math.floor(Number(setting)) : Number.NaN
  return Number.isFinite(minutes) ? Math.max(minutes, 1) : 15
}

export interface IdleWatch {
  /** Counts as activity. */
  bump(): void
  stop(): void
}

/** The clocks of timers may stand still while the machine sleeps; this often the time of day is asked instead. */
const lookMs = 5000

/** Asks once in every period whether a whole one has passed without activity. */
export function watchIdle(onIdle: () => void): IdleWatch {
  const periodMs = autoLockMinutes() * minuteMs
  let lastActivity = Date.now()
  let dueAt = Date.now() + periodMs
  const look = () => {
    if (Date.now() < dueAt) return
    if (Date.now() - lastActivity >= periodMs) onIdle()
    else dueAt = Date.now() + periodMs
  }
  const bump = () => {
    // The first movement after a sleep comes too late.
    look()
    lastActivity = Date.now()
  }
  const listening = new AbortController()
  for (const event of ['mousemove', 'keydown'])
    window.addEventListener(event, bump, { capture: true, passive: true, signal: listening.signal })

  const timer = setInterval(look, lookMs)
  return {
    bump,
    stop() {
      clearInterval(timer)
      listening.abort()
    },
  }
}
