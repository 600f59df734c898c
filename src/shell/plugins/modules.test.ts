import { expect, test } from 'vitest'
import type { PluginPlatform } from '~/foundation/plugins/labels'
import { isPluginAvailableOn } from '~/foundation/plugins/platforms'
import { findPlugin, pluginRegistry, registerPlugins } from '~/foundation/plugins/registry'
import { pluginModules } from './modules'
import { platformNoticeTexts } from './PluginPlatformNotice'

registerPlugins(pluginModules)

test('every plugin is found under the name of its folder', () => {
  expect(pluginRegistry.map(({ id }) => `./${id}/index`)).toEqual(Object.keys(pluginModules))
})

const everywhere =
  'approval cctv-analysis contacts email gantt-chart image-to-pdf minigame org-admin receipt-manager report-portal-integration report-viewer tasks weekly-report'

test.each<[PluginPlatform, string]>([
  ['mobile', everywhere],
  ['web', `${everywhere} digital-signage employee-performance leave-management`],
])('on "%s" run %s', (platform, ids) => {
  const offered = pluginRegistry.filter((plugin) => isPluginAvailableOn(plugin, platform)).map(({ id }) => id)
  expect(offered.sort()).toEqual(ids.split(' ').sort())
})

test.each<[string, PluginPlatform, string, string]>([
  ['ssh-terminal', 'mobile', 'SSH 터미널 — 데스크톱 앱 전용', '모바일 앱에서 제공할 수 없는 기기 기능이 필요해'],
  ['leave-management', 'mobile', '연차·휴가 — 데스크톱 앱·웹 전용', '모바일 앱에 최적화되어 있지 않아'],
  ['bookmark', 'web', '북마크 — 데스크톱 앱 전용', '웹에 최적화되어 있지 않아'],
])('where %s cannot run (%s), it says where it can', (id, platform, title, reason) => {
  const plugin = findPlugin(id)
  if (!plugin) throw new Error(id)
  const texts = platformNoticeTexts(plugin, platform)
  expect(texts.title).toBe(title)
  expect(texts.description).toContain(reason)
})
