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

/** Looks once in every period whether a whole one has passed without activity. */
export function watchIdle(onIdle: () => void, periodMs = autoLockMinutes() * minuteMs): IdleWatch {
  let lastActivity = Date.now()
  const bump = () => {
    lastActivity = Date.now()
  }
  const listening = new AbortController()
  for (const event of ['mousemove', 'keydown'])
    window.addEventListener(event, bump, { capture: true, passive: true, signal: listening.signal })

  const look = () => {
    if (Date.now() - lastActivity >= periodMs) onIdle()
    else timer = setTimeout(look, periodMs)
  }
  let timer = setTimeout(look, periodMs)
  return {
    bump,
    stop() {
      clearTimeout(timer)
      listening.abort()
    },
  }
}
