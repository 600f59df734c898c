/*
 * Checks that `openAiWindow` rejects with its own message when `ai` is present but lacks
 * `openWindow`, before any call is made.
 */
import { expect, test } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { openAiWindow } from './open-assistant'

test('an older desktop application without the window is named as the reason', async () => {
  standInApi({ ai: {} })
  await expect(openAiWindow()).rejects.toThrow('AI 창 API를 사용할 수 없습니다.')
})
