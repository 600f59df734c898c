/*
 * Calls the minigame routes of the server for games, scores, leaderboards and matches. The
 * exported route calls go through one helper, which looks for a server address first and then
 * sends through a shared client. That client is given the function that words refusals, and each
 * call brings the reader that shapes its answer.
 */
import type { Refusal } from '~/foundation/server/refusal-text'
import { createRouteClient, type RouteOptions } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { fieldOf, fieldsOf, listOf, type Reader, textOf } from '~/platform/bridge/json-fields'
import type { GameResult } from './kit/game'
import { type Period, readEntry, readMatch, readMatches, readOutcome, readStanding, readStatistics } from './records'

const notReady = '미니게임 서버가 아직 준비되지 않았습니다.'
const notSignedIn = '로그인이 필요합니다.'

/**
 * The order matters: the three statuses are settled before the body is looked at, so a 404 with
 * its own reason still reads as a server that is not ready.
 */
export function minigameErrorMessage({ status, body }: Pick<Refusal, 'status' | 'body'>): string {
  if (status === 401) return notSignedIn
  if (status === 429) return '제출이 너무 잦습니다. 잠시 후 다시 시도하세요.'
  if (status === 404) return notReady
  const reason = textOf(fieldsOf(body).error)
  // Servers may tell this by reason under another status, such as 500 with 'not_found'; only the
  // spelling with a space is compared without regard to case.
  if (reason === 'not_found' || reason?.toLowerCase() === 'not found') return notReady
  if (reason === 'auth required') return notSignedIn
  return reason ?? `요청 실패 (${status})`
}

const client = createRouteClient('/api/v1/minigame', minigameErrorMessage)

async function minigameRequest<Answer>(
  method: 'get' | 'post',
  path: string,
  options: RouteOptions & { read: Reader<Answer> },
): Promise<Answer> {
  const { server_url } = await api.getSettings()
  // Settings are read anew for each request, so an address set later is picked up by the next
  // call. Without one, the promise rejects and nothing is sent.
  if (!server_url) throw new Error('서버 주소를 찾을 수 없습니다.')
  return client[method](path, options)
}

export const getMyUserTag = async (): Promise<string> => (await api.getSettings()).user_tag ?? ''

export const fetchGames = () => minigameRequest('get', '/games', { read: fieldOf('games', listOf(readStatistics)) })

export async function submitScore(game: string, { score, durationMs, meta }: GameResult) {
  const { platform, version } = await api.getSettings()
  // Hides the route client of the same name inside this function only; the helper below still
  // sends through that one.
  const client = { platform: platform ?? 'unknown', app_version: version ?? '' }
  return minigameRequest('post', '/scores', {
    body: { game_id: game, score, duration_ms: durationMs, meta, client },
    read: readOutcome,
  })
}

export const fetchLeaderboard = (game: string, period: Period = 'all', limit = 100) =>
  minigameRequest('get', routePath`/leaderboard/${game}`, { query: { period, limit }, read: fieldOf('entries', listOf(readEntry)) })

export const fetchMyStanding = (game: string) => minigameRequest('get', routePath`/me/${game}`, { read: readStanding })

export const listMatches = (game = 'gomoku') => minigameRequest('get', '/matches', { query: { game }, read: readMatches })

/**
 * Creating, reading, joining, moving and resigning all read a match from the answer, so callers
 * handle one shape.
 */
export const createMatch = (game = 'gomoku') => minigameRequest('post', '/matches', { body: { game }, read: readMatch })

export const getMatch = (id: string) => minigameRequest('get', routePath`/matches/${id}`, { read: readMatch })

export const joinMatch = (id: string) => minigameRequest('post', routePath`/matches/${id}/join`, { body: {}, read: readMatch })

/** Column and row count from 0. */
export const playMove = (id: string, x: number, y: number) =>
  minigameRequest('post', routePath`/matches/${id}/move`, { body: { x, y }, read: readMatch })

export const resignMatch = (id: string) => minigameRequest('post', routePath`/matches/${id}/resign`, { body: {}, read: readMatch })
