import type { ReactNode } from 'react'

interface RisingProps {
  /** In seconds after the slide has appeared. */
  after: number
  className?: string
  children: ReactNode
}

/** A part of a slide that rises into its place. */
export function Rising({ after, className, children }: RisingProps) {
  return (
    <div className={className} style={{ animation: `slide-rise 0.5s cubic-bezier(0.16, 0.84, 0.44, 1) ${after}s backwards` }}>
      {children}
    </div>
  )
}
