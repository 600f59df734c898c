/** The screens and windows that this machine pretends to have. Nothing real is ever captured. */
export interface DrawnScreen {
  /** As a desktop host names its capture sources. */
  id: string
  name: string
  type: 'screen' | 'window'
  /** In the units of its display; the picture has `density` times as many pixels. */
  width: number
  height: number
  density: number
  /** Covers most of the picture, and no other source has it: by it a test knows what it sees. */
  color: string
  /** What can be read on it. A window without any shows the lines of a document. */
  text?: readonly string[]
}

export const drawnScreens: DrawnScreen[] = [
  { id: 'screen:1:0', name: '전체 화면 1', type: 'screen', width: 1920, height: 1080, density: 1, color: '#0f7a5c' },
  { id: 'screen:2:0', name: '전체 화면 2', type: 'screen', width: 1440, height: 900, density: 2, color: '#1d4fa8' },
  { id: 'window:101:0', name: '성수 플래그십 도면', type: 'window', width: 1280, height: 800, density: 1, color: '#b4472b' },
  { id: 'window:102:0', name: '3월 판매 현황', type: 'window', width: 1100, height: 760, density: 1, color: '#7a3aa0' },
  { id: 'window:103:0', name: '회의록 초안', type: 'window', width: 900, height: 700, density: 1, color: '#b98a14' },
]

type Surface = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D

const barHeight = 36
/** The light at the foot crosses the picture in so long. */
const crossingMs = 4000

/** Draws the source as it is at that time, over the whole surface. Something always moves. */
export function drawScreen(surface: Surface, { width, height, color, name, type, text }: DrawnScreen, time: number): void {
  surface.save()
  surface.scale(surface.canvas.width / width, surface.canvas.height / height)
  surface.fillStyle = color
  surface.fillRect(0, 0, width, height)

  surface.fillStyle = 'rgb(15 23 42 / 82%)'
  surface.fillRect(0, 0, width, barHeight)
  surface.fillStyle = 'white'
  surface.font = '600 18px Pretendard, sans-serif'
  surface.textBaseline = 'middle'
  surface.fillText(name, 16, barHeight / 2)
  surface.textAlign = 'right'
  surface.fillText(new Date(time).toLocaleTimeString('en-GB'), width - 16, barHeight / 2)

  if (text) drawText(surface, text)
  else if (type === 'window') drawLines(surface, width, height / 3)
  surface.fillStyle = 'white'
  surface.fillRect(((time % crossingMs) / crossingMs) * (width - 120), height - 60, 120, 24)
  surface.restore()
}

/** As a document has them. */
function drawLines(surface: Surface, width: number, end: number): void {
  surface.fillStyle = 'rgb(255 255 255 / 55%)'
  for (let line = 0; 80 + line * 32 < end; line++) surface.fillRect(40, 80 + line * 32, (width - 80) * (0.9 - (line % 3) * 0.2), 10)
}

function drawText(surface: Surface, text: readonly string[]): void {
  surface.textAlign = 'left'
  surface.font = '600 30px Pretendard, sans-serif'
  for (const [line, words] of text.entries()) surface.fillText(words, 32, 90 + line * 48)
}
