import { changedFields } from '~/foundation/edits/changed-fields'
import { assignmentOf } from '../../pieces/AssignmentFields'
import type { DisplayPatch, SignageDisplay } from '../../records'

function settingsOf({ name, location, region, assignment, ...display }: SignageDisplay): DisplayPatch {
  const { tags, orientation, group_id, channel, pinned_version } = display
  const texts = { name: name.trim(), location: location.trim(), region: region.trim() }
  return { ...texts, tags, orientation, group_id, assignment: assignmentOf(assignment), channel, pinned_version }
}

/**
 * Only what was changed since the dialog opened. A colleague may have changed the rest meanwhile, and a screen goes by its
 * own orientation until somebody turns it here.
 */
export const patchOfDisplay = (opened: SignageDisplay, edited: SignageDisplay): DisplayPatch =>
  changedFields(settingsOf(opened), settingsOf(edited))
