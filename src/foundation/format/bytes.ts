const units = ['B', 'KB', 'MB', 'GB'] as const

function inUnits(bytes: number): { value: number; unit: (typeof units)[number] } {
  const step = units.findIndex((_, index) => bytes < 1024 ** (index + 1))
  const index = step < 0 ? units.length - 1 : step
  return { value: bytes / 1024 ** index, unit: units[index] ?? 'GB' }
}

/** "512 B", "248.0 KB", "1.5 MB": the size beside the name of an attached file. */
export function formatFileSize(bytes: number): string {
  const { value, unit } = inUnits(bytes)
  return unit === 'B' ? `${bytes} B` : `${value.toFixed(1)} ${unit}`
}

/** "512B", "1.5KB", "12KB": the short form for lists and tables; empty when the size is unknown or zero. */
export function formatBytes(bytes: number | null | undefined): string {
  if (!bytes || bytes < 0) return ''
  const { value, unit } = inUnits(bytes)
  return value.toFixed(unit === 'B' || value >= 10 ? 0 : 1) + unit
}
