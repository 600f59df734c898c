import { Check, Info, type LucideIcon, TriangleAlert } from 'lucide-react'
import type { ToastLevel } from './toast'

interface LevelStyle {
  Icon: LucideIcon
  strokeWidth?: number
  /** The icon's own colour. */
  ink: string
  /** Behind the icon where it stands in a badge. */
  tint: string
}

export const toastLevelStyles: Record<ToastLevel, LevelStyle> = {
  info: { Icon: Info, ink: 'text-indigo-600', tint: 'bg-indigo-50' },
  success: { Icon: Check, strokeWidth: 2.5, ink: 'text-emerald-600', tint: 'bg-emerald-50' },
  warn: { Icon: TriangleAlert, ink: 'text-amber-600', tint: 'bg-amber-50' },
  error: { Icon: TriangleAlert, ink: 'text-rose-600', tint: 'bg-rose-50' },
}
