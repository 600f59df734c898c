import type { ProjectRecord, ProjectStats } from '~/platform/bridge/tool-records/projects'
import { projectNamesMatch } from '../shared/dashboard/names-match'

export type Bucket = ProjectStats['byProgress'][number]

export const isInProgressStatus = (status: string) => status.includes('진행')
const isCompletedStatus = (status: string) => /완료|발행/.test(status)
export const isProvisionalStatus = (status: string) => status.includes('가수주')

export function sumOfBuckets(buckets: readonly Bucket[], field: 'count' | 'amount', counts: (status: string) => boolean): number {
  return buckets.reduce((sum, bucket) => sum + (counts(bucket.value) ? bucket[field] : 0), 0)
}

/** A status may say both, so the parts can add up to more than the total. */
export function progressMixOf({ byProgress, total }: Pick<ProjectStats, 'byProgress' | 'total'>) {
  const inProgress = sumOfBuckets(byProgress, 'count', isInProgressStatus)
  const completed = sumOfBuckets(byProgress, 'count', isCompletedStatus)
  return { inProgress, completed, other: Math.max(0, total - inProgress - completed) }
}

/** A server that keeps no personal sets answers with everybody's projects, which leaves only the name to go by. */
export function ownProjects(fetched: readonly ProjectRecord[], displayName: string): readonly ProjectRecord[] {
  if (fetched.some(({ is_mine }) => is_mine !== undefined)) return fetched
  return fetched.filter(({ pm, manager }) => projectNamesMatch(pm, displayName) || projectNamesMatch(manager, displayName))
}
