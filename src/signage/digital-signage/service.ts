/*
 * Sends the requests with which signage is managed and checks what comes back before anyone uses
 * it. `ask` takes a reader and the arguments of `signageRequest`, waits for the JSON and passes it
 * through `mustRead`, so callers get a typed record or a failure. Operations that call
 * `signageRequest` directly give their caller the JSON unchecked, as `unknown`. Ids enter a path
 * through `routePath` and queries through `queryText`. The module keeps no state between calls, so
 * operations do not depend on an earlier one having run here.
 */
import { statusAndReason } from '~/foundation/server/refusal-text'
import { createRouteClient, type Query, queryText } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { ApiError, isGone } from '~/platform/bridge/errors'
import {
  fieldOf,
  fieldsOf,
  idOf,
  jsonOf,
  mustRead,
  orElse,
  type Reader,
  recordOf,
  recordOrDefaults,
  textOf,
} from '~/platform/bridge/json-fields'
import {
  type AssetPatch,
  type BulkOperation,
  type CampaignBody,
  type DisplayPatch,
  type NewAsset,
  type RolloutTargets,
  readAsset,
  readCampaign,
  readDisplay,
  readDisplayGroup,
  readDisplayList,
  readHealth,
  readItems,
  readPlaylist,
  readPlaylistEntry,
  readPlayReport,
  readRollout,
  readSchedule,
  readSchedulePreview,
  type SignageAsset,
  type SignageAssignment,
  type SignageDisplay,
  type SignageDisplayGroup,
  type SignageOrientation,
  type SignageSchedule,
  type StoredPlaylistItem,
} from './records'

type Method = 'GET' | 'POST' | 'PATCH' | 'DELETE'

const service = createRouteClient('/api/v1/signage', statusAndReason)

/**
 * Lets every JSON value through as it is. JSON has no `undefined`, so that result can stand for
 * text that could not be parsed.
 */
const parse = jsonOf((value) => value)

/** The message of a request that failed: "403: 권한이 없습니다", never a proxy's error page. */
export const signageErrorText = (status: number, text = ''): string => statusAndReason({ status, text, body: parse(text) })

/** Asks the signage service. The path carries its query. What is no JSON, such as a proxy's page, counts as a failure whatever its status. */
export async function signageRequest(path: string, method: Method = 'GET', body?: unknown): Promise<unknown> {
  // The body can be read only once, and as text it serves both the parsing and the message of a
  // failure.
  const response = await service.send(method, path, { body })
  const text = await response.text()
  const answer = parse(text)
  // Compared with `undefined` and not tested for truth, because `null`, `0` and `false` are valid
  // JSON answers.
  if (answer === undefined) throw new ApiError(signageErrorText(response.status, text), response.status)
  return answer
}

/**
 * The reader comes first and the rest is the parameter list of `signageRequest`, so a call with
 * only a path is a GET.
 */
const ask = async <Answer>(read: Reader<Answer>, ...request: Parameters<typeof signageRequest>) =>
  mustRead(read, await signageRequest(...request))

/** Every server gives so many of the newest assets, and some give more. */
const usualAssets = 300
/**
 * Asked for only after exactly 300 have come back, since only then may the server have more to
 * give.
 */
const mostAssets = 500
const newestAssets = (limit: number) => ask(readItems(readAsset), `/assets${queryText({ limit })}`)

/** Whether there may be older ones than those that were answered. */
export const isFullAnswer = ({ length }: readonly SignageAsset[]) => length === usualAssets || length >= mostAssets

/**
 * Posted as it stands by `claimDisplay`, so these field names are also the names in the request.
 */
export interface NewDisplay {
  code: string
  name: string
  region: string
  location: string
  orientation: SignageOrientation
}

export const signageApi = {
  // Asks once or twice. 120 assets are returned at once; 300 lead to a second request for 500, and
  // if that brings 420, those are returned.
  async listAssets() {
    const usual = await newestAssets(usualAssets)
    // Fewer than 300 means there are no others, and more means the server already goes beyond the
    // usual number.
    if (usual.length !== usualAssets) return usual
    // A server may refuse the higher limit. The empty list then loses the comparison below, and
    // the first answer still counts.
    const more = await newestAssets(mostAssets).catch(() => [])
    return more.length > usual.length ? more : usual
  },
  createAsset: (asset: NewAsset) => ask(readAsset, '/assets', 'POST', asset),
  updateAsset: (id: string, patch: AssetPatch) => ask(readAsset, routePath`/assets/${id}`, 'PATCH', patch),
  // Zero is the default for the count of playlists that use the asset.
  archiveAsset: (id: string) => ask(recordOrDefaults({ in_use_playlists: 0 }), routePath`/assets/${id}`, 'DELETE'),

  listPlaylists: () => ask(readItems(readPlaylistEntry), '/playlists'),
  getPlaylist: (id: string) => ask(readPlaylist, routePath`/playlists/${id}`),
  createPlaylist: (name: string, items?: StoredPlaylistItem[]) => ask(readPlaylist, '/playlists', 'POST', { name, items }),
  // Sends the items alone; the name is no part of this change.
  updatePlaylist: (id: string, items: StoredPlaylistItem[]) => ask(readPlaylist, routePath`/playlists/${id}`, 'PATCH', { items }),
  archivePlaylist: (id: string) => signageRequest(routePath`/playlists/${id}`, 'DELETE'),

  listDisplays: () => ask(readDisplayList, '/displays'),
  updateDisplay: (id: string, patch: DisplayPatch): Promise<SignageDisplay> => ask(readDisplay, routePath`/displays/${id}`, 'PATCH', patch),
  unregisterDisplay: (id: string) => signageRequest(routePath`/displays/${id}`, 'DELETE'),
  // Of the answer only the name is read, with an empty text to fall back on.
  claimDisplay: (display: NewDisplay) => ask(fieldOf('name', orElse(textOf, '')), '/pair/claim', 'POST', display),
  // The fields of the operation lie beside `display_ids` in one flat body, not in an object of
  // their own.
  bulkUpdateDisplays: (display_ids: readonly string[], operation: BulkOperation) =>
    ask(recordOrDefaults({ modified: 0 }), '/displays/bulk', 'POST', { display_ids, ...operation }),

  listReleases: () => ask(readItems(fieldOf('version', textOf)), '/releases'),
  /** Null before the first one. */
  getRollout: () =>
    ask(readRollout, '/rollout').catch((failure) => {
      // Only this failure means that there is no rollout. Others are thrown again, so that an
      // outage is not taken for an empty state.
      if (isGone(failure)) return null
      throw failure
    }),
  setRollout: (targets: RolloutTargets) => signageRequest('/rollout', 'POST', targets),
  getDisplayHealth: () => ask(readHealth, '/health'),

  listCampaigns: () => ask(readItems(readCampaign), '/campaigns'),
  createCampaign: (campaign: CampaignBody) => signageRequest('/campaigns', 'POST', campaign),
  updateCampaign: (id: string, campaign: CampaignBody) => signageRequest(routePath`/campaigns/${id}`, 'PATCH', campaign),
  deleteCampaign: (id: string) => signageRequest(routePath`/campaigns/${id}`, 'DELETE'),

  listDisplayGroups: () => ask(readItems(readDisplayGroup), '/groups'),
  createDisplayGroup: (name: string) => ask(readDisplayGroup, '/groups', 'POST', { name }),
  /** The answer may name only some of the group's fields. */
  async updateDisplayGroup(group: SignageDisplayGroup, assignment: SignageAssignment): Promise<SignageDisplayGroup> {
    // Uses the unchecked request, because a partial answer need not satisfy the reader of a whole
    // group.
    const answer = await signageRequest(routePath`/groups/${group._id}`, 'PATCH', { assignment })
    // Answered fields replace those of the given group and the others stay: an answer with only
    // `assignment` keeps `_id`. If the merged record cannot be read, the caller gets back the
    // group it passed in.
    return readDisplayGroup({ ...group, ...fieldsOf(answer) }) ?? group
  },
  deleteDisplayGroup: (id: string) => signageRequest(routePath`/groups/${id}`, 'DELETE'),

  listSchedules: () => ask(readItems(readSchedule), '/schedules'),
  createSchedule: (name: string, default_playlist_id: string | null) =>
    ask(readSchedule, '/schedules', 'POST', { name, default_playlist_id }),
  // The id goes into the path and is taken out of the body, which holds all other fields of the
  // schedule and not only the changed ones.
  updateSchedule: ({ _id, ...schedule }: SignageSchedule) => ask(readSchedule, routePath`/schedules/${_id}`, 'PATCH', schedule),
  deleteSchedule: (id: string) => signageRequest(routePath`/schedules/${id}`, 'DELETE'),
  previewSchedule: (id: string) => ask(readSchedulePreview, routePath`/schedules/${id}/preview`),

  getProofOfPlay: (query: Query) => ask(readPlayReport, `/reports/proof-of-play${queryText(query)}`),
}

/** Makes the calling device a display, without a code. */
export const pairThisDevice = (name: string, orientation: SignageOrientation): Promise<{ _id: string }> =>
  ask(recordOf({ _id: idOf }), '/displays/pair', 'POST', { name, orientation })
