import { useEffect, useRef, useState } from 'react'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { drawLabel, labelDots } from '../drawing/render'
import type { LabelScene } from '../scene/label-scene'

interface Order {
  canvas: HTMLCanvasElement
  scene: LabelScene
  dither: string | undefined
}

/** Draws one label at a time. Of those that come meanwhile only the last counts, so a drag is followed as fast as the machine can. */
function createPainter(): (order: Order) => void {
  let latest: Order | undefined
  const paint = oneAtATime(async () => {
    if (!latest) return
    const { canvas, scene, dither } = latest
    const drawn = await drawLabel(scene, dither).catch(() => undefined)
    const surface = canvas.getContext('2d')
    surface?.clearRect(0, 0, canvas.width, canvas.height)
    if (drawn) surface?.drawImage(drawn, 0, 0)
  })
  return (order) => {
    latest = order
    void paint()
  }
}

interface LiveLabelProps {
  scene: LabelScene
  /** Shows the dots that this method would print. */
  dither?: string
}

/** A label while it is edited, dot by dot, as large as the box around it. One that can't be drawn leaves the canvas clear. */
export function LiveLabel({ scene, dither }: LiveLabelProps) {
  const canvasRef = useRef<HTMLCanvasElement>(null)
  const [paint] = useState(createPainter)
  useEffect(() => {
    if (canvasRef.current) paint({ canvas: canvasRef.current, scene, dither })
  }, [scene, dither, paint])
  const { width, height } = labelDots(scene)
  return (
    <canvas
      ref={canvasRef}
      width={width}
      height={height}
      className="pointer-events-none absolute inset-0 size-full [image-rendering:pixelated]"
    />
  )
}
