import type { AiContext } from '~/platform/bridge/events'
import type { Desktop } from '../../process/desktop'

/** What the user looks at, as the window that they used last has told. All windows share it. */
export function members({ windows }: Pick<Desktop, 'windows'>) {
  let current: AiContext = null
  return {
    context: {
      get: () => current,
      set(context: AiContext): void {
        current = context
        windows.tell('ai.onContextChanged', context)
      },
    },
  }
}
