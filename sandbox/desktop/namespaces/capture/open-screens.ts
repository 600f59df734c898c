import type { Unsubscribe } from '~/platform/bridge/events'
import { inProcess, listen } from '../../page/process'
import { type DrawnScreen, drawnScreens } from '../../screens/drawn-screens'

const androidMirror = 'android-mirror'
const { service } = inProcess<{ service(plugin: string, method: string): Promise<DrawnScreen[]> }>('plugin')

/** All screens and windows that can be captured now; mirrored Android devices have windows of their own. */
export const openScreens = async () => [...drawnScreens, ...(await service(androidMirror, 'windows'))]

export async function findScreen(id: unknown): Promise<DrawnScreen | undefined> {
  return (await openScreens()).find((screen) => screen.id === id)
}

/** Tells what the source looks like whenever that changes. */
export const followScreen =
  ({ id }: DrawnScreen) =>
  (show: (screen: DrawnScreen) => void): Unsubscribe =>
    listen(`plugin:${androidMirror}:window-changed`, (changed: DrawnScreen) => {
      if (changed.id === id) show(changed)
    })
