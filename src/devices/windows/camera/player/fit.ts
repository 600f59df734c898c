const fitModes = ['fit', 'fill', '1:1'] as const
/** Shrunk to the area, covering it, or as large as it is. */
export type FitMode = (typeof fitModes)[number]

export interface FitProps {
  fit: FitMode
  onFitChange(fit: FitMode): void
}

export const nextFit = (fit: FitMode): FitMode => fitModes[(fitModes.indexOf(fit) + 1) % fitModes.length] ?? 'fit'

/** For a media element in the middle of a `PlayerFrame`. A canvas that fills the area is stretched, anything else is cropped. */
export function fitLook(fit: FitMode, stretched = false): string {
  if (fit === 'fill') return stretched ? 'size-full object-fill' : 'size-full object-cover'
  return fit === 'fit' ? 'max-h-full max-w-full object-contain' : 'max-w-none shrink-0'
}
