/*
 * Lists a receipt's warnings, or draws nothing without any. The `Set` drops repeated texts,
 * because each text is also its row's React key.
 */
import { TriangleAlert } from 'lucide-react'

export function ReceiptWarnings({ warnings }: { warnings: string[] }) {
  if (warnings.length === 0) return null
  return (
    <ul aria-label="경고" className="grid gap-1 rounded-8 bg-amber-50 px-3 py-2 text-amber-800 text-small">
      {[...new Set(warnings)].map((warning) => (
        <li key={warning} className="flex gap-2">
          <TriangleAlert size={14} className="mt-0.5 shrink-0" />
          <span className="min-w-0">{warning}</span>
        </li>
      ))}
    </ul>
  )
}
