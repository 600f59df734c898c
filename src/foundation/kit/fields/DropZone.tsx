import { type DragEvent, type ReactNode, useState } from 'react'
import { classes } from '~/foundation/kit/classes'

interface DropZoneProps {
  onFiles(files: File[]): void
  /** Covers the frame while files are held over it: what a drop will do. */
  hint: ReactNode
  className: string
  children: ReactNode
}

/** A frame that takes files dropped on it. */
export function DropZone({ onFiles, hint, className, children }: DropZoneProps) {
  const [isDragging, setIsDragging] = useState(false)

  function onDragOver(event: DragEvent) {
    if (!event.dataTransfer.types.includes('Files')) return
    event.preventDefault()
    event.dataTransfer.dropEffect = 'copy'
    setIsDragging(true)
  }

  function onDragLeave(event: DragEvent) {
    const next = event.relatedTarget
    if (!(next instanceof Node && event.currentTarget.contains(next))) setIsDragging(false)
  }

  function onDrop(event: DragEvent) {
    setIsDragging(false)
    const files = [...event.dataTransfer.files]
    if (files.length === 0) return
    event.preventDefault()
    onFiles(files)
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the same files can be added by a button
    <div
      onDragOver={onDragOver}
      onDragLeave={onDragLeave}
      onDrop={onDrop}
      className={classes('relative', className, isDragging && 'border-accent! border-dashed')}
    >
      {children}
      {isDragging && (
        <div className="pointer-events-none absolute inset-0 z-1 flex items-center justify-center gap-2 rounded-[inherit] bg-accent-row/95 font-semibold text-accent-ink">
          {hint}
        </div>
      )}
    </div>
  )
}
