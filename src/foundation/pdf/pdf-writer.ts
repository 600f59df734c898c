import { formatPdfNumber, padXrefOffset, pdfDateString, pdfLatin1Bytes, pdfUtf16HexString } from './pdf-text'

export type PdfLayout = 'fit' | 'actual'

/** A page made of one picture. */
export interface JpegPage {
  /** A whole JPEG file of three colour components. */
  jpeg: Uint8Array
  /** Its size in pixels. */
  cw: number
  ch: number
}

export interface PdfOptions {
  /** "fit" centres each picture on an A4 sheet of its own orientation, "actual" makes the page as large as the picture. */
  layout?: PdfLayout
  title?: string
  createdAt?: Date
}

/** An A4 sheet and the least room around a picture on it, in points. */
const a4WidthPt = 595.28
const a4HeightPt = 841.89
const pdfPageMargin = 24

interface Placement {
  pageWidth: number
  pageHeight: number
  width: number
  height: number
  /** The picture's lower left corner. */
  x: number
  y: number
}

function placeImage({ cw, ch }: JpegPage, layout: PdfLayout): Placement {
  if (layout === 'actual') return { pageWidth: cw, pageHeight: ch, width: cw, height: ch, x: 0, y: 0 }
  const [pageWidth, pageHeight] = cw >= ch ? [a4HeightPt, a4WidthPt] : [a4WidthPt, a4HeightPt]
  const scale = Math.min((pageWidth - 2 * pdfPageMargin) / cw, (pageHeight - 2 * pdfPageMargin) / ch)
  const width = cw * scale
  const height = ch * scale
  return { pageWidth, pageHeight, width, height, x: (pageWidth - width) / 2, y: (pageHeight - height) / 2 }
}

/** Collects the file piece by piece and remembers where each object begins, which the table at its end has to tell. */
class PdfFile {
  #chunks: Uint8Array[] = []
  #length = 0
  /** Where object 1, 2, … begins. */
  #offsets: number[] = []

  bytes(chunk: Uint8Array): void {
    this.#chunks.push(chunk)
    this.#length += chunk.length
  }

  lines(...lines: string[]): void {
    this.bytes(pdfLatin1Bytes(`${lines.join('\n')}\n`))
  }

  /** Objects are numbered in the order in which they begin. */
  beginObject(): void {
    this.#offsets.push(this.#length)
    this.lines(`${this.#offsets.length} 0 obj`)
  }

  object(content: string): void {
    this.beginObject()
    this.lines(content, 'endobj')
  }

  stream(attributes: string, content: Uint8Array): void {
    this.beginObject()
    this.lines(`<< ${attributes}/Length ${content.length} >>`, 'stream')
    this.bytes(content)
    this.lines('', 'endstream', 'endobj')
  }

  /** Ends the file. The document's information is its last object. */
  finish(): Uint8Array<ArrayBuffer> {
    const tableAt = this.#length
    const size = this.#offsets.length + 1
    this.lines('xref', `0 ${size}`, '0000000000 65535 f ', ...this.#offsets.map((offset) => `${padXrefOffset(offset)} 00000 n `))
    this.lines('trailer', `<< /Size ${size} /Root 1 0 R /Info ${size - 1} 0 R >>`, 'startxref', String(tableAt), '%%EOF')
    const file = new Uint8Array(this.#length)
    let end = 0
    for (const chunk of this.#chunks) {
      file.set(chunk, end)
      end += chunk.length
    }
    return file
  }
}

/** Object 1 is the catalog and 2 the page tree; a page, its drawing steps and its picture follow each other. */
const pageNumber = (index: number) => 3 + 3 * index

function addPage(file: PdfFile, page: JpegPage, number: number, layout: PdfLayout): void {
  const { pageWidth, pageHeight, width, height, x, y } = placeImage(page, layout)
  const numbers = (...values: number[]) => values.map(formatPdfNumber).join(' ')
  file.object(
    `<< /Type /Page /Parent 2 0 R /MediaBox [${numbers(0, 0, pageWidth, pageHeight)}]` +
      ` /Resources << /XObject << /Im0 ${number + 2} 0 R >> >> /Contents ${number + 1} 0 R >>`,
  )
  file.stream('', pdfLatin1Bytes(`q\n${numbers(width, 0, 0, height, x, y)} cm\n/Im0 Do\nQ\n`))
  file.stream(
    `/Type /XObject /Subtype /Image /Width ${page.cw} /Height ${page.ch} /ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode `,
    page.jpeg,
  )
}

function documentInformation({ title, createdAt }: PdfOptions): string {
  const entries = ['/Producer (Parlora) /Creator (Parlora image-to-pdf)']
  if (title) entries.unshift(`/Title ${pdfUtf16HexString(title)}`)
  if (createdAt) entries.push(`/CreationDate (${pdfDateString(createdAt)})`)
  return `<< ${entries.join(' ')} >>`
}

/** A PDF document with one picture on each page. The pictures go into it as they are. */
export function buildPdfFromJpegs(pages: readonly JpegPage[], options: PdfOptions = {}): Uint8Array<ArrayBuffer> {
  const file = new PdfFile()
  file.lines('%PDF-1.4')
  // A comment of bytes above 127 tells whoever passes the file on that it isn't text.
  file.bytes(Uint8Array.of(37, 226, 227, 207, 211, 10))
  file.object('<< /Type /Catalog /Pages 2 0 R >>')
  file.object(`<< /Type /Pages /Kids [${pages.map((_, index) => `${pageNumber(index)} 0 R`).join(' ')}] /Count ${pages.length} >>`)
  for (const [index, page] of pages.entries()) addPage(file, page, pageNumber(index), options.layout ?? 'fit')
  file.object(documentInformation(options))
  return file.finish()
}
