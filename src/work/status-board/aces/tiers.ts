/*
 * Holds the look of each ace tier and the rules that turn a win count into a tier and a slot into
 * a word.
 */
import type { AceTier } from '~/platform/bridge/tool-records/status-board'

interface TierStyle {
  label: string
  /** How many sparkles an award carries. */
  level: number
  /** With its glow. */
  frame: string
  /**
   * Complete class names, as Tailwind finds classes by scanning the source text; names joined from
   * parts would get no styles.
   */
  chip: string
  text: string
  /**
   * Fills the progress bar of an achievement.
   */
  bar: string
}

export const aceTierStyles: Record<AceTier, TierStyle> = {
  bronze: {
    label: '브론즈',
    level: 1,
    frame: 'border-amber-200',
    chip: 'border-amber-200 bg-amber-50 text-amber-800',
    text: 'text-amber-700',
    bar: 'bg-amber-600',
  },
  silver: {
    label: '실버',
    level: 2,
    frame: 'border-line-strong',
    chip: 'border-slate-200 bg-slate-100 text-slate-700',
    text: 'text-slate-600',
    bar: 'bg-slate-400',
  },
  gold: {
    label: '골드',
    level: 3,
    frame: 'border-yellow-300 bg-linear-to-br from-amber-50 to-yellow-50 ring-2 ring-yellow-100',
    chip: 'border-yellow-300 bg-yellow-100 text-yellow-800',
    text: 'text-yellow-700',
    bar: 'bg-yellow-400',
  },
  legendary: {
    label: '전설',
    level: 3,
    frame:
      'border-fuchsia-300 bg-linear-to-br from-fuchsia-50 via-purple-50 to-indigo-50 shadow-[0_2px_10px_-4px_var(--color-fuchsia-400)]',
    chip: 'border-transparent bg-linear-to-r bg-origin-border from-fuchsia-700 to-indigo-600 text-white',
    text: 'text-fuchsia-700',
    bar: 'bg-linear-to-r from-fuchsia-500 to-indigo-500',
  },
}

/** The tier of somebody who was the ace this often, at least once. */
export function tierOfWins(wins: number): AceTier {
  // Tested from the top down, so the first match is the highest: 7 and more are legendary, 4 to 6
  // gold, 2 and 3 silver. Anything less is bronze, even 0, which callers must handle beforehand.
  if (wins >= 7) return 'legendary'
  if (wins >= 4) return 'gold'
  return wins >= 2 ? 'silver' : 'bronze'
}

/**
 * Every slot other than 'lunch' reads as the evening one.
 */
export const aceSlotWord = (slot: string): string => (slot === 'lunch' ? '점심' : '퇴근')
