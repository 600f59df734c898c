/*
 * Checks the table of plugin modules as a whole: the order and names of its entries, the platforms
 * on which each plugin runs, and the words shown where one cannot run. The modules are registered
 * once while the file loads, so the tests share one filled registry and the last table can look
 * plugins up by id.
 */
import { expect, test } from 'vitest'
import type { PluginManifest } from '~/foundation/plugins/manifest'
import { isPluginAvailableOn } from '~/foundation/plugins/platforms'
import { findPlugin, pluginRegistry, registerPlugins } from '~/foundation/plugins/registry'
import type { PluginPlatform } from '~/foundation/plugins/requirement-labels'
import { pluginModules } from './modules'
import { platformNoticeTexts } from './PluginPlatformNotice'

registerPlugins(pluginModules)

test('every plugin is found under the name of its folder', () => {
  // Arrays are compared with their order, so the registry has to keep that of the table, and a
  // plugin with the id "vision" must stand under "./vision/index".
  expect(pluginRegistry.map(({ id }) => `./${id}/index`)).toEqual(Object.keys(pluginModules))
})

/** Those whose manifest leaves it to the tables. */
const tools = Object.values<{ manifest: PluginManifest }>(pluginModules).flatMap(({ manifest }) => (manifest.platforms ? [] : manifest))

/**
 * Exactly one blank between two ids, since the text is split at each blank.
 */
const desktopOnly =
  'android-mirror bookmark business-card color-picker file-vault ip-scanner mdns-browser niimbot-printer password-manager rtsp-player scenario-runner screen-capture screen-share scratchpad shared-inventory ssh-terminal vision voice-call'

test.each<[PluginPlatform, string]>([
  ['web', desktopOnly],
  ['mobile', `${desktopOnly} digital-signage employee-performance`],
])('on "%s" all run but %s', (platform, ids) => {
  const missing = tools.filter((tool) => !isPluginAvailableOn(tool, platform)).map(({ id }) => id)
  // Both sides are sorted, so only membership counts: a plugin that becomes unavailable on a
  // platform must join its list here.
  expect(missing.sort()).toEqual(ids.split(' ').sort())
})

test.each<[string, PluginPlatform, string, string]>([
  ['ssh-terminal', 'mobile', 'SSH 터미널 — 데스크톱 앱 전용', '모바일 앱에서 제공할 수 없는 기기 기능이 필요해'],
  ['leave-management', 'mobile', '연차·휴가 — 데스크톱 앱·웹 전용', '모바일 앱에 최적화되어 있지 않아'],
  ['bookmark', 'web', '북마크 — 데스크톱 앱 전용', '웹에 최적화되어 있지 않아'],
])('where %s cannot run (%s), it says where it can', (id, platform, title, reason) => {
  const plugin = findPlugin(id)
  // Narrows the type for the calls below and names the id when the lookup finds nothing.
  if (!plugin) throw new Error(id)
  const texts = platformNoticeTexts(plugin, platform)
  expect(texts.title).toBe(title)
  expect(texts.description).toContain(reason)
})
