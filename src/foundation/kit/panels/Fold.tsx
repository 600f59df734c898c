import type { ReactNode } from 'react'

interface FoldProps {
  title: string
  isOpenAtFirst?: boolean
  className?: string
  children: ReactNode
}

/** What is needed now and then, behind its title. */
export function Fold({ title, isOpenAtFirst, className, children }: FoldProps) {
  return (
    <details open={isOpenAtFirst} className={className}>
      <summary className="w-fit cursor-pointer py-1 font-medium text-small text-soft narrow:py-3">{title}</summary>
      <div className="pt-2">{children}</div>
    </details>
  )
}
