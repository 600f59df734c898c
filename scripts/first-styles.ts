import postcss, { type Container, type Rule } from 'postcss'

/** `\31 2` is a character by its number, `\:` one by itself. */
const unescaped = (name: string) =>
  name.replace(/\\(?:([0-9a-f]{1,6})\s?|(.))/gi, (_escape, code, character) =>
    code ? String.fromCodePoint(Number.parseInt(code, 16)) : character,
  )

function classesOf(selector: string): string[] {
  const needed = selector.replace(/:not\((?:[^()]|\([^()]*\))*\)/g, '')
  return [...needed.matchAll(/\.((?:\\[0-9a-f]{1,6}\s?|\\.|[\w-])+)/gi)].map(([, name = '']) => unescaped(name))
}

function removeEmpty(container: Container): void {
  container.each((node) => {
    if (!('nodes' in node) || !node.nodes) return
    removeEmpty(node as Container)
    if (node.nodes.length === 0) node.remove()
  })
}

/**
 * Divides the style sheet of all screens. `first` holds the typeface and every rule whose classes occur in `script`; `all` holds
 * every rule again, in its order, so that it decides wherever both apply.
 */
export function divideStyles(styles: string, script: string): { first: string; all: string } {
  const words = new Set(script.split(/[\s"'`]+/))
  const isFirst = (selector: string) => classesOf(selector).every((name) => words.has(name))

  const first = postcss.parse(styles)
  first.walkRules((rule: Rule) => {
    const isKeyframe = rule.parent?.type === 'atrule' && 'name' in rule.parent && String(rule.parent.name).endsWith('keyframes')
    if (!isKeyframe && !rule.selectors.some(isFirst)) rule.remove()
  })
  removeEmpty(first)

  const all = postcss.parse(styles)
  all.walkAtRules('font-face', (face) => void face.remove())
  removeEmpty(all)
  return { first: first.toString(), all: all.toString() }
}
