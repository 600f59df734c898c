import { type ReactNode, useEffect, useId, useState } from 'react'
import { type Point, windowSize } from '~/foundation/geometry/measure'
import { isOnControl, usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { useIsNarrow } from '~/foundation/window/viewport'
import { classes } from '../classes'
import { BottomSheet } from '../dialogs/BottomSheet'
import { Layer } from '../layers/Layer'
import { isClickBeside } from '../layers/typed-text'
import { tooltip } from '../popups/tooltip-layer'
import { PanelTitleBar } from './PanelTitleBar'
import { clampPanel, firstPanelPosition, panelMargin } from './panel-position'

interface FloatingPanelProps {
  title: ReactNode
  icon?: ReactNode
  onClose(): void
  width?: number
  /** Where it opens; centred without it. */
  initial?: Point
  /** Escape closes it from anywhere. Otherwise only as the sheet that it is on the narrow layout. */
  closeOnEsc?: boolean
  /** Any press in the panel, which also brings it in front of other panels. */
  onFocus?(): void
  className?: string
  /** Replaces the scrolling, padded body. */
  bodyClassName?: string
  children: ReactNode
}

const scrollingBody = 'min-h-0 flex-1 overflow-y-auto p-4'

/** A window in the window: it can be moved by its header, and the page behind stays usable. */
export function FloatingPanel(props: FloatingPanelProps) {
  const narrow = useIsNarrow()
  return (
    <Layer kind={narrow ? 'modal' : 'window'} focus={narrow ? 'box' : 'stay'} onClose={props.onClose} closeOnEsc={props.closeOnEsc}>
      {narrow ? <NarrowPanel {...props} /> : <WidePanel {...props} />}
    </Layer>
  )
}

function NarrowPanel({ title, icon, onClose, className, bodyClassName = scrollingBody, children }: FloatingPanelProps) {
  const titleId = useId()
  return (
    <BottomSheet onDismiss={(tap) => isClickBeside(tap) && onClose()} role="dialog" aria-labelledby={titleId} className={className}>
      <PanelTitleBar titleId={titleId} icon={icon} title={title} onClose={onClose} />
      <div className={bodyClassName}>{children}</div>
    </BottomSheet>
  )
}

function WidePanel({
  title,
  icon,
  onClose,
  width = 560,
  initial,

  onFocus,
  className,
  bodyClassName = scrollingBody,
  children,
}: FloatingPanelProps) {
  const titleId = useId()
  const { position, drag } = useDragging(initial, width)
  const texts = useKitTexts()
  return (
    <div
      role="dialog"
      aria-labelledby={titleId}
      tabIndex={-1}
      onPointerDownCapture={onFocus}
      className={classes(
        'fixed flex animate-fade-in flex-col rounded-12 bg-sheet shadow-3 outline-none [-webkit-app-region:no-drag]',
        className,
      )}
      style={{
        left: position.x,
        top: position.y,
        width: `min(${width}px, max(280px, 100% - ${2 * panelMargin}px))`,
        maxHeight: `min(86%, 100% - ${position.y + panelMargin}px)`,
      }}
    >
      <PanelTitleBar
        {...drag}
        {...tooltip(texts.moveHint)}
        titleId={titleId}
        icon={icon}
        title={title}
        onClose={onClose}
        className="cursor-grab touch-none active:cursor-grabbing"
      />
      <div className={bodyClassName}>{children}</div>
    </div>
  )
}

/** The panel's place, and the handlers that let its header move it. */
function useDragging(initial: Point | undefined, width: number) {
  const [position, setPosition] = useState(() => firstPanelPosition(initial, width, windowSize()))

  useEffect(() => {
    const stayInside = () => setPosition((now) => clampPanel(now, width, windowSize()))
    window.addEventListener('resize', stayInside)
    return () => window.removeEventListener('resize', stayInside)
  }, [width])

  const drag = usePointerDrag((event) => {
    if (isOnControl(event)) return
    return { onMove: ({ x, y }) => setPosition(clampPanel({ x: position.x + x, y: position.y + y }, width, windowSize())) }
  })
  return { position, drag }
}
