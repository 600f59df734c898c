/*
 * Serves the signage console's API, from assets and playlists to displays, rollout and reports.
 * Each route is a small function run through `answer`, which turns guests away, fetches the
 * signage state and passes on the id, the body, the query and one reading of the clock. `./fields`
 * reads what the client sends, and `./counts` works out the answers about displays and plays.
 * Routes change the records in that state directly, so an input should be read completely before a
 * record is touched.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { SignageSchedule } from '~/signage/digital-signage/records'
import { refuseGuests } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, limitOf, requiredText, textOf, textsOf } from '../../../request-fields'
import { displayAnswer, displayList, healthOf, playReport, rolloutOf } from './counts'
import * as read from './fields'
import { signageOf } from './home'
import { type Asset, named, type Playlist, type Signage, unassigned } from './records'
import { activeRule, statusOf } from './resolve'

type Answer = (signage: Signage, given: { id: string; body: Fields; query: Fields; now: number }) => unknown

const base = '/api/v1/signage'

/**
 * A map keeps the order of insertion, so the reverse is newest first, and a changed record keeps
 * its place. The spread makes a new array, so reversing leaves the map alone.
 */
const newestFirst = <Item>(items: Map<string, Item>) => [...items.values()].reverse()
/**
 * The `archived` flag stays on the server; clients simply stop seeing such assets.
 */
const assetAnswer = ({ archived: _, ...asset }: Asset) => asset

function playlistAnswer({ assets }: Signage, playlist: Playlist) {
  const items = playlist.items.map((item) => {
    const asset = assets.get(item.asset_id)
    // An item whose asset is archived or gone stays in the list without its `asset`, and the
    // counts still include it.
    return { ...item, asset: asset && !asset.archived ? assetAnswer(asset) : undefined }
  })
  return { ...playlist, ...playlistCounts(playlist), default_transition: 'fade', items }
}

const playlistCounts = ({ items }: Playlist) => ({ item_count: items.length, enabled_count: items.filter(({ enabled }) => enabled).length })

/**
 * A group holds no list of members; membership lives in each display's `group_id`, so the count is
 * taken anew for every answer.
 */
const groupAnswer = ({ groups, displays }: Signage, id: string) => ({
  ...named(groups, id, '그룹을'),
  display_count: [...displays.values()].filter(({ group_id }) => group_id === id).length,
})

const nameOf = (body: Fields) => requiredText(body, 'name', '이름이 필요합니다.')

/** Takes the record out, and fails when it has gone already. */
function remove<Item>(items: Map<string, Item>, id: string, what: string) {
  named(items, id, what)
  items.delete(id)
  return { ok: true }
}

/** The console, which is open to every employee. */
export function consoleRoutes({ app, world, asker }: Context): void {
  const answer = (work: Answer) => async (request: FastifyRequest) => {
    // Comes before the state is fetched or any work is done, so no route needs a check of its own.
    refuseGuests(asker(request))
    // On a path without an id this is just the text "undefined", so only routes with `:id` may use
    // it.
    const id = String(fieldsOf(request.params).id)
    return work(await signageOf(world), { id, body: fieldsOf(request.body), query: fieldsOf(request.query), now: world.now() })
  }
  const get = (path: string, work: Answer) => app.get(base + path, answer(work))
  const post = (path: string, work: Answer) => app.post(base + path, answer(work))
  const patch = (path: string, work: Answer) => app.patch(base + path, answer(work))
  const drop = (path: string, work: Answer) => app.delete(base + path, answer(work))

  // Archived assets are dropped before the cut, so they do not use up the limit.
  get('/assets', ({ assets }, { query }) => ({
    items: newestFirst(assets)
      .filter(({ archived }) => !archived)
      .slice(0, limitOf(query.limit, 100, 300))
      .map(assetAnswer),
  }))
  post('/assets', ({ assets }, { body }) => {
    // `tags` and `archived` follow the spread, so a new asset starts untagged and visible whatever
    // was read from the body.
    const asset: Asset = { _id: randomUUID(), ...read.newAssetOf(body), tags: [], archived: false }
    assets.set(asset._id, asset)
    return assetAnswer(asset)
  })
  patch('/assets/:id', ({ assets }, { id, body }) => assetAnswer(Object.assign(named(assets, id, '콘텐츠를'), read.assetChanges(body))))
  // The asset is only marked, not removed, because playlist items refer to it by id and the play
  // report still looks up its title. The answer tells how many playlists contain it.
  drop('/assets/:id', ({ assets, playlists }, { id }) => {
    named(assets, id, '콘텐츠를').archived = true
    return { in_use_playlists: [...playlists.values()].filter(({ items }) => items.some(({ asset_id }) => asset_id === id)).length }
  })

  get('/playlists', ({ playlists }) => ({
    items: newestFirst(playlists).map((playlist) => ({ _id: playlist._id, name: playlist.name, ...playlistCounts(playlist) })),
  }))
  get('/playlists/:id', (signage, { id }) => playlistAnswer(signage, named(signage.playlists, id, '플레이리스트를')))
  post('/playlists', (signage, { body }) => {
    const playlist = { _id: randomUUID(), name: nameOf(body), items: read.playlistItemsOf(signage, body.items) }
    signage.playlists.set(playlist._id, playlist)
    return playlistAnswer(signage, playlist)
  })
  patch('/playlists/:id', (signage, { id, body }) => {
    const playlist = named(signage.playlists, id, '플레이리스트를')
    // The list is replaced as a whole, so the client has to send every item it wants to keep, in
    // order.
    playlist.items = read.playlistItemsOf(signage, body.items)
    return playlistAnswer(signage, playlist)
  })
  drop('/playlists/:id', ({ playlists }, { id }) => remove(playlists, id, '플레이리스트를'))

  get('/schedules', ({ schedules }) => ({ items: newestFirst(schedules) }))
  post('/schedules', (signage, { body }) => {
    const default_playlist_id = read.defaultPlaylistOf(signage, body.default_playlist_id)
    // A schedule starts without rules; they come with a later patch.
    const schedule: SignageSchedule = { _id: randomUUID(), name: nameOf(body), timezone: 'Asia/Seoul', default_playlist_id, rules: [] }
    signage.schedules.set(schedule._id, schedule)
    return schedule
  })
  patch('/schedules/:id', (signage, { id, body }) => {
    const schedule = named(signage.schedules, id, '스케줄을')
    const default_playlist_id = read.defaultPlaylistOf(signage, body.default_playlist_id)
    // Every field is read before anything is assigned, so a refused one leaves the schedule as it
    // was.
    return Object.assign(schedule, { name: nameOf(body), default_playlist_id, rules: read.rulesOf(signage, body.rules) })
  })
  drop('/schedules/:id', ({ schedules }, { id }) => remove(schedules, id, '스케줄을'))
  get('/schedules/:id/preview', ({ schedules, playlists }, { id, now }) => {
    // If no playlist is found, for instance because the rule's playlist has been removed, both
    // fields are null.
    const playlist = playlists.get(activeRule(named(schedules, id, '스케줄을'), now)?.playlist_id ?? '')
    return { active_playlist_id: playlist?._id ?? null, active_playlist_name: playlist?.name ?? null }
  })

  get('/campaigns', ({ campaigns }, { now }) => ({
    items: newestFirst(campaigns).map((campaign) => ({ ...campaign, status: statusOf(campaign, now) })),
  }))
  post('/campaigns', (signage, { body }) => {
    const campaign = { _id: randomUUID(), ...read.campaignOf(signage, body) }
    signage.campaigns.set(campaign._id, campaign)
    return campaign
  })
  patch('/campaigns/:id', (signage, { id, body }) =>
    Object.assign(named(signage.campaigns, id, '캠페인을'), read.campaignOf(signage, body)),
  )
  drop('/campaigns/:id', ({ campaigns }, { id }) => remove(campaigns, id, '캠페인을'))

  get('/groups', (signage) => ({ items: [...signage.groups.keys()].map((id) => groupAnswer(signage, id)) }))
  post('/groups', (signage, { body }) => {
    // `unassigned` is one object shared by many records. That works because the routes here
    // replace an assignment and do not change its inside.
    const group = { _id: randomUUID(), name: nameOf(body), assignment: unassigned }
    signage.groups.set(group._id, group)
    return groupAnswer(signage, group._id)
  })
  patch('/groups/:id', (signage, { id, body }) => {
    named(signage.groups, id, '그룹을').assignment = read.assignmentOf(signage, body.assignment)
    return groupAnswer(signage, id)
  })
  drop('/groups/:id', ({ groups, displays }, { id }) => {
    const answered = remove(groups, id, '그룹을')
    // Without this, displays would keep pointing to a group that is gone. An unknown id has been
    // refused above, before any display is touched.
    for (const display of displays.values()) if (display.group_id === id) display.group_id = null
    return answered
  })

  get('/displays', (signage, { now }) => displayList(signage, now))
  patch('/displays/:id', (signage, { id, body, now }) => {
    const display = named(signage.displays, id, '디스플레이를')
    return displayAnswer(signage, Object.assign(display, read.displayChanges(signage, body)), now)
  })
  drop('/displays/:id', ({ displays }, { id }) => remove(displays, id, '디스플레이를'))
  post('/displays/bulk', (signage, { body }) => {
    // `in` tells a field that was left out from one sent as null: the first leaves the displays'
    // value alone, the second is passed on to be read.
    const assignment = 'assignment' in body ? read.assignmentOf(signage, body.assignment) : undefined
    const group_id = 'set_group_id' in body ? read.groupIn(signage, body.set_group_id) : undefined
    // Unknown ids drop out silently: of two ids with one unknown, one display is changed and
    // `modified` is 1.
    const chosen = textsOf(body.display_ids).flatMap((id) => signage.displays.get(id) ?? [])
    for (const display of chosen) {
      if (assignment) display.assignment = assignment
      // Compared with undefined and not tested for truth, so that a null group is written too.
      if (group_id !== undefined) display.group_id = group_id
      // Tags are only added here, and the set keeps each of them once.
      display.tags = [...new Set([...display.tags, ...textsOf(body.add_tags)])]
    }
    return { modified: chosen.length }
  })
  post('/pair/claim', (signage, { body, now }) => {
    const code = textOf(body.code) ?? ''
    const device = signage.waiting.get(code)
    if (!device) throw new Refusal(404, '등록 코드가 올바르지 않거나 이미 사용되었습니다.')
    // A code works once; a second claim with it gets the 404 above.
    signage.waiting.delete(code)
    // Later spreads win: first what the waiting device brought, then the defaults, then what the
    // console entered. With `reportsByItself`, `./counts` derives the heartbeats from the clock,
    // so the display shows as online from now on.
    const display = {
      ...{ _id: randomUUID(), ...device, name: '', location: '', region: '', tags: [], orientation: null, group_id: null },
      ...{ assignment: unassigned, channel: 'stable' as const, pinned_version: null, reportsByItself: true },
      ...read.displayChanges(signage, { name: body.name, region: body.region, location: body.location, orientation: body.orientation }),
    }
    signage.displays.set(display._id, display)
    return displayAnswer(signage, display, now)
  })

  get('/releases', ({ releases }) => ({ items: releases.map((version) => ({ version })) }))
  get('/rollout', (signage) => {
    // One version is enough for a rollout; only when both are missing is there none.
    if (!signage.rollout.stable_version && !signage.rollout.canary_version) throw new Refusal(404, '롤아웃이 없습니다.')
    return rolloutOf(signage)
  })
  post('/rollout', (signage, { body }) => {
    // Both versions are read before the old rollout is replaced, so a refusal keeps it whole.
    signage.rollout = {
      stable_version: read.versionOf(signage, body.stable_version),
      canary_version: read.versionOf(signage, body.canary_version),
    }
    return rolloutOf(signage)
  })
  get('/health', (signage, { now }) => healthOf(signage, now))
  get('/reports/proof-of-play', (signage, { query }) => playReport(signage, query))
}
