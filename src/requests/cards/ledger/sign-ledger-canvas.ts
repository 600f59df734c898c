import { shortenCanvasText, wrapCanvasText } from './canvas-text'
import { continuationHead, ledgerFooter } from './ledger-content'

export const signaturePageWidth = 1240
export const signaturePageHeight = 1754
const signaturePageMargin = 70
const signaturePageContentWidth = signaturePageWidth - 2 * signaturePageMargin
const bottomLimit = signaturePageHeight - 90

/** "Pretendard Variable" is the page's own, for machines without a Korean typeface. */
export const signatureFontStack = '"Apple SD Gothic Neo", "Malgun Gothic", Pretendard, "Pretendard Variable", "Noto Sans KR", sans-serif'

export interface TextStyle {
  size: number
  color: string
  bold?: boolean
}

/** The ledger's pages, written from top to bottom. Text is placed by its top edge and from the left margin. */
export class SignLedgerCanvas {
  readonly pages: HTMLCanvasElement[] = []
  y = signaturePageMargin
  readonly #title: string
  #context: CanvasRenderingContext2D

  constructor(title: string) {
    this.#title = title
    this.#context = this.#addPage()
    this.footer()
  }

  #addPage(): CanvasRenderingContext2D {
    const canvas = Object.assign(document.createElement('canvas'), { width: signaturePageWidth, height: signaturePageHeight })
    const context = canvas.getContext('2d')
    if (!context) throw new Error('canvas 2d 컨텍스트 불가')
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, signaturePageWidth, signaturePageHeight)
    context.textBaseline = 'top'
    this.pages.push(canvas)
    return context
  }

  #styled({ size, color, bold }: TextStyle): CanvasRenderingContext2D {
    this.#context.font = `${bold ? 'bold ' : ''}${size}px ${signatureFontStack}`
    this.#context.fillStyle = color
    return this.#context
  }

  newPage(): void {
    this.#context = this.#addPage()
    this.y = signaturePageMargin
    this.line(continuationHead(this.#title), { size: 22, color: '#475569' }, 44)
    this.band(1, '#e2e8f0')
    this.y += 24
    this.footer()
  }

  footer(): void {
    const context = this.#styled({ size: 20, color: '#94a3b8' })
    context.textAlign = 'center'
    context.fillText(ledgerFooter, signaturePageWidth / 2, signaturePageHeight - 40)
    context.textAlign = 'left'
  }

  fits(height: number): boolean {
    return this.y + height <= bottomLimit
  }

  ensure(height: number): void {
    if (!this.fits(height)) this.newPage()
  }

  /** Across the content width, from `y` down: a rule or a row's background. */
  band(height: number, color: string): void {
    this.#context.fillStyle = color
    this.#context.fillRect(signaturePageMargin, this.y, signaturePageContentWidth, height)
  }

  /** Writes at `y` and moves it down by `height`. */
  line(text: string, style: TextStyle, height: number, indent = 0): void {
    this.#styled(style).fillText(text, signaturePageMargin + indent, this.y)
    this.y += height
  }

  /** Wraps, and goes on on a new page where this one is full. */
  paragraph(text: string, style: TextStyle, lineHeight: number, indent = 0): void {
    for (const line of wrapCanvasText(this.#styled(style), text, signaturePageContentWidth - indent)) {
      this.ensure(lineHeight)
      this.line(line, style, lineHeight, indent)
    }
  }

  /** A text of the table row that begins at `y`. */
  cell(text: string, style: TextStyle, left: number, width: number): void {
    const context = this.#styled(style)
    context.fillText(shortenCanvasText(context, text, width - 18), signaturePageMargin + left + 10, this.y + 11)
  }
}
