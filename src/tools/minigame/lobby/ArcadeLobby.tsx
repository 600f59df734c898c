/*
 * Shows the start page of the arcade, with a card for each game in the catalog and the entry to
 * gomoku below. The cards come from the catalog and are matched with the server's figures by id,
 * so a slow load delays only the numbers. Nothing is started here: the parent is told of the
 * choice through the callbacks.
 */
import { ChevronRight, Gamepad2 } from 'lucide-react'
import { useLoad } from '~/foundation/async/use-load'
import { type GameDescriptor, minigameGameCatalog } from '../catalog'
import { fetchGames } from '../service'
import { GameCard } from './GameCard'

interface ArcadeLobbyProps {
  /**
   * Gets the whole catalog entry, so the parent need not look it up by id.
   */
  onPlay(game: GameDescriptor): void
  onGomoku(): void
}

export function ArcadeLobby({ onPlay, onGomoku }: ArcadeLobbyProps) {
  // Without the figures the games can be played all the same.
  const { data: statistics = [] } = useLoad('games', fetchGames)
  // A game without figures gets `undefined` for them, which its card shows as 0 players and no
  // best score.
  return (
    <div className="flex flex-col gap-4">
      <div className="flex gap-3 pr-10">
        <Gamepad2 size={22} aria-hidden className="mt-0.5 shrink-0 text-accent" />
        <div>
          <h2 className="text-heading text-ink">미니게임 아케이드</h2>
          <p className="text-muted">잠깐의 휴식 — 동료들과 최고 점수로 겨뤄보세요. 점수는 전사 리더보드에 기록됩니다.</p>
        </div>
      </div>
      <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1">
        {minigameGameCatalog.map((game) => (
          <GameCard
            key={game.id}
            game={game}
            statistics={statistics.find(({ game_id }) => game_id === game.id)}
            onPlay={() => onPlay(game)}
          />
        ))}
      </div>
      <section className="flex flex-col gap-2">
        <h3 className="font-semibold text-soft text-small">함께하기 · 1:1 대전</h3>
        <button
          type="button"
          onClick={onGomoku}
          className="flex items-center gap-3 rounded-8 border border-line-strong p-3 text-left transition-colors hover:bg-hover"
        >
          <SmallBoard />
          <span className="min-w-0 flex-1">
            <span className="block font-semibold text-ink text-reading">오목 (1:1)</span>
            <span className="text-muted text-small">동료와 실시간 5목 대결 — 방을 만들거나 열린 방에 입장</span>
          </span>
          <ChevronRight size={18} aria-hidden className="shrink-0 text-faint" />
        </button>
      </section>
    </div>
  )
}

/**
 * The lines of the small board run at 12, 24 and 36, so each stone sits on a crossing. The three
 * dark ones form the diagonal.
 */
const stones = [
  { x: 12, y: 12, fill: '#1e293b' },
  { x: 24, y: 12, fill: '#ffffff' },
  { x: 24, y: 24, fill: '#1e293b' },
  { x: 36, y: 24, fill: '#ffffff' },
  { x: 36, y: 36, fill: '#1e293b' },
]

/**
 * Only decoration, and hidden from screen readers, since the button around it already names the
 * game in text. The keys of the stones join x and y without a separator, which stays unique while
 * both have two digits; 1 and 212 would give the same key as 12 and 12.
 */
function SmallBoard() {
  return (
    <svg viewBox="0 0 48 48" aria-hidden="true" className="size-12 shrink-0 rounded-6 bg-[#d9b98a]">
      <path d="M12 4v40M24 4v40M36 4v40M4 12h40M4 24h40M4 36h40" stroke="#8a6a3f" />
      {stones.map((stone) => (
        <circle key={`${stone.x}${stone.y}`} cx={stone.x} cy={stone.y} r="5" fill={stone.fill} />
      ))}
    </svg>
  )
}
