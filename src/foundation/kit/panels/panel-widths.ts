import { clamp } from '~/foundation/geometry/clamp'
import { createLocalSetting } from '../../storage/local-setting'

export const sidebarWidthDefault = 252
export const sidebarWidthMin = 200
export const sidebarWidthMax = 480

/** The thread panel and the docked direct conversation share one width. */
export const threadWidthDefault = 420
export const threadWidthMin = 300
export const threadWidthMax = 720

export const statusComposerWidthDefault = 720
export const statusComposerWidthMin = 420
export const statusComposerWidthMax = 1100

/** A panel's width in pixels as the user last left it, the same in every window of the browser profile. */
function storedWidth(key: string, standard: number, min: number, max: number) {
  const { useValue, store } = createLocalSetting(key, 'parlora:panel-sizes-changed', (stored) => {
    const width = Number.parseInt(stored ?? '', 10)
    return Number.isNaN(width) ? standard : clamp(width, min, max)
  })
  return { useWidth: useValue, setWidth: (width: number) => store(String(clamp(Math.round(width), min, max))) }
}

export const { useWidth: useSidebarWidth, setWidth: setSidebarWidth } = storedWidth(
  'parlora:sidebar-width',
  sidebarWidthDefault,
  sidebarWidthMin,
  sidebarWidthMax,
)

export const { useWidth: useThreadWidth, setWidth: setThreadWidth } = storedWidth(
  'parlora:thread-width',
  threadWidthDefault,
  threadWidthMin,
  threadWidthMax,
)

export const { useWidth: useStatusComposerWidth, setWidth: setStatusComposerWidth } = storedWidth(
  'parlora:status-composer-width',
  statusComposerWidthDefault,
  statusComposerWidthMin,
  statusComposerWidthMax,
)
