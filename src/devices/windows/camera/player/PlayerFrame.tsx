/*
 * Lays out a player window: a title bar with name and status, the picture with an optional notice
 * over it, and a row of tools that ends in the fit button. The views pass in the picture, badges
 * and tools as nodes and keep all state themselves. The frame hands a click on the fit button back
 * to them as the next mode.
 */
import { Maximize, Maximize2, Scan } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTWith } from '~/foundation/i18n/provider'
import { classes } from '~/foundation/kit/classes'
import { type FitMode, type FitProps, nextFit } from './fit'
import { PlayerToolButton } from './PlayerToolButton'
import { playerTexts } from './texts'

/**
 * The level sets the colour and also the role: an error is an alert, which screen readers announce
 * at once, while a success is a status, which waits its turn.
 */
export interface PlayerNotice {
  level: 'error' | 'success'
  text: string
}

interface PlayerFrameProps extends FitProps {
  name: string
  /** `PlayerBadge`s and figures after the name. */
  status: ReactNode
  /**
   * Null shows nothing. The notice lies over the picture, so its coming and going does not shift
   * the layout.
   */
  notice: PlayerNotice | null
  /** `PlayerToolButton`s. */
  tools: ReactNode
  /** The picture. */
  children: ReactNode
}

/** What every player window has around its picture. */
export function PlayerFrame({ name, status, notice, tools, fit, onFitChange, children }: PlayerFrameProps) {
  // The header is a drag region, where the host window may take mouse presses for moving it.
  // Controls therefore belong in the footer.
  return (
    <main className="dark-window flex h-full flex-col">
      <header className="flex h-11 shrink-0 items-center gap-2 px-4 [-webkit-app-region:drag]">
        <h1 className="truncate font-semibold text-ink text-reading">{name}</h1>
        {status}
      </header>
      <div className="relative flex min-h-0 flex-1 items-center justify-center overflow-hidden bg-black">
        {children}
        {notice && (
          <p
            role={notice.level === 'error' ? 'alert' : 'status'}
            className={classes(
              'absolute inset-x-4 top-4 mx-auto w-fit max-w-full rounded-8 px-3 py-1.5 text-small text-white shadow-3',
              notice.level === 'error' ? 'bg-rose-600' : 'bg-emerald-700',
            )}
          >
            {notice.text}
          </p>
        )}
      </div>
      <footer className="flex h-12 shrink-0 items-center justify-center gap-1">
        {tools}
        <FitButton fit={fit} onFitChange={onFitChange} />
      </footer>
    </main>
  )
}

/**
 * The Record type demands an icon for each FitMode, so a new mode does not compile until it has
 * one here.
 */
const fitIcons: Record<FitMode, ReactNode> = { fit: <Scan size={14} />, fill: <Maximize size={14} />, '1:1': <Maximize2 size={14} /> }

/**
 * Icon and label show the current mode, not the one a click leads to. The label is the mode in
 * capitals: fit becomes FIT, and 1:1 stays as it is.
 */
function FitButton({ fit, onFitChange }: FitProps) {
  const t = useTWith(playerTexts)
  return (
    <PlayerToolButton title={t('player.fitTitle')} onClick={() => onFitChange(nextFit(fit))}>
      {fitIcons[fit]} {fit.toUpperCase()}
    </PlayerToolButton>
  )
}

/**
 * The keys are the tones that PlayerBadge accepts. Class names are written out whole because
 * Tailwind finds them by scanning the source text.
 */
const badgeLooks = {
  green: 'bg-emerald-500/20 text-emerald-200',
  amber: 'bg-amber-500/20 text-amber-200 motion-safe:animate-pulse',
  rose: 'bg-rose-500/25 text-rose-200',
  plain: 'bg-well text-soft',
}

export function PlayerBadge({ tone, children }: { tone: keyof typeof badgeLooks; children: ReactNode }) {
  return <span className={classes('shrink-0 rounded-4 px-1.5 font-semibold text-tag', badgeLooks[tone])}>{children}</span>
}
