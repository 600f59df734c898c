/*
 * Builds submitted reports and a plugin context for tests. The context starts from a real one,
 * with storage, notices, publishing and log replaced. Device storage answers with bare values,
 * while the synced and shared stores wrap theirs in entries. Each call makes new maps, so contexts
 * share no stored data.
 */
import { vi } from 'vitest'
import type { PluginContext } from '~/foundation/plugins/context'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import type { SharedEntryChange } from '~/platform/bridge/events'
import { manifest } from '../index'
import { newWeeklyReport, type WeeklyReport } from '../model/report'
import { perSection, type SectionKey } from '../model/sections'

/** A report whose items are given by their texts, which are their ids too. */
export function sampleReport(tag: string, period: string, team?: string, texts: Partial<Record<SectionKey, string[]>> = {}): WeeklyReport {
  // A section without texts gets an empty list; a text repeated within a section gives items with
  // equal ids.
  const sections = perSection((key) => (texts[key] ?? []).map((text) => ({ id: text, text, source: 'manual' as const })))
  return { ...newWeeklyReport(period, tag, `${tag} 님`), team, sections, status: 'submitted' }
}

function serverStore(values: Map<string, unknown>) {
  // The version stays `v1` however often a key is written.
  const entry = (key: string) => ({ key, value: values.get(key), updated_at: 'v1', created_by: '', last_updated_by: '', subscribers: [] })
  return {
    get: vi.fn(async (key: string) => (values.has(key) ? entry(key) : null)),
    set: vi.fn(async (key: string, value: unknown, _version?: string) => {
      // The write comes first because `entry` reads the map. `_version` is ignored, so a stale one
      // causes no conflict.
      values.set(key, value)
      return entry(key)
    }),
    delete: async (key: string) => values.delete(key),
    list: vi.fn(async () => [...values.keys()].map(entry)),
  }
}

/** The plugin's context over stores in memory, each of whose calls a test can spoil. */
export function sampleContext() {
  const device = new Map<string, unknown>()
  const synced = new Map<string, unknown>()
  const organisation = new Map<string, unknown>()
  const listeners = new Set<(change: SharedEntryChange) => void>()
  const kv = {
    get: vi.fn(async (key: string) => device.get(key) ?? null),
    set: vi.fn(async (key: string, value: unknown) => void device.set(key, value)),
    delete: async (key: string) => void device.delete(key),
    // With prefix `a:`, keys `a:1` and `b:1` yield just `a:1`; the empty default matches every
    // key.
    list: async (prefix = '') => [...device].filter(([key]) => key.startsWith(prefix)).map(([key, value]) => ({ key, value })),
  }
  const sync = serverStore(synced)
  const shared = serverStore(organisation)
  const onChange = (listener: (change: SharedEntryChange) => void) => {
    // Writing to the shared store does not call these; a test calls them itself through the
    // returned set.
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }
  const real = createPluginContext({ ...manifest, platforms: ['web'], requiresDesktopHost: false })
  const ctx = {
    ...real,
    storage: { ...real.storage, kv, sync, shared: { ...shared, history: async () => [], onChange } },
    notify: vi.fn(),
    publish: vi.fn(async () => {}),
    log: { info: vi.fn(), warn: vi.fn(), error: vi.fn() },
  } satisfies PluginContext
  // Through the maps a test can seed or inspect data without adding to the mocks' recorded calls.
  return { ctx, kv, sync, shared, device, synced, organisation, listeners }
}
