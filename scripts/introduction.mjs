const indent = '  '
const gap = 3

/** A terminal gives Hangul two cells. */
const widthOf = (text) => text.length + (text.match(/\p{Script=Hangul}/gu)?.length ?? 0)
const padded = (text, width) => text + ' '.repeat(width - widthOf(text))

/** As many columns as fit, each as wide as its longest entry. */
function inColumns(entries, room) {
  for (let height = 1; ; height++) {
    const columns = Array.from({ length: Math.ceil(entries.length / height) }, (_, at) => entries.slice(at * height, (at + 1) * height))
    const widths = columns.map((column) => Math.max(...column.map(widthOf)) + gap)
    if (columns.length > 1 && widths.reduce((sum, width) => sum + width) - gap > room) continue
    return Array.from({ length: height }, (_, row) => columns.map((column, at) => padded(column[row] ?? '', widths[at])).join(''))
  }
}

/**
 * What `npm start` prints, on one screen of a terminal so many cells wide.
 * @param {import('../sandbox/server/introduction').Introduction} introduction
 */
export function introductionText({ lines, people }, cells = 80) {
  const labelWidth = Math.max(...lines.map(({ label }) => widthOf(label))) + gap
  const named = (wanted) => people.filter(({ kind }) => kind === wanted).map(({ name, role }) => `${name} ${role}`)
  return [
    '',
    ...lines.map(({ label, text }) => padded(label, labelWidth) + text),
    '',
    'Sign in as (for a second person, open another browser or a private window):',
    ...inColumns(named('internal'), cells - 2 * indent.length).map((row) => indent + row),
    `${indent}Guests: ${named('external').join(' · ')}`,
    '',
  ]
    .map((line) => (indent + line).trimEnd())
    .join('\n')
}
