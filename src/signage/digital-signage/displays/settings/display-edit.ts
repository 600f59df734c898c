import { changedFields } from '~/foundation/edits/changed-fields'
import { mergeFields } from '~/foundation/edits/merge'
import { assignmentOf } from '../../pieces/AssignmentFields'
import type { DisplayPatch, SignageDisplay } from '../../records'

function settingsOf({ name, location, region, assignment, ...display }: SignageDisplay): DisplayPatch {
  const { tags, orientation, group_id, channel, pinned_version } = display
  const texts = { name: name.trim(), location: location.trim(), region: region.trim() }
  return { ...texts, tags, orientation, group_id, assignment: assignmentOf(assignment), channel, pinned_version }
}

/**
 * Only what was changed since the dialog opened, and differs from the display as it is now. A colleague may have changed the
 * rest meanwhile, and a screen goes by its own orientation until somebody turns it here.
 */
export function patchOfDisplay(opened: SignageDisplay, edited: SignageDisplay, newest: SignageDisplay): DisplayPatch {
  const now = settingsOf(newest)
  return changedFields(now, mergeFields(settingsOf(opened), settingsOf(edited), now))
}
