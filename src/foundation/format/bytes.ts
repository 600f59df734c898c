const units = ['B', 'KB', 'MB', 'GB', 'TB'] as const

interface SizeForm {
  /** Between number and unit. */
  gap?: '' | ' '
  /** Decimals of KB, MB, GB and TB, the last one holding for what follows. "short" writes one below 10 and none from there on. */
  decimals?: readonly number[] | 'short'
  /** Larger sizes stay in this unit. */
  largest?: (typeof units)[number]
  /** Stands for a size that is missing or no size. */
  unknown?: string
  /** Stands for an empty file; as `unknown` unless given. */
  zero?: string
}

/** A file size in units of 1024: "512B", "1.5KB", "12KB", and nothing for a missing or empty size, unless told otherwise. */
export function formatBytes(bytes: number | null | undefined, form: SizeForm = {}): string {
  const { gap = '', decimals = 'short', largest = 'GB', unknown = '', zero = unknown } = form
  if (bytes === 0) return zero
  if (!bytes || !Number.isFinite(bytes) || bytes < 0) return unknown
  const last = units.indexOf(largest)
  let step = 0
  while (step < last && bytes >= 1024 ** (step + 1)) step += 1
  if (step === 0) return `${bytes}${gap}B`
  const value = bytes / 1024 ** step
  const digits = decimals === 'short' ? (value < 10 ? 1 : 0) : (decimals[step - 1] ?? decimals.at(-1))
  return `${value.toFixed(digits)}${gap}${units[step]}`
}

/** "512 B", "248.0 KB", "1.5 MB": the size beside the name of an attached file. */
export function formatFileSize(bytes: number): string {
  return formatBytes(bytes, { gap: ' ', decimals: [1], zero: '0 B' })
}

/** "512 B", "12 KB", "3.5 MB": for files on their way, where kilobytes needn't be exact. */
export function formatUploadSize(bytes: number | null | undefined): string {
  return formatBytes(bytes, { gap: ' ', decimals: [0, 1], largest: 'MB' })
}

/** "3.5", for progress that is told in megabytes throughout. */
export function formatMegabytes(bytes = 0): string {
  return (bytes / 1024 ** 2).toFixed(1)
}
