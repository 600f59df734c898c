import { type ReactNode, useId } from 'react'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'

interface ReviewFieldProps {
  label: string
  /** Recognition was not sure of the value. */
  low?: boolean
  /** Takes both columns. */
  wide?: boolean
  /** The control, with the id that ties it to the label. */
  children(id: string): ReactNode
}

export function ReviewField({ label, low = false, wide = false, children }: ReviewFieldProps) {
  const id = useId()
  return (
    <div
      className={classes(
        'min-w-0',
        wide && 'col-span-2',
        low && '[&_.field]:bg-amber-50 [&_.field:not(:focus-within,:has([aria-invalid]))]:border-amber-500',
      )}
    >
      <label htmlFor={id} className="mb-1 flex h-4.5 items-center gap-1.5 font-medium text-small text-soft">
        {label}
        {low && <Tag tone="amber">확인필요</Tag>}
      </label>
      {children(id)}
    </div>
  )
}
