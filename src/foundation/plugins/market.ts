/*
 * Builds the market's rows by merging the published list with the installed one, and narrows them
 * by search and filter. Published entries win where an id is in both lists.
 */
import type { InstalledPlugin, MarketplaceEntry } from '~/platform/bridge/namespaces/plugins'
import { listInstalledPlugins } from './external'

export interface MarketRow extends MarketplaceEntry {
  /** False for an installed plugin that is no longer published. */
  inRegistry: boolean
}

export type MarketFilter = 'all' | 'installed'

/** What is published, followed by what is installed though nobody publishes it any more. */
export async function loadMarketRows(): Promise<MarketRow[]> {
  // If either call rejects, the whole load fails; a missing call merely counts as an empty list.
  const [published, installed] = await Promise.all([listPublishedPlugins(), listInstalledPlugins()])
  const publishedIds = new Set(published.map((entry) => entry.plugin_id))
  return [
    ...published.map((entry) => ({ ...entry, inRegistry: true })),
    ...installed.filter((plugin) => !publishedIds.has(plugin.id)).map(withdrawnRow),
  ]
}

/** A host may lack the call. */
async function listPublishedPlugins(): Promise<MarketplaceEntry[]> {
  return (await api.plugins?.listMarketplace?.()) ?? []
}

/**
 * The installed version also stands in as the latest, so the row never offers an update.
 */
function withdrawnRow({ id, version, manifest }: InstalledPlugin): MarketRow {
  return {
    plugin_id: id,
    display_name: manifest.name || id,
    description: manifest.description ?? '',
    owner_kind: '',
    category: manifest.category ?? '',
    latest_version: version,
    status: 'installed',
    installed: true,
    installed_version: version,
    inRegistry: false,
  }
}

export function filterMarketRows(rows: MarketRow[], search: string, filter: MarketFilter): MarketRow[] {
  // A blank search is contained in every text, which leaves the choice to `filter` alone.
  const wanted = search.trim().toLowerCase()
  return rows.filter(
    (row) =>
      (filter === 'all' || row.installed) &&
      [row.display_name, row.plugin_id, row.description].some((text) => text?.toLowerCase().includes(wanted)),
  )
}
