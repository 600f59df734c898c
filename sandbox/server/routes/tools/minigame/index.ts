/*
 * Answers the arcade's requests: scores with their leaderboards, and gomoku matches. Both halves
 * work on one record per world, got from arcadeOf, and change its plays and matches in place, so
 * later requests see what earlier ones did. Ranks are not kept but worked out from the plays at
 * each request. The handlers check who asks and what was sent, then leave the rules of play to
 * gomoku and those of scoring to ranking.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { minuteMs } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { perWorld } from '../../../world/per-world'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { isPlayer, join, type Match, matchSeenBy, play, resign, stateOf } from './gomoku'
import { games, isGame, isPossible, type Play, rankingOf, startOf } from './ranking'

/** Nobody loses faster than this. */
const mostPerMinute = 30

/**
 * Seeded plays and matches name particular colleagues, so those whose people are not in this world
 * are dropped. An empty white seat passes, which keeps the waiting room.
 */
const arcadeOf = perWorld(async (world) => {
  const { seedMatches, seedPlays } = await import('./seed')
  const isHere = (tag: string | null) => tag === null || world.people.has(tag)
  return {
    plays: seedPlays(world.now()).filter(({ tag }) => isHere(tag)),
    matches: new Map(
      seedMatches()
        .filter(({ black, white }) => isHere(black) && isHere(white))
        .map((match) => [match.id, match]),
    ),
  }
})

/**
 * Narrows a raw request value to a known game, so that the callers can use the result as a key
 * without another check.
 */
function gameOf(id: unknown): string {
  if (typeof id !== 'string' || !isGame(id)) throw new Refusal(400, '알 수 없는 게임입니다.')
  return id
}

/** A whole number from 0 on. */
function countOf(value: unknown, name: string): number {
  // Refuses text, fractions, negative numbers and integers too large to be exact.
  if (!Number.isSafeInteger(value) || Number(value) < 0) throw new Refusal(400, `${name} 값이 올바르지 않습니다.`)
  return Number(value)
}

export function routes({ app, world, asker }: Context): void {
  serveScores(app, world, asker)
  serveMatches(app, world, asker)
}

function serveScores(app: Context['app'], world: World, asker: Context['asker']): void {
  app.get('/api/v1/minigame/games', async () => {
    const { plays } = await arcadeOf(world)
    return {
      games: games.map((game_id) => {
        // A ranking has one play per person, so its length is the number of players and its first
        // entry the top score.
        const ranking = rankingOf(plays, game_id)
        return { game_id, players: ranking.length, top_score: ranking[0]?.score ?? 0 }
      }),
    }
  })

  app.post('/api/v1/minigame/scores', async (request) => {
    const { tag } = asker(request)
    const body = fieldsOf(request.body)
    const game = gameOf(body.game_id)
    const score = countOf(body.score, 'score')
    // A dino score of 9000 in 60,000 ms is over 20 × 61 = 1220 and gets flagged. It is stored and
    // answered with ok, but ranks nowhere. All values are checked by this point, so a malformed
    // request stores nothing.
    const isFlagged = !isPossible(game, score, countOf(body.duration_ms, 'duration_ms'))

    const { plays } = await arcadeOf(world)
    const now = world.now()
    // Counts the asker's plays of the last minute over all games, flagged ones included. With 30
    // there the next is refused and not stored. Nothing is awaited from here to the push, so two
    // requests at once cannot both take the last place.
    if (plays.filter((play) => play.tag === tag && play.at > now - minuteMs).length >= mostPerMinute) {
      throw new Refusal(429, 'too many scores')
    }
    // Must be taken before the push: afterwards the new play could be the best itself, and would
    // have nothing lower to beat.
    const before = rankingOf(plays, game)
    const own: Play = { game, tag, score, at: now, isFlagged }
    plays.push(own)
    // Without an earlier best the mark is -1, so even a first score of 0 is a personal best. An
    // equal score beats nothing.
    const beats = (best: Play | undefined) => !isFlagged && score > (best?.score ?? -1)
    return {
      ok: true,
      flagged: isFlagged,
      personalBest: beats(before.find((play) => play.tag === tag)),
      isCompanyRecord: beats(before[0]),
      rank: rankOf(rankingOf(plays, game), tag),
      score,
    }
  })

  app.get('/api/v1/minigame/leaderboard/:game', async (request) => {
    const { period, limit } = fieldsOf(request.query)
    const { plays } = await arcadeOf(world)
    // A period other than today or week starts at 0 and so covers all plays.
    const ranking = rankingOf(plays, gameOf(fieldsOf(request.params).game), startOf(period, world.now()))
    return {
      entries: ranking.slice(0, limitOf(limit, 100)).map(({ tag, score, at }, place) => ({
        rank: place + 1,
        user_tag: tag,
        display_name: nameOf(world, tag),
        score,
        played_at: isoTime(at),
      })),
    }
  })

  app.get('/api/v1/minigame/me/:game', async (request) => {
    const { tag } = asker(request)
    const { plays } = await arcadeOf(world)
    const ranking = rankingOf(plays, gameOf(fieldsOf(request.params).game))
    // Without a ranked play the score and the rank are null, and best_at is left out altogether.
    const best = ranking.find((play) => play.tag === tag)
    return {
      best_score: best?.score ?? null,
      rank: rankOf(ranking, tag),
      total_players: ranking.length,
      ...(best && { best_at: isoTime(best.at) }),
    }
  })
}

function rankOf(ranking: Play[], tag: string): number | null {
  // An absent person gives -1 + 1 = 0, which becomes null; the first gives 1.
  return ranking.findIndex((play) => play.tag === tag) + 1 || null
}

function serveMatches(app: Context['app'], world: World, asker: Context['asker']): void {
  const seen = (match: Match, tag: string) => matchSeenBy(match, tag, (player) => nameOf(world, player))

  // Used for joining, where the asker is not a player yet; the other routes to a single match go
  // through ownMatch.
  async function namedMatch(request: FastifyRequest): Promise<Match> {
    const match = (await arcadeOf(world)).matches.get(String(fieldsOf(request.params).id))
    if (!match) throw new Refusal(404, '대국을 찾을 수 없습니다.')
    return match
  }
  // An unknown id is answered with 404 before the question of who plays arises; an outsider gets
  // 403.
  async function ownMatch(request: FastifyRequest): Promise<Match> {
    const match = await namedMatch(request)
    if (!isPlayer(match, asker(request).tag)) throw new Refusal(403, '이 대국의 참가자가 아닙니다.')
    return match
  }

  app.get('/api/v1/minigame/matches', async (request) => {
    const { tag } = asker(request)
    const matches = [...(await arcadeOf(world)).matches.values()]
    // Finished and abandoned matches are in neither list, but their players can still get them by
    // id. The open rooms include the asker's own.
    return {
      open: matches.filter((match) => stateOf(match) === 'open').map((match) => seen(match, tag)),
      mine: matches.filter((match) => stateOf(match) === 'active' && isPlayer(match, tag)).map((match) => seen(match, tag)),
    }
  })

  app.post('/api/v1/minigame/matches', async (request) => {
    const { tag } = asker(request)
    if (fieldsOf(request.body).game !== 'gomoku') throw new Refusal(400, '알 수 없는 게임입니다.')
    // Whoever opens the room plays black, and therefore moves first once somebody joins.
    const match: Match = { id: randomUUID(), black: tag, white: null, moves: [], end: null }
    const { matches } = await arcadeOf(world)
    matches.set(match.id, match)
    return seen(match, tag)
  })

  app.get('/api/v1/minigame/matches/:id', async (request) => seen(await ownMatch(request), asker(request).tag))

  app.post('/api/v1/minigame/matches/:id/join', async (request) => {
    const match = await namedMatch(request)
    const { tag } = asker(request)
    join(match, tag)
    return seen(match, tag)
  })

  app.post('/api/v1/minigame/matches/:id/move', async (request) => {
    const match = await ownMatch(request)
    const { tag } = asker(request)
    const { x, y } = fieldsOf(request.body)
    // The coordinates go in unchecked, as play refuses what is not a free cell on the board.
    play(match, tag, x, y)
    return seen(match, tag)
  })

  app.post('/api/v1/minigame/matches/:id/resign', async (request) => {
    const match = await ownMatch(request)
    const { tag } = asker(request)
    resign(match, tag)
    return seen(match, tag)
  })
}
