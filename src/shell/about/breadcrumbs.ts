/** The window's last steps, oldest first, for a bug report. They live in memory only. */
export interface Breadcrumb {
  /** ISO 8601. */
  at: string
  /** The area it comes from, such as "ws". */
  kind: string
  label: string
  data?: unknown
}

const breadcrumbRingSize = 50
const labelLimit = 200

const ring: Breadcrumb[] = []

export function addBreadcrumb(kind: string, label = '', data?: unknown): void {
  ring.push({ at: new Date().toISOString(), kind, label: label.slice(0, labelLimit), data })
  if (ring.length > breadcrumbRingSize) ring.shift()
}

export function getBreadcrumbs(): Breadcrumb[] {
  return [...ring]
}
