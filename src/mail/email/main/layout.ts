/*
 * Turns the measured view width into a layout and into pane widths that fit, and keeps the user's
 * widths and the folded sidebar in local storage. The functions above the hooks hold no state.
 */
import { useEffect, useState } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { isPhoneShell } from '~/platform/bridge/host'

/** "wide" has the reader beside the list, "middle" folders and list, "narrow" one pane at a time. */
export type MailLayout = 'wide' | 'middle' | 'narrow'

const mailWideMinWidth = 1080
const mailNarrowMaxWidth = 640
/**
 * Taken off by both clamps, however many splitters are on show.
 */
const splittersWidth = 16

export const mailListWidthKey = 'parlora.mail.listWidth'
export const mailSidebarWidthKey = 'parlora.mail.sidebarWidth'
const mailFolderCollapsedKey = 'parlora.mail.folderCollapsed'
export const defaultListWidth = 360
export const defaultSidebarWidth = 240

/** `viewWidth` is null until the view is measured. */
export function mailLayoutOf(viewWidth: number | null, onPhone = isPhoneShell): MailLayout {
  if (viewWidth === null) return 'middle'
  // Width is asked before the phone, so a phone of 1080 px is wide and one of 1079 narrow.
  if (viewWidth >= mailWideMinWidth) return 'wide'
  return onPhone || viewWidth < mailNarrowMaxWidth ? 'narrow' : 'middle'
}

/**
 * An unmeasured view sets no upper limit. In a tiny view that limit is negative, and `clamp` must
 * then let the lower bound of 0 win.
 */
export function clampMailListWidth(wanted: number, viewWidth: number | null, sidebarWidth = defaultSidebarWidth): number {
  return Math.round(clamp(wanted, 0, (viewWidth ?? Number.POSITIVE_INFINITY) - sidebarWidth - splittersWidth))
}

export const clampMailSidebarWidth = (wanted: number, viewWidth: number | null) => clampMailListWidth(wanted, viewWidth, 0)

export function readStoredWidth(key: string, fallback: number): number {
  // A missing entry has to become NaN: `Number(null)` is 0, which would pass as a stored width.
  const width = Number(readLocal(key) ?? Number.NaN)
  return Number.isFinite(width) && width >= 0 ? Math.round(width) : fallback
}

export function useStoredWidth(key: string, fallback: number) {
  const [width, setWidth] = useState(() => readStoredWidth(key, fallback))
  // Also runs after mounting, so a fallback is stored at once.
  useEffect(() => void writeLocal(key, String(width)), [key, width])
  return [width, setWidth] as const
}

export function useFoldersCollapsed() {
  const [isCollapsed, setIsCollapsed] = useState(() => readLocal(mailFolderCollapsedKey) === '1')
  function toggle() {
    writeLocal(mailFolderCollapsedKey, isCollapsed ? '0' : '1')
    setIsCollapsed(!isCollapsed)
  }
  return [isCollapsed, toggle] as const
}
