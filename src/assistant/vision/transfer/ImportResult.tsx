/*
 * Shows how many projects and items an import added and updated, and below that the messages of
 * what failed. The list of messages is cut short, with the number of the rest under it, so that a
 * badly broken file doesn't flood the dialog.
 */
import type { ImportReport } from './import'

/**
 * Of 7 errors, five are listed and the last line says +2.
 */
const mostErrors = 5

/** What came of an import. */
export function ImportResult({ report: { projects, items, errors } }: { report: ImportReport }) {
  // Each line is also its React key, so the labels must differ even where the counts are equal.
  const lines = [
    `프로젝트 추가: ${projects.added}`,
    `프로젝트 갱신: ${projects.updated}`,
    `항목 추가: ${items.added}`,
    `항목 갱신: ${items.updated}`,
  ]
  return (
    <section aria-label="Import 결과" className="rounded-8 bg-sunken p-3 text-small text-soft">
      <h4 className="font-semibold text-body">Import 결과</h4>
      <ul className="mt-1 grid grid-cols-2 gap-x-4 tabular-nums">
        {lines.map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
      {errors.length > 0 && (
        <div className="mt-2 text-rose-700">
          실패 {errors.length}건:
          <ul className="list-disc pl-4">
            {errors.slice(0, mostErrors).map((error, place) => (
              <li key={place} className="wrap-anywhere">
                {error}
              </li>
            ))}
          </ul>
          {errors.length > mostErrors && <p>… +{errors.length - mostErrors}건</p>}
        </div>
      )}
    </section>
  )
}
