const colors = ['#6366f1', '#0ea5e9', '#10b981', '#f59e0b', '#ef4444', '#8b5cf6', '#ec4899', '#14b8a6']

/** The sign in the circle beside a notice, and its colour; the same title always gets the same. */
export function toastAvatar(title: string): { initial: string; color: string | undefined } {
  const text = title.trim()
  const [letter = '#'] = text.replace(/^[#@]\s*/, '')
  let hash = 0
  for (let place = 0; place < text.length; place++) hash = (Math.imul(hash, 31) + text.charCodeAt(place)) >>> 0
  return { initial: text.startsWith('#') ? '#' : letter.toUpperCase(), color: colors[hash % colors.length] }
}
