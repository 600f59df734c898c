/*
 * Shows the general placeholder for something not yet built; it takes no props.
 */
import { NotYetBuilt } from '~/foundation/not-yet-built'

export function PendingSignNoticesBanner() {
  return <NotYetBuilt />
}
