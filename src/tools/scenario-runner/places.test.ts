import { beforeEach, expect, test, vi } from 'vitest'
import { keepInWindow, loadScenarioOverlayPos, scenarioOverlayPosKey } from './control-bar/position'
import { findScenario, groupScenarioPacks } from './scenarios/registry'
import { bubblePlace } from './spotlight/bubble-place'

const screen = { width: 1000, height: 700 }
beforeEach(() => {
  vi.stubGlobal('window', { innerWidth: screen.width, innerHeight: screen.height })
  vi.stubGlobal('document', { documentElement: {} })
})

test.each([
  ['{"x":40,"y":50}', { x: 40, y: 50 }],
  ['{"x":"40"}', { x: 240, y: 10 }],
  ['nonsense', { x: 240, y: 10 }],
])('the bar stored at %s stands at %j', (stored, place) => {
  localStorage.setItem(scenarioOverlayPosKey, stored)
  expect(loadScenarioOverlayPos()).toEqual(place)
})

test('the bar is pulled back into a smaller window', () => {
  expect(keepInWindow({ x: 900, y: -20 }, { width: 520, height: 40 }, screen)).toEqual({ x: 476, y: 4 })
  expect(keepInWindow({ x: 900, y: 900 }, { width: 520, height: 40 }, { width: 400, height: 30 })).toEqual({ x: 4, y: 4 })
})

test('a bubble stands below its element, or above it near the end of the window', () => {
  expect(bubblePlace({ left: 900, top: 100, height: 30 }, screen)).toEqual({ left: 620, top: 144 })
  expect(bubblePlace({ left: 20, top: 600, height: 30 }, screen)).toEqual({ left: 20, top: 506 })
})

test('a scenario is found only in its own pack', () => {
  expect([...groupScenarioPacks().keys()]).toEqual(['둘러보기', '연동', '개발'])
  expect(findScenario('ssh-terminal', 'ssh-record-audit')?.scenario.steps).toHaveLength(8)
  expect(findScenario('onboarding', 'ssh-record-audit')).toBeNull()
})
