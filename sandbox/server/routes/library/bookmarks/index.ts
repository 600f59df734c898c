import type { Context } from '../../../context'
import { sharedSeedsOf } from '../../shell/shared-plugin-data'
import { seedBookmarks } from './seed'
import { setFts5, sqliteBuildOf } from './switches'

/** Bookmarks have no routes of their own: they live on the desktops and in the shared store. */
export function routes({ world, onSwitch }: Context): void {
  sharedSeedsOf(world).set('bookmark', () => seedBookmarks(world.now()))
  onSwitch(setFts5, (isPresent) => {
    sqliteBuildOf(world).hasFts5 = isPresent
  })
}
