/** How often the same thing was said; nothing for what was said once. */
export function RepeatPill({ count }: { count: number }) {
  if (count < 2) return null
  return <span className="mt-px shrink-0 rounded-full bg-indigo-100 px-1.5 py-px font-semibold text-caption text-indigo-700">×{count}</span>
}
