/** A number for a text, the same in every window and after every start: FNV-1a over its code units. */
export function textHash(text: string): number {
  let hash = 2166136261
  for (let place = 0; place < text.length; place += 1) hash = Math.imul(hash ^ text.charCodeAt(place), 16777619)
  return hash >>> 0
}
