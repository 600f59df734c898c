import { readdirSync, readFileSync } from 'node:fs'
import { transform } from 'oxc-transform-react'

/**
 * The React Compiler leaves a function that it cannot compile as it is, and says nothing. Nobody memoises by hand here,
 * so such a function would render all below it anew each time. This names every one of them, and fails.
 */

const isProductSource = (path) => /\.tsx?$/.test(path) && !/\.(test|d)\.tsx?$/.test(path)
const lineAt = (source, offset) => source.slice(0, offset).split('\n').length

function functionName(source, start) {
  const lineStart = source.lastIndexOf('\n', start) + 1
  return source.slice(lineStart).match(/(?:function|const)\s+(\w+)/)?.[1] ?? 'A function'
}

async function skippedIn(path) {
  const source = readFileSync(path, 'utf8')
  const { fatal, errors, compilationOutcomes } = await transform(path, source, {
    reactCompiler: { reportDiagnostics: true, reportCompilationOutcomes: true },
  })
  const causes = errors.map(({ message, labels }) => ({
    message,
    // Labels count bytes, outcomes characters.
    offset: Buffer.from(source)
      .subarray(0, labels[0]?.start ?? 0)
      .toString().length,
  }))
  const describe = ({ message, offset }) => `  ${path}:${lineAt(source, offset)}  ${message}`
  if (fatal) return [[`${path} does not compile`, ...causes.map(describe)].join('\n')]
  return (compilationOutcomes ?? [])
    .filter(({ kind }) => kind !== 'compiled')
    .map(({ start, end, kind, reason }) => {
      const inside = causes.filter(({ offset }) => offset >= start && offset <= end)
      const why = inside.length ? inside : [{ message: reason ?? kind, offset: start }]
      return [`${functionName(source, start)} is skipped by the React Compiler`, ...new Set(why.map(describe))].join('\n')
    })
}

const sources = readdirSync('src', { recursive: true }).filter(isProductSource)
const skipped = (await Promise.all(sources.map((path) => skippedIn(`src/${path}`)))).flat()
if (skipped.length) {
  console.error(skipped.join('\n'))
  process.exit(1)
}
