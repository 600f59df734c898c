/*
 * Turns untyped answers about recommendations for a day off into typed records. One set of field
 * readers serves both the body an author writes and the full pick, so the two agree on the fields
 * they share. The list applies the full pick's reader to its items, and the types are derived from
 * the readers, so a changed field changes its type too.
 */
import { booleanOf, idOf, listOf, numberOf, oneOf, optional, orElse, type Read, recordOf, textOf, textOrNull } from '../json-fields'

export const restPickCategories = ['food', 'place'] as const

const written = {
  category: oneOf(restPickCategories),
  title: textOf,
  area: '',
  description: '',
  link: textOrNull,
  image_url: textOrNull,
  image_thumb_url: textOrNull,
  image_blur: textOrNull,
  tags: listOf(textOf),
}

/** What its author writes of a pick. */
export const readRestPickBody = recordOf(written)

/** A colleague's recommendation for a day off. */
export const readRestPick = recordOf({
  ...written,
  pick_id: idOf,
  like_count: 0,
  my_like: false,
  author_name: '',
  created_at: '',
  can_edit: false,
})

/**
 * Without an array, `areas` is undefined and not an empty list, so a caller can tell areas that
 * were not sent from areas that are none.
 */
export const readRestPickList = recordOf({
  items: listOf(readRestPick),
  has_more: false,
  next_cursor: orElse(idOf, null),
  counts: optional(recordOf({ total: 0, food: 0, place: 0 })),
  areas: optional((areas) => (Array.isArray(areas) ? listOf(recordOf({ name: textOf, count: 0 }))(areas) : undefined)),
})

export const readRestPickLike = recordOf({ liked: booleanOf, like_count: numberOf })

export type RestPick = Read<typeof readRestPick>
export type RestPickBody = Read<typeof readRestPickBody>
export type RestPickCategory = RestPick['category']
export type RestPickList = Read<typeof readRestPickList>
export type RestPickLike = Read<typeof readRestPickLike>
