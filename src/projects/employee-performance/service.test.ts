/*
 * Checks that fetching one review gives the same record whether the server sends it bare or
 * wrapped in a `review` field, with settings and `fetch` replaced for the run.
 */
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { performanceApi } from './service'

const review = { id: 'r1', manager_review: '인사팀의 평가' }

test.each([
  ['as it is', review],
  ['in an envelope', { review }],
])('a review that comes %s is read', async (_, answer) => {
  standInApi({ getSettings: async () => ({ server_url: 'https://talk.example', client_token: 'T' }) })
  vi.stubGlobal('fetch', async () => Response.json(answer))
  expect(await performanceApi.review('r1')).toMatchObject(review)
})
