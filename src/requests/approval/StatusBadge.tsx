import { Tag } from '~/foundation/kit/marks/Tag'
import { entryOf } from '~/foundation/store/entry-of'
import { approvalStatusLabels, approvalStatusTones } from './labels'

/** Of one width, so that the titles of a list stand in line. A status we don't know is grey and has no word. */
export function StatusBadge({ status }: { status: string }) {
  return (
    <Tag colors={entryOf(approvalStatusTones, status)} className="h-4.5 w-14 justify-center">
      {entryOf(approvalStatusLabels, status)}
    </Tag>
  )
}
