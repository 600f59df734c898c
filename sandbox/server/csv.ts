/*
 * Turns rows of cells into CSV text with CRLF line ends and sends it as a reply.
 */
import type { FastifyReply } from 'fastify'

const byteOrderMark = '\uFEFF'

/** A spreadsheet would run what begins like a formula. */
function csvCell(text = ''): string {
  const inert = /^[=+\-@\t\r]/.test(text) ? `'${text}` : text
  // Quoting comes after the apostrophe, so `=A1,"b"` becomes `"'=A1,""b"""`.
  return /[",\r\n]/.test(inert) ? `"${inert.replaceAll('"', '""')}"` : inert
}

type Rows = readonly (readonly (string | undefined)[])[]

export const csvType = 'text/csv; charset=utf-8'

export const csvText = (rows: Rows) => byteOrderMark + rows.map((row) => `${row.map((cell) => csvCell(cell)).join(',')}\r\n`).join('')

export const sendCsv = (reply: FastifyReply, rows: Rows): FastifyReply => reply.type(csvType).send(csvText(rows))
