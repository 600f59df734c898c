import { defineSwitch } from '../../../trouble/switch'
import { perWorld } from '../../../world/per-world'

/** The SQLite of every desktop. */
export const sqliteBuildOf = perWorld(() => ({ hasFts5: true }))

/** Without FTS5 no full-text table can be made; one that was made before goes on working. */
export const setFts5 = defineSwitch<boolean>('desktop/fts5')
