const markOf = (kind: string) => `‹redacted:${kind}›`

interface RedactionPattern {
  kind: string
  redact(text: string): string
}

/** Replaces each match, but for the groups that `before` and `after` name. */
const replacing = (kind: string, shape: RegExp, before = '', after = ''): RedactionPattern => ({
  kind,
  redact: (text) => text.replaceAll(shape, before + markOf(kind) + after),
})

const keyLine = (edge: string) => new RegExp(`-----${edge} (?:(?:RSA|OPENSSH|EC|DSA|PGP) )?PRIVATE KEY(?: BLOCK)?-----`, 'g')

/** One pattern for the whole block would read on to the text's end for every first line that has no last one. */
function withoutPrivateKeys(text: string): string {
  const begin = keyLine('BEGIN')
  const end = keyLine('END')
  let kept = ''
  let place = 0
  for (let first = begin.exec(text); first; first = begin.exec(text)) {
    end.lastIndex = begin.lastIndex
    if (!end.test(text)) break
    kept += text.slice(place, first.index) + markOf('private-key')
    place = end.lastIndex
    begin.lastIndex = place
  }
  return kept + text.slice(place)
}

/** What every JSON object begins with in Base64url. */
const jsonStart = 'eyJ'
const shortestPart = 8

/** Takes runs apart at their dots, since a pattern would read a long run anew from each `jsonStart` in it. */
function withoutWebTokens(text: string): string {
  return text.replaceAll(/[\w-]+(?:\.[\w-]+)*/g, (run) => {
    if (!run.includes(jsonStart)) return run
    const parts = run.split('.')
    const kept: string[] = []
    for (let place = 0; place < parts.length; place++) {
      const part = parts[place] ?? ''
      const start = part.indexOf(jsonStart)
      const token = [part.slice(start), parts[place + 1] ?? '', parts[place + 2] ?? '']
      const isToken = start >= 0 && token.every(({ length }) => length >= shortestPart)
      kept.push(isToken ? part.slice(0, start) + markOf('jwt') : part)
      if (isToken) place += 2
    }
    return kept.join('.')
  })
}

/** Each works on what the one before has left. */
const redactionPatterns: readonly RedactionPattern[] = [
  { kind: 'private-key', redact: withoutPrivateKeys },
  replacing('aws-key', /AKIA[A-Z0-9]{16}/g),
  replacing('github-token', /ghp_[A-Za-z0-9]{20,}/g),
  replacing('bearer', /(Bearer\s+)[A-Za-z0-9\-._~+/]+=*/g, '$1'),
  { kind: 'jwt', redact: withoutWebTokens },
  // A quote before the sign ends the key, as in JSON.
  replacing('kv', /((?:password|passwd|pwd|secret|token|apikey|api_key|api-key)["']?\s*[=:]\s*(["']?))[^\s"']+\2/gi, '$1', '$2'),
  replacing('url-cred', /(\/\/[^/\s:@]+:)[^@/\s]+@/g, '$1', '@'),
]

export const redactText = (text: string): string => redactionPatterns.reduce((left, { redact }) => redact(left), text)

/** A copy without the secrets that any text inside it shows. */
export function redactSecrets(value: unknown): unknown {
  if (typeof value === 'string') return redactText(value)
  if (Array.isArray(value)) return value.map(redactSecrets)
  if (typeof value === 'object' && value !== null) {
    return Object.fromEntries(Object.entries(value).map(([key, entry]) => [key, redactSecrets(entry)]))
  }
  return value
}
