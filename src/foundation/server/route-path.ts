/** A path in which each value filled in stays one step: routePath`/members/${tag}/roles`. */
export function routePath(steps: TemplateStringsArray, ...values: (string | number)[]): string {
  return String.raw({ raw: steps }, ...values.map(encodeURIComponent))
}
