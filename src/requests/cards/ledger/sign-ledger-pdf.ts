/*
 * Draws the record of who signed a notice onto canvases and packs them, as JPEG pictures, into the
 * bytes of a PDF. The text is worked out first, then the typeface is awaited, and after that the
 * drawing functions run from the top of the paper to its end. They share one `SignLedgerCanvas`
 * and move its `y` downwards, so the order of the calls is the order on paper.
 */
import { pause } from '~/foundation/async/pacing/pause'
import { fromBase64 } from '~/foundation/files/base64'
import { buildPdfFromJpegs, type JpegPage } from '~/foundation/pdf/pdf-writer'
import type { AckRequestDetail } from '~/platform/bridge/tool-records/request-cards'
import {
  continuationHead,
  type LedgerContent,
  type LedgerRow,
  ledgerColumns,
  ledgerContentOf,
  ledgerFooter,
  ledgerName,
} from './ledger-content'
import { SignLedgerCanvas, signatureFontStack, signaturePageHeight, signaturePageWidth, type TextStyle } from './sign-ledger-canvas'

const ink = '#111827'
const body = '#1f2937'
const grey = '#6b7280'
const rowHeight = 40

/** The evidence of who signed a notice: pages drawn in the window, as pictures in a PDF document. */
export async function buildSignLedgerPdf(detail: AckRequestDetail): Promise<Uint8Array<ArrayBuffer>> {
  // One instant goes to both the content and the PDF's own creation time, so the two can't
  // disagree.
  const createdAt = new Date()
  const content = ledgerContentOf(detail, createdAt)
  await loadTypeface(content)

  const ledger = new SignLedgerCanvas(content.title)
  drawSummary(ledger, content)
  drawNotice(ledger, content)
  await drawSigners(ledger, content)
  drawEnd(ledger, content)

  const pages: JpegPage[] = []
  for (const canvas of ledger.pages) {
    // Encoding a page blocks the window, so other work gets a turn before it.
    await pause(0)
    pages.push({ jpeg: jpegOf(canvas), cw: signaturePageWidth, ch: signaturePageHeight })
    // Gives its 8 MB back now; phones limit the memory of all canvases together.
    canvas.width = 0
  }
  return buildPdfFromJpegs(pages, { layout: 'fit', title: `${ledgerName} — ${content.title}`, createdAt })
}

/** Not `toBlob`, which waits for idle time and so can take more than a second for each page. */
function jpegOf(canvas: HTMLCanvasElement): Uint8Array {
  // Splitting `data:image/jpeg;base64,AAAA` gives an empty string and `AAAA`, so the second part
  // is the payload. If the browser answers with another type or an empty picture, the prefix is
  // missing, there is no second part, and the error stops a broken page from entering the
  // document.
  const [, base64] = canvas.toDataURL('image/jpeg', 0.92).split('data:image/jpeg;base64,')
  if (!base64) throw new Error('JPEG 인코딩 실패')
  return fromBase64(base64)
}

/** The page's typeface comes in pieces, as letters call for them, and a canvas doesn't wait. */
async function loadTypeface(content: LedgerContent): Promise<void> {
  // Turning the content into JSON gathers its strings without naming the fields, and the set keeps
  // one of each letter. The quotes and braces that come along do no harm.
  const letters = new Set(JSON.stringify([content, ledgerColumns, ledgerFooter, continuationHead(''), '…']))
  try {
    await document.fonts.load(`20px ${signatureFontStack}`, [...letters].join(''))
  } catch (failure) {
    console.warn('[sign-ledger] drawing with the typefaces at hand', failure)
  }
}

/**
 * `room` is more than the 38 the heading uses, so that it isn't left alone at the foot of a page.
 * With 70, 32 remain below it, which is what `drawEnd` asks for one person.
 */
function drawHeading(ledger: SignLedgerCanvas, text: string, room: number): void {
  ledger.ensure(room)
  ledger.line(text, { size: 24, bold: true, color: ink }, 38)
}

function drawSummary(ledger: SignLedgerCanvas, { title, summary }: LedgerContent): void {
  ledger.line(ledgerName, { size: 40, bold: true, color: ink }, 56)
  ledger.paragraph(title, { size: 28, bold: true, color: '#4f46e5' }, 38)
  ledger.y += 8
  ledger.band(2, '#c7d2fe')
  ledger.y += 24
  for (const [label, value] of summary) {
    ledger.ensure(34)
    // The step of 0 leaves `y` where it is, so the value starts on the label's line, 230 to the
    // right.
    ledger.line(label, { size: 21, color: grey }, 0)
    ledger.paragraph(value, { size: 21, color: ink }, 30, 230)
    ledger.y += 4
  }
}

function drawNotice(ledger: SignLedgerCanvas, { noticeHeading, notice }: LedgerContent): void {
  ledger.y += 12
  drawHeading(ledger, noticeHeading, 60)
  ledger.paragraph(notice, { size: 22, color: body }, 32)
}

function drawCells(ledger: SignLedgerCanvas, cellOf: (column: (typeof ledgerColumns)[number]) => [string, TextStyle]): void {
  // Widths of 100 and 200 would start the cells at 0, 100 and 300. `y` moves after the whole row,
  // as its cells share one height.
  let left = 0
  for (const column of ledgerColumns) {
    ledger.cell(...cellOf(column), left, column.width)
    left += column.width
  }
  ledger.y += rowHeight
}

function drawHeadRow(ledger: SignLedgerCanvas): void {
  ledger.ensure(44)
  ledger.band(rowHeight, '#eef2ff')
  drawCells(ledger, ({ head }) => [head, { size: 20, bold: true, color: '#3730a3' }])
}

function drawRow(ledger: SignLedgerCanvas, row: LedgerRow, isTinted: boolean): void {
  // The tint goes down before the text, which it would otherwise cover. The thin band comes after
  // `drawCells` has moved `y`, and so lies at the row's lower edge.
  if (isTinted) ledger.band(rowHeight, '#f8fafc')
  drawCells(ledger, ({ key }) => [row[key], key === 'state' ? { size: 20, bold: true, color: row.stateColor } : { size: 20, color: body }])
  ledger.band(1, '#eef2ff')
}

async function drawSigners(ledger: SignLedgerCanvas, { signersHeading, signers }: LedgerContent): Promise<void> {
  ledger.y += 24
  drawHeading(ledger, signersHeading, 70)
  drawHeadRow(ledger)
  for (const [place, row] of signers.entries()) {
    // Asked here rather than left to `ensure`, because a new page has to begin with the column
    // heads.
    if (!ledger.fits(rowHeight)) {
      // The window answers between the pages of a long roster.
      await pause(0)
      ledger.newPage()
      drawHeadRow(ledger)
    }
    // `place` counts from 0 through the whole roster, so the second and fourth rows are tinted and
    // a page break doesn't restart the pattern.
    drawRow(ledger, row, place % 2 === 1)
  }
}

function drawEnd(ledger: SignLedgerCanvas, { excludedHeading, excluded, issued }: LedgerContent): void {
  if (excluded.length > 0) {
    ledger.y += 30
    drawHeading(ledger, excludedHeading, 70)
  }
  for (const person of excluded) {
    ledger.ensure(32)
    ledger.paragraph(person, { size: 20, color: grey }, 30)
  }
  ledger.y += 30
  ledger.ensure(40)
  ledger.line(issued, { size: 19, color: grey }, 0)
}
