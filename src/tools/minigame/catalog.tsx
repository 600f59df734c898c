/*
 * Lists the arcade's games as plain data, so that screens can present and start a game without
 * knowing which one it is. Each entry joins the texts and colour of a game with two components, a
 * thumbnail and the game itself. All of them are imported directly, so loading the catalogue loads
 * every game in it.
 */
import { Footprints, Grid2x2, Rocket } from 'lucide-react'
import type { ComponentType, ReactNode } from 'react'
import type { GameProps } from './kit/game'
import { RunnerGame } from './runner/RunnerGame'
import { RunnerThumbnail } from './runner/RunnerThumbnail'
import { ShooterGame } from './shooter/ShooterGame'
import { ShooterThumbnail } from './shooter/ShooterThumbnail'
import { Game2048 } from './tiles/Game2048'
import { Game2048Thumbnail } from './tiles/Game2048Thumbnail'

export interface GameDescriptor {
  /** As the server and the device's store know it. */
  id: string
  name: string
  tagline: string
  /**
   * A CSS colour, in the form that accentStyle hands on as a custom property.
   */
  accent: string
  /**
   * A finished element, made once when the module loads, unlike the two component types below,
   * which are rendered where they are used.
   */
  icon: ReactNode
  scoreUnit: string
  Thumbnail: ComponentType
  /**
   * Every game has to accept the same GameProps, which lets one screen run them all.
   */
  Component: ComponentType<GameProps>
  howTo: string[]
}

/**
 * The ids have to differ from each other: MinigameView uses them as the key of its scrolling
 * element, and the server and store know the games by them. Gomoku is not in the list and is
 * opened by a separate route.
 */
export const minigameGameCatalog: readonly GameDescriptor[] = [
  {
    id: 'dino',
    name: '공룡 점프',
    tagline: '공룡 러너 — 끝없이 달리며 최고 거리에 도전',
    accent: '#22c55e',
    icon: <Footprints size={16} />,
    scoreUnit: 'm',
    Thumbnail: RunnerThumbnail,
    Component: RunnerGame,
    howTo: [
      'Space · ↑ · 탭 = 점프 (길게 누르면 더 높이)',
      '↓ = 숙이기 / 빠른 낙하 — 날아오는 새를 피하세요',
      '속도는 점점 빨라집니다. 충돌하면 게임 오버',
    ],
  },
  {
    id: '2048',
    name: '2048',
    tagline: '같은 숫자를 합쳐 2048을 만드세요 — 한 판의 두뇌 싸움',
    accent: '#f59e0b',
    icon: <Grid2x2 size={16} />,
    scoreUnit: '점',
    Thumbnail: Game2048Thumbnail,
    Component: Game2048,
    howTo: [
      '방향키(↑↓←→) 또는 WASD · 스와이프로 타일을 밀기',
      '같은 숫자가 부딪히면 합쳐지고 점수가 오릅니다',
      '더 이상 움직일 수 없으면 게임 오버',
    ],
  },
  {
    id: 'shooter',
    name: '스페이스 슈터',
    tagline: '내려오는 적을 격추하라 — 목숨 3개, 점점 빨라지는 침공',
    accent: '#38bdf8',
    icon: <Rocket size={16} />,
    scoreUnit: '점',
    Thumbnail: ShooterThumbnail,
    Component: ShooterGame,
    howTo: [
      '← → (또는 A·D) 로 이동, Space 로 발사',
      '화면을 누른 채 좌우로 움직여 조준 + 자동 발사 (터치)',
      '적이 바닥에 닿거나 부딪히면 목숨 -1 · 0이면 게임 오버',
    ],
  },
]
