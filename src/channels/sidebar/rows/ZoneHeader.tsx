import type { ComponentProps, ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { CountPills } from './CountPills'
import { InlineRename } from './InlineRename'

interface ZoneHeaderProps {
  label: string
  open: boolean
  onToggle(): void
  /** What the folded zone holds. */
  news?: ComponentProps<typeof CountPills>
  startElement?: ReactNode
  /** After the label. */
  endElement?: ReactNode
  /** Class of the label's colour, when its icon gives one. */
  labelColor?: string
  /** Pale, for a zone that holds nothing. */
  muted?: boolean
  /** The zone's menu or button at the right end. */
  actions?: ReactNode
  /** While the zone is being renamed. */
  rename?: Omit<ComponentProps<typeof InlineRename>, 'name'>
  /** Attributes by which the zone is dragged by its name. */
  dragHandle?: object
  scenarioTarget?: string
}

/** The head of a zone, which stays in sight while the zone's channels scroll below it. */
export function ZoneHeader(header: ZoneHeaderProps) {
  const { label, open, news, labelColor, muted, rename, dragHandle } = header
  return (
    <div
      data-scenario-target={header.scenarioTarget}
      // What scrolls to it also shows its first channels.
      className="has-row-controls sticky top-0 z-10 flex h-7 scroll-mb-32 items-center gap-1 rounded-6 bg-frame pr-1 narrow:h-8"
    >
      {rename ? (
        <InlineRename key={label} name={label} {...rename} />
      ) : (
        <>
          <h2 className="min-w-0 flex-1">
            <button
              type="button"
              aria-expanded={open}
              {...dragHandle}
              onClick={header.onToggle}
              className={classes(
                'flex h-7 w-full items-center gap-1.5 rounded-6 px-2 text-left font-semibold text-small narrow:h-8 narrow:text-base',
                labelColor ?? (muted ? 'text-muted' : 'text-soft'),
                dragHandle && 'select-none [-webkit-touch-callout:none]',
              )}
            >
              {header.startElement}
              <span className="truncate" title={label}>
                {label}
              </span>
              {header.endElement}
              {news && (
                <span className="ml-auto flex gap-1">
                  <CountPills {...news} />
                </span>
              )}
            </button>
          </h2>
          {header.actions}
        </>
      )}
    </div>
  )
}
