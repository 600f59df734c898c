const indent = '  '
const gap = 3

/** A terminal gives Hangul two cells. */
const widthOf = (text) => text.length + (text.match(/\p{Script=Hangul}/gu)?.length ?? 0)
const padded = (text, width) => text + ' '.repeat(width - widthOf(text))

/** Breaks a text between its words. An address stays whole, so that it can be clicked. */
function inRows(text, room) {
  const rows = []
  for (const word of text.split(' ')) {
    const longer = rows.length > 0 && `${rows.at(-1)} ${word}`
    if (longer && widthOf(longer) <= room) rows[rows.length - 1] = longer
    else rows.push(word)
  }
  return rows
}

/** Entries of one width, as many beside each other as fit. */
function inColumns(entries, room) {
  const width = Math.max(...entries.map(widthOf)) + gap
  const perRow = Math.max(1, Math.floor((room + gap) / width))
  return Array.from({ length: Math.ceil(entries.length / perRow) }, (_, row) =>
    entries
      .slice(row * perRow, (row + 1) * perRow)
      .map((entry) => padded(entry, width))
      .join(''),
  )
}

/**
 * What `npm start` prints, on one screen of a terminal so many cells wide.
 * @param {import('../sandbox/server/introduction').Introduction} introduction
 */
export function introductionText({ lines, people }, cells = 80) {
  const labelWidth = Math.max(...lines.map(({ label }) => widthOf(label))) + gap
  const room = cells - indent.length - labelWidth
  const named = (wanted) => people.filter(({ kind }) => kind === wanted).map(({ name }) => name)
  const blocks = [
    ...lines.map(({ label, text }) => ({ label, rows: inRows(text, room) })),
    { label: 'Sign in as', rows: inColumns(named('internal'), room) },
    { label: 'Guests', rows: inColumns(named('external'), room) },
  ]
  const rows = blocks.flatMap((block) => block.rows.map((row, at) => padded(at === 0 ? block.label : '', labelWidth) + row))
  return ['', ...rows.map((row) => (indent + row).trimEnd())].join('\n')
}
