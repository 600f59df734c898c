/*
 * Turns the loosely typed bodies of console requests into values that can be stored as signage
 * records. Playlist and schedule references, and the group of a display, are looked up in the maps
 * of the given Signage, and an unknown one ends in a refusal. Lesser fields are forgiven: a
 * missing or mistyped one falls back to a default or is left out. Nothing here changes the
 * Signage; the functions return plain objects and leave the storing to their callers.
 */
import {
  assignmentKinds,
  orientations,
  type SignageAssignment,
  type SignageScheduleRule,
  type StoredPlaylistItem,
  targetKinds,
  transitions,
} from '~/signage/digital-signage/records'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, oneOf, requiredText, textOf, textsOf, timeOf } from '../../../request-fields'
import { type Campaign, type Display, named, type Signage } from './records'

/**
 * Numbers sent as text are not converted: "12" gives undefined, as do NaN and Infinity, and each
 * caller picks its own fallback.
 */
const numberOf = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : undefined)
/**
 * Whole seconds and at least one, so that no item is shown for no time: 7.6 becomes 8, while 0.2,
 * -5 and a missing value become 1.
 */
const secondsOf = (value: unknown) => Math.max(1, Math.round(numberOf(value) ?? 1))
const listOf = (value: unknown) => (Array.isArray(value) ? value.map(fieldsOf) : [])

/** The id of a known record, or null for none. */
function referenceOf<Item>(items: Map<string, Item>, id: unknown, what: string): string | null {
  // A cleared choice may arrive as an empty string, which has to count as none before the lookup
  // refuses it.
  if (id === null || id === undefined || id === '') return null
  // Called only for its refusal. It looks up String(id), so the same text is returned as the
  // reference.
  named(items, id, what)
  return String(id)
}

const playlistIn = (signage: Signage, id: unknown) => referenceOf(signage.playlists, id, '플레이리스트를')

export function assignmentOf(signage: Signage, value: unknown): SignageAssignment {
  const fields = fieldsOf(value)
  // Only the id that belongs to the kind is read; a playlist_id sent along with kind 'schedule' is
  // dropped without a lookup.
  const kind = oneOf(assignmentKinds, fields.kind) ?? 'none'
  return {
    kind,
    playlist_id: kind === 'playlist' ? playlistIn(signage, fields.playlist_id) : null,
    schedule_id: kind === 'schedule' ? referenceOf(signage.schedules, fields.schedule_id, '스케줄을') : null,
  }
}

export const groupIn = (signage: Signage, id: unknown) => referenceOf(signage.groups, id, '그룹을')

export function versionOf({ releases }: Signage, version: unknown): string | null {
  // Null means no pinned version. Unlike in referenceOf, an empty string is not taken for none.
  if (version === null || version === undefined) return null
  const known = oneOf(releases, version)
  if (!known) throw new Refusal(400, `등록되지 않은 버전입니다: ${version}`)
  return known
}

/** The fields of a display that the request names. */
export function displayChanges(signage: Signage, body: Fields): Partial<Display> {
  const orientation = oneOf(orientations, body.orientation)
  const channel = oneOf(['stable', 'canary'], body.channel)
  // Spreading a false condition adds no key, so what the request leaves out is absent here and
  // keeps its old value when merged. Orientation and channel need a known value; the other keys
  // count as soon as they are present, so a null group_id takes the display out of its group.
  return {
    ...('name' in body && { name: textOf(body.name) ?? '' }),
    ...('location' in body && { location: textOf(body.location) ?? '' }),
    ...('region' in body && { region: textOf(body.region) ?? '' }),
    ...('tags' in body && { tags: textsOf(body.tags) }),
    ...(orientation && { orientation }),
    ...('group_id' in body && { group_id: groupIn(signage, body.group_id) }),
    ...('assignment' in body && { assignment: assignmentOf(signage, body.assignment) }),
    ...(channel && { channel }),
    ...('pinned_version' in body && { pinned_version: versionOf(signage, body.pinned_version) }),
  }
}

export function playlistItemsOf(signage: Signage, value: unknown): StoredPlaylistItem[] {
  return listOf(value).map((item) => {
    const asset_id = requiredText(item, 'asset_id')
    // One unknown asset refuses the whole list, so a playlist is never saved in part.
    named(signage.assets, asset_id, '콘텐츠를')
    return {
      asset_id,
      dwell_sec: secondsOf(item.dwell_sec),
      transition: oneOf(transitions, item.transition) ?? 'fade',
      enabled: item.enabled !== false,
    }
  })
}

/**
 * Two-digit hours make text order the same as clock order, on which the check below and activeRule
 * rely. 24:00 is allowed so that a rule can last through 23:59.
 */
const timeOfDay = /^([01]\d|2[0-3]):[0-5]\d$|^24:00$/

export function rulesOf(signage: Signage, value: unknown): SignageScheduleRule[] {
  return listOf(value).map((rule) => {
    const start = textOf(rule.start) ?? ''
    const end = textOf(rule.end) ?? ''
    if (!timeOfDay.test(start) || !timeOfDay.test(end)) throw new Refusal(400, '시간 형식이 올바르지 않습니다.')
    // A span across midnight, such as 22:00 to 02:00, is refused here and takes two rules.
    if (end < start) throw new Refusal(400, '종료 시간이 시작 시간보다 빠릅니다.')
    // An empty list of days does not mean no day: activeRule reads it as Monday to Friday.
    return {
      id: requiredText(rule, 'id'),
      label: textOf(rule.label) ?? '',
      days: Array.isArray(rule.days) ? rule.days.filter((day) => Number.isInteger(day) && day >= 0 && day <= 6) : [],
      start,
      end,
      playlist_id: playlistIn(signage, rule.playlist_id) ?? '',
      priority: numberOf(rule.priority) ?? 0,
    }
  })
}

export const defaultPlaylistOf = playlistIn

/**
 * Null leaves that side of a campaign open. Other times become UTC text of one format, whatever
 * offset they came with.
 */
const momentOf = (value: unknown) => {
  const time = timeOf(value)
  return time === undefined ? null : new Date(time).toISOString()
}

export function campaignOf(signage: Signage, body: Fields): Omit<Campaign, '_id'> {
  const target = fieldsOf(body.target)
  const start_at = momentOf(body.start_at)
  const end_at = momentOf(body.end_at)
  // Both are toISOString texts, so comparing them as strings compares the moments.
  if (start_at && end_at && end_at < start_at) throw new Refusal(400, '종료가 시작보다 빠릅니다.')
  const playlist_id = playlistIn(signage, body.playlist_id)
  // An unknown id has already been refused with 404; this catches a campaign that names no
  // playlist.
  if (!playlist_id) throw new Refusal(400, '플레이리스트가 필요합니다.')
  return {
    name: requiredText(body, 'name', '이름이 필요합니다.'),
    playlist_id,
    target: {
      kind: oneOf(targetKinds, target.kind) ?? 'all',
      tags: textsOf(target.tags),
      group_ids: textsOf(target.group_ids),
      display_ids: textsOf(target.display_ids),
    },
    start_at,
    end_at,
    priority: numberOf(body.priority) ?? 100,
    enabled: body.enabled !== false,
  }
}

export function newAssetOf(body: Fields) {
  const type = oneOf(['image', 'video'], body.type)
  if (!type) throw new Refusal(400, '이미지나 동영상만 등록할 수 있습니다.')
  return {
    title: requiredText(body, 'title', '제목이 필요합니다.'),
    type,
    url: requiredText(body, 'url', '파일 주소가 필요합니다.'),
    mime: textOf(body.mime) ?? '',
    size: numberOf(body.size) ?? 0,
    width: numberOf(body.width) ?? null,
    height: numberOf(body.height) ?? null,
    duration_sec: numberOf(body.duration_sec) ?? null,
    default_dwell_sec: secondsOf(body.default_dwell_sec),
  }
}

/**
 * A blank title is left out, so the old one stays; the trimming only decides this and does not
 * alter what is stored.
 */
export const assetChanges = (body: Fields) => ({
  ...(textOf(body.title)?.trim() && { title: textOf(body.title) }),
  ...('default_dwell_sec' in body && { default_dwell_sec: secondsOf(body.default_dwell_sec) }),
  ...('tags' in body && { tags: textsOf(body.tags) }),
})
