import type { AnnotationShape } from '~/platform/bridge/records'
import { annotationSvgElement } from './annotation-element'

interface AnnotationOverlayProps {
  shapes: AnnotationShape[]
  /** The size at which the picture is stored, which the marks refer to. */
  width: number
  height: number
}

/** The marks of a picture, over it. */
export function AnnotationOverlay({ shapes, width, height }: AnnotationOverlayProps) {
  if (shapes.length === 0 || width <= 0 || height <= 0) return null
  return (
    <svg viewBox={`0 0 ${width} ${height}`} aria-hidden className="pointer-events-none absolute inset-0 size-full">
      {shapes.map(annotationSvgElement)}
    </svg>
  )
}
