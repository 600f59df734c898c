import type { SignageDisplay } from '../records'

/** Each is empty while it holds nothing back. */
export interface DisplayFilter {
  search: string
  region: string
  tag: string
  group: string
  state: '' | 'online' | 'offline'
}

export const noFilter: DisplayFilter = { search: '', region: '', tag: '', group: '', state: '' }

export const isFiltering = (filter: DisplayFilter): boolean => Object.values(filter).some(Boolean)

export function filterDisplays(displays: readonly SignageDisplay[], filter: DisplayFilter): SignageDisplay[] {
  const search = filter.search.trim().toLowerCase()
  return displays.filter(
    ({ name, location, region, tags, group_id, online }) =>
      `${name} ${location}`.toLowerCase().includes(search) &&
      (!filter.region || region === filter.region) &&
      (!filter.tag || tags.includes(filter.tag)) &&
      (!filter.group || group_id === filter.group) &&
      (!filter.state || online === (filter.state === 'online')),
  )
}

/** All shown ones are added; when they are all selected already, they are taken out. What the filter hides stays as it is. */
export function toggleShown(selected: readonly string[], shown: readonly SignageDisplay[]): string[] {
  const ids = shown.map(({ _id }) => _id)
  if (isAllSelected(selected, shown)) return selected.filter((id) => !ids.includes(id))
  return [...new Set([...selected, ...ids])]
}

export function isAllSelected(selected: readonly string[], shown: readonly SignageDisplay[]): boolean {
  const chosen = new Set(selected)
  return shown.length > 0 && shown.every(({ _id }) => chosen.has(_id))
}
