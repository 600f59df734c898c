import { clamp } from '~/foundation/geometry/clamp'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import { dismissToast, toast } from '~/foundation/toast/toast'

const storageKey = 'parlora:zoom-factor'
const smallest = 0.5
const largest = 3
const step = 0.1

function apply(factor: number): void {
  api.zoom.setFactor(factor)
  useAppStore.getState().setZoomFactor(factor)
}

/** Gives the page the size at which the user left it. */
export function restoreZoom(): void {
  const factor = Number.parseFloat(readLocal(storageKey) ?? '')
  if (!(factor >= smallest && factor <= largest)) return
  try {
    apply(factor)
  } catch {
    // The page stays at its usual size.
  }
}

export type ZoomChange = 'in' | 'out' | 'reset'

function nextZoom(factor: number, change: ZoomChange): number {
  if (change === 'reset') return 1
  const next = clamp(factor + (change === 'in' ? step : -step), smallest, largest)
  return Math.round(next * 100) / 100
}

/** For the settings, which show the factor themselves. */
export function chooseZoom(change: ZoomChange): void {
  try {
    const factor = nextZoom(useAppStore.getState().zoomFactor, change)
    apply(factor)
    writeLocal(storageKey, factor.toFixed(2))
  } catch {
    // The page stays as it is.
  }
}

let lastNotice = 0

export function changeZoom(change: ZoomChange): void {
  try {
    const current = api.zoom.getFactor()
    const factor = nextZoom(current, change)
    if (factor === current) return
    apply(factor)
    writeLocal(storageKey, factor.toFixed(2))
    dismissToast(lastNotice)
    lastNotice = toast(`${Math.round(factor * 100)}%`)
  } catch {
    // The page stays as it is.
  }
}
