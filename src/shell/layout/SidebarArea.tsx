/*
 * Holds the sidebar at the left edge and, in the web build, a handle that folds it away. The
 * folded state lives in React state and is mirrored to local storage as '1' or '0', so a reload
 * starts as the user left it.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { useCenteredHandleOffset } from '~/foundation/kit/panels/centered-handle'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { isWebBuild } from '~/platform/bridge/host'
import { sidebarAreaId } from './shortcuts'

const storageKey = 'parlora:sidebar-collapsed'

/** The left edge of the wide layout. In a browser the sidebar folds away; the desktop host's window always shows it. */
export function SidebarArea({ children }: { children: ReactNode }) {
  // Outside the web build a stored '1' is ignored, since no handle would be there to unfold the
  // sidebar.
  const [isCollapsed, setIsCollapsed] = useState(() => isWebBuild && readLocal(storageKey) === '1')
  const toggle = () => {
    setIsCollapsed(!isCollapsed)
    // isCollapsed is still the value from before the click: unfolding sees true and stores '0'.
    writeLocal(storageKey, isCollapsed ? '0' : '1')
  }
  // Folding unmounts the children, so the search field leaves the document and the search shortcut
  // finds nothing to focus.
  return (
    <div id={sidebarAreaId} className="group relative flex shrink-0">
      {!isCollapsed && children}
      {isWebBuild && <CollapseHandle isCollapsed={isCollapsed} onToggle={toggle} />}
    </div>
  )
}

function CollapseHandle({ isCollapsed, onToggle }: { isCollapsed: boolean; onToggle(): void }) {
  const [handle, offset] = useCenteredHandleOffset<HTMLButtonElement>()
  const label = isCollapsed ? '메뉴 펼치기' : '메뉴 접기'
  const Chevron = isCollapsed ? ChevronRight : ChevronLeft
  // Beside an open sidebar the handle shows on hover, on keyboard focus or with a coarse pointer;
  // once folded it stays visible, as the only way back here.
  return (
    <button
      ref={handle}
      type="button"
      aria-label={label}
      aria-expanded={!isCollapsed}
      {...tooltip(label)}
      onClick={onToggle}
      style={{ top: offset ?? '50%' }}
      className={classes(
        'absolute left-full z-10 grid h-11 w-4 -translate-y-1/2 place-items-center rounded-r-8 bg-sheet text-muted shadow-2',
        'transition-opacity hover:text-accent-ink focus-visible:opacity-100',
        !isCollapsed && 'opacity-0 group-hover:opacity-100 any-pointer-coarse:opacity-100',
      )}
    >
      <Chevron size={14} strokeWidth={2} />
    </button>
  )
}
