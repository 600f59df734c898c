/*
 * Holds the requests that the chart makes to the server, one function for each. Where the answer
 * matters, a reader from the records turns it into typed data; the other requests pass none. Ids
 * are put into paths with `routePath`. Channels have a client of their own, because their route
 * lies outside that of the chart.
 */
import { statusAndReason } from '~/foundation/server/refusal-text'
import { createRouteClient } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { fieldOf, listOf, recordOf, textOf } from '~/platform/bridge/json-fields'
import {
  type GanttAnnotation,
  type GanttFilter,
  type GanttLink,
  type GanttNode,
  type PortalDraft,
  readCoordinationResult,
  readGanttAnnotation,
  readGanttTimeline,
  readImpactFinding,
  readPortalSyncResult,
  readPortalTestResult,
  readReportPortal,
} from './records'

const ganttApiBase = '/api/v1/gantt'
/**
 * The paths below are relative to this base.
 */
const ganttRequest = createRouteClient(ganttApiBase, statusAndReason)

/**
 * The signal lets a caller abandon a load whose answer it no longer needs.
 */
export const fetchGanttTimeline = (filter: GanttFilter = {}, signal?: AbortSignal) =>
  ganttRequest.get('/timeline', { query: { ...filter }, signal, read: readGanttTimeline })

/**
 * Takes the same filter as the timeline, so the findings can be asked for the items that are on
 * screen.
 */
export const fetchGanttAnalysis = (filter: GanttFilter = {}) =>
  ganttRequest.get('/analysis', { query: { ...filter }, read: fieldOf('findings', listOf(readImpactFinding)) })

/** May take a minute. With `persist` the server also keeps the report as a record. */
export const coordinateGantt = (filter: GanttFilter, persist = false) =>
  ganttRequest.post('/coordinate', { body: { filter, persist }, read: readCoordinationResult })

/**
 * Both keys are required, though each may be null for "no date". A patch with only one of the
 * dates therefore does not compile, which is why `saveSchedule` first fetches the date that was
 * not changed.
 */
type Dates = Pick<GanttNode, 'start' | 'end'>

/**
 * The flag is sent twice, as it is and as the type: `milestone: true` gives type 'milestone',
 * false gives 'task'.
 */
export const createGanttNode = (item: Dates & Pick<GanttNode, 'title' | 'milestone'>) =>
  ganttRequest.post('/nodes', { body: { ...item, type: item.milestone ? 'milestone' : 'task' } })

/**
 * Expects the node's `refId`, not its `id`. Progress may be left out, the dates may not.
 */
export const updateGanttNode = (refId: string, patch: Dates & { progress?: number }) =>
  ganttRequest.patch(routePath`/nodes/${refId}`, { body: patch })

export const deleteGanttNode = (refId: string) => ganttRequest.delete(routePath`/nodes/${refId}`)

/**
 * The ends are node ids, as in the links that the timeline returns.
 */
export const createGanttLink = (link: Omit<GanttLink, '_id'>) => ganttRequest.post('/links', { body: link })

export const deleteGanttLink = (id: string) => ganttRequest.delete(routePath`/links/${id}`)

export const fetchGanttAnnotations = (target_id?: string) =>
  ganttRequest.get('/annotations', { query: { target_id }, read: fieldOf('annotations', listOf(readGanttAnnotation)) })

/**
 * The type of `record` has no `target_kind`, so the spread is not expected to replace 'node'.
 */
export const createGanttAnnotation = (record: Pick<GanttAnnotation, 'target_id' | 'kind' | 'body'>) =>
  ganttRequest.post('/annotations', { body: { target_kind: 'node', ...record } })

export const listReportPortals = () => ganttRequest.get('/portals', { read: fieldOf('portals', listOf(readReportPortal)) })

export const createReportPortal = (portal: PortalDraft & { name: string; color: string }) => ganttRequest.post('/portals', { body: portal })

export const updateReportPortal = (id: string, patch: { enabled: boolean }) =>
  ganttRequest.patch(routePath`/portals/${id}`, { body: patch })

export const deleteReportPortal = (id: string) => ganttRequest.delete(routePath`/portals/${id}`)

/**
 * Tries a portal that has not been created yet, so the address and any token travel in the body.
 * The function below names an existing portal by its id and sends neither.
 */
export const testReportPortalDraft = (draft: PortalDraft) => ganttRequest.post('/portals/test', { body: draft, read: readPortalTestResult })

export const testReportPortal = (id: string) => ganttRequest.post(routePath`/portals/${id}/test`, { read: readPortalTestResult })

/**
 * The reader keeps the outer `result`, so callers find the counts and the error one level down.
 */
export const syncReportPortal = (id: string, force = false) =>
  ganttRequest.post(routePath`/portals/${id}/sync`, { body: { force }, read: readPortalSyncResult })

const channelRequest = createRouteClient('/api/v1/channels', statusAndReason)

/** Where a report can be sent. */
export async function listChannelsForPortal(): Promise<{ slug: string; name: string }[]> {
  // The slug has no default, since it is what a message is sent to. An empty name is replaced by
  // it: slug 'dev' without a name is listed as 'dev'.
  const channels = await channelRequest.get('', { read: fieldOf('channels', listOf(recordOf({ slug: textOf, name: '' }))) })
  return channels.map(({ slug, name }) => ({ slug, name: name || slug }))
}
