/*
 * Runs a game of sliding tiles: keys and swipes become directions, the board functions work out
 * each move, and TileBoard shows the result. A game is one object, replaced whole with each move,
 * that holds the board, the score and the turn, which is what TileBoard needs to animate the
 * change. Every change passes through show, which keeps the ref and the state equal. The end is
 * found right after a new tile lands, and the score is reported at that moment, once for each
 * game.
 */
import { Trophy } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { gameBeeps } from '../kit/beeps'
import { GameOver } from '../kit/GameOver'
import type { GameProps } from '../kit/game'
import { useGameKeys } from '../kit/keys'
import { formatScore } from '../kit/score'
import { allCells, canMove, type Direction, largestTile, moveBoard, newBoard, spawnTile, tileAt } from './board'
import { swipeDirection } from './swipe'
import { TileBoard, type Turn } from './TileBoard'

/**
 * Physical key codes, so W, A, S and D work by their place on the keyboard, whatever the layout or
 * input language.
 */
const keys = new Map<string, Direction>([
  ['ArrowUp', 'up'],
  ['KeyW', 'up'],
  ['ArrowDown', 'down'],
  ['KeyS', 'down'],
  ['ArrowLeft', 'left'],
  ['KeyA', 'left'],
  ['ArrowRight', 'right'],
  ['KeyD', 'right'],
])

function newGame() {
  const board = newBoard()
  // TileBoard draws only the tiles that a turn names, so both starting tiles must be listed as
  // spawned or they would stay invisible.
  const turn: Turn = { number: 0, slides: [], mergedCells: [], spawned: allCells.filter((cell) => tileAt(board, cell) > 0) }
  return { board, score: 0, isOver: false, startedAt: performance.now(), turn }
}

export function Game2048({ onScore, soundEnabled, bestScore, active }: GameProps) {
  const [game, setGame] = useState(newGame)
  // Two keys can come before the render that shows the first.
  const latest = useRef(game)
  // An object and not a bare number: two gains of 4 in a row are then two changes, and the second
  // starts the timer afresh.
  const [gain, setGain] = useState<{ points: number }>()

  useEffect(() => {
    if (!gain) return
    const timer = setTimeout(() => setGain(undefined), 350)
    return () => clearTimeout(timer)
  }, [gain])

  const show = (next: typeof game) => {
    latest.current = next
    setGame(next)
  }
  // Drops the gain as well, so that the last points of the old game do not show over the new one.
  const restart = () => {
    show(newGame())
    setGain(undefined)
  }
  const move = (direction: Direction) => {
    const { board, score, isOver, startedAt, turn } = latest.current
    if (isOver) return
    const { board: moved, gained, hasMoved, slides, mergedCells } = moveBoard(board, direction)
    // A push against the edge that shifts nothing costs nothing: no new tile, no new turn, no
    // sound.
    if (!hasMoved) return
    const { board: next, cell } = spawnTile(moved)
    const total = score + gained
    // Asked only after the spawn, since the new tile may fill the last gap and leave no equal
    // neighbours.
    const isLast = !canMove(next)
    show({
      board: next,
      score: total,
      isOver: isLast,
      startedAt,
      turn: { number: turn.number + 1, slides, mergedCells, spawned: cell ? [cell] : [] },
    })
    if (gained > 0) {
      gameBeeps('point', soundEnabled)
      setGain({ points: gained })
    }
    if (!isLast) return
    gameBeeps('die', soundEnabled)
    // Reached once in a game, because show has already set isOver in the ref and later moves
    // return early.
    onScore({ score: total, durationMs: Math.round(performance.now() - startedAt), meta: { maxTile: largestTile(next) } })
  }

  useGameKeys(active, {
    // Returns true for the keys that the game uses. After the end, a held Space or Enter counts as
    // used but does not restart; that takes a fresh press.
    onPress(code, isRepeated) {
      const direction = keys.get(code)
      if (direction) move(direction)
      else if (!latest.current.isOver || (code !== 'Space' && code !== 'Enter')) return false
      else if (!isRepeated) restart()
      return true
    },
  })
  // A swipe is judged once, by its whole way when the finger lifts, so one drag makes at most one
  // move.
  const swipe = usePointerDrag(() => ({
    onMove() {},
    onEnd(moved, isCancelled) {
      const direction = isCancelled ? undefined : swipeDirection(moved)
      if (direction) move(direction)
    },
  }))

  return (
    <div className="mx-auto flex w-full max-w-88 flex-col gap-2 sm:max-w-98">
      <div className="flex items-end justify-between gap-3">
        <p className="text-muted text-small">
          방향키 · 스와이프로 합치세요
          {gain && <span className="ml-1.5 font-semibold text-emerald-700">+{gain.points}</span>}
        </p>
        <div className="flex shrink-0 gap-1.5">
          <ScoreBox label="점수" score={game.score} />
          <ScoreBox label="최고" score={Math.max(bestScore ?? 0, game.score)} />
        </div>
      </div>
      <div {...swipe} className="relative touch-none select-none overflow-hidden rounded-12">
        <TileBoard board={game.board} turn={game.turn} />
        {game.isOver && (
          <GameOver
            score={
              <>
                <Trophy size={22} />
                {formatScore(game.score)}
              </>
            }
            onRestart={restart}
          />
        )}
      </div>
    </div>
  )
}

function ScoreBox({ label, score }: { label: string; score: number }) {
  return (
    <p className="min-w-16 rounded-8 bg-well px-2.5 py-1 text-center">
      <span className="block text-caption text-muted">{label}</span>
      <span className="font-semibold text-ink text-reading tabular-nums">{formatScore(score)}</span>
    </p>
  )
}
