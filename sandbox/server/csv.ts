import type { FastifyReply } from 'fastify'

const byteOrderMark = '\uFEFF'

/** A spreadsheet would run what begins like a formula. */
function csvCell(text = ''): string {
  const inert = /^[=+\-@\t\r]/.test(text) ? `'${text}` : text
  return /[",\r\n]/.test(inert) ? `"${inert.replaceAll('"', '""')}"` : inert
}

export function sendCsv(reply: FastifyReply, rows: readonly (readonly (string | undefined)[])[]): FastifyReply {
  const lines = rows.map((row) => `${row.map((cell) => csvCell(cell)).join(',')}\r\n`)
  return reply.type('text/csv; charset=utf-8').send(byteOrderMark + lines.join(''))
}
