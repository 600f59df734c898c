/*
 * Checks the PDF writer by its finished bytes alone. Each test builds a document, and readPdf goes
 * back through the startxref number and the cross-reference table, checking that every listed
 * offset lands on the object of that number. The tests then compare object bodies, and streamOf
 * cuts a stream out by its stated length, so a wrong offset or length fails even where the content
 * is right.
 */
import { expect, test } from 'vitest'
import { buildPdfFromJpegs, type JpegPage, type PdfOptions } from './pdf-writer'

/**
 * The writer copies the picture without reading it, so filler does for a JPEG. Repeated 0xd8 can't
 * spell "endobj" or "trailer", which readPdf searches for.
 */
const page = (cw: number, ch: number, length = 10): JpegPage => ({ cw, ch, jpeg: new Uint8Array(length).fill(0xd8) })

/** Reads the file as a viewer does: from its end to the table, and from there to the objects. */
function readPdf(pages: JpegPage[], options?: PdfOptions) {
  // One character for each byte keeps string indexes equal to byte offsets.
  const text = Array.from(buildPdfFromJpegs(pages, options), (byte) => String.fromCharCode(byte)).join('')
  const tableAt = Number(/startxref\n(\d+)\n%%EOF\n$/.exec(text)?.[1])
  const [head, ...entries] = text.slice(tableAt, text.indexOf('trailer')).split('\n').slice(1, -1)
  expect(text.slice(tableAt)).toMatch(/^xref\n/)
  expect(head).toBe(`0 ${entries.length}`)
  // The first entry stands for object 0, which has no body, so offsets[0] and objects[0] belong to
  // object 1.
  const offsets = entries.slice(1).map((entry) => Number(entry.slice(0, 10)))
  const objects = offsets.map((offset, index) => {
    const begin = `${index + 1} 0 obj\n`
    expect(text.slice(offset, offset + begin.length)).toBe(begin)
    return text.slice(offset + begin.length, text.indexOf('\nendobj\n', offset))
  })
  return { text, tableAt, entries, offsets, objects }
}

/** What stands between "stream" and "endstream", going by the length that the object tells. */
function streamOf(object: string | undefined): string {
  const [, length, content] = /\/Length (\d+) >>\nstream\n(.*)$/s.exec(object ?? '') ?? []
  expect(content?.slice(Number(length))).toBe('\nendstream')
  return content?.slice(0, Number(length)) ?? ''
}

test('every object lies where the table says', () => {
  const { text, tableAt, entries, offsets } = readPdf([page(1200, 800, 1000)])
  expect(offsets.slice(0, 6)).toEqual([15, 64, 121, 257, 349, 1518])
  expect([tableAt, text.length]).toEqual([1591, 1807])
  // With its line break an entry takes 20 bytes, the fixed width by which readers find it.
  expect(entries.every((entry) => entry.length === 19)).toBe(true)
})

test('several pages keep their order, each with its own picture', () => {
  const pages = [page(1200, 800, 20), page(800, 1200, 0), page(1, 1, 300)]
  const { text, objects } = readPdf(pages)
  expect(objects[1]).toBe('<< /Type /Pages /Kids [3 0 R 6 0 R 9 0 R] /Count 3 >>')
  expect(text).toContain('trailer\n<< /Size 13 /Root 1 0 R /Info 12 0 R >>')
  for (const [index, { cw, ch, jpeg }] of pages.entries()) {
    // Three pages take objects 3 to 11, which leaves 12 for the information and makes the size 13.
    // The array counts from 0, so object n is objects[n - 1].
    const number = 3 + 3 * index
    expect(objects[number - 1]).toContain(`/Im0 ${number + 2} 0 R >> >> /Contents ${number + 1} 0 R`)
    expect(objects[number + 1]).toContain(`/Width ${cw} /Height ${ch} `)
    expect(streamOf(objects[number + 1])).toHaveLength(jpeg.length)
  }
})

// For 1200 by 800 the width decides: 841.89 less two margins of 24 is 793.89, the height becomes
// 529.26, and half of the remaining 66.02 gives y = 33.01.
test.each([
  ['a wide picture on a lying sheet', page(1200, 800), 'fit', '841.89 595.28', '793.89 0 0 529.26 24 33.01'],
  ['a high one on a standing sheet', page(800, 1200), 'fit', '595.28 841.89', '529.26 0 0 793.89 33.01 24'],
  ['a square one, enlarged, on a lying sheet', page(10, 10), 'fit', '841.89 595.28', '547.28 0 0 547.28 147.31 24'],
  ['a picture on a page of its own size', page(640, 480), 'actual', '640 480', '640 0 0 480 0 0'],
] as const)('places %s', (_, picture, layout, sheet, placement) => {
  const { objects } = readPdf([picture], { layout })
  expect(objects[2]).toContain(`/MediaBox [0 0 ${sheet}]`)
  expect(streamOf(objects[3])).toBe(`q\n${placement} cm\n/Im0 Do\nQ\n`)
})

test('tells title and time of the document, the title in any script', () => {
  // The information is the last object, also in a document without pages.
  const information = (options: PdfOptions) => readPdf([], options).objects.at(-1)
  expect(information({ title: '' })).toBe('<< /Producer (Parlora) /Creator (Parlora image-to-pdf) >>')
  expect(information({ title: '확인', createdAt: new Date(2026, 2, 9, 7, 5, 3) })).toBe(
    '<< /Title <FEFFD655C778> /Producer (Parlora) /Creator (Parlora image-to-pdf) /CreationDate (D:20260309070503) >>',
  )
})
