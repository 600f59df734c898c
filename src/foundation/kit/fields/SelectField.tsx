import { ChevronDown } from 'lucide-react'
import type { ComponentProps, KeyboardEvent } from 'react'
import { classes } from '../classes'
import { Field, type FieldLabels } from './Field'

interface SelectFieldProps extends FieldLabels, ComponentProps<'select'> {
  /** For the list itself. It is as wide as its content, unless this says "w-full" or it has a label, as fields of a form do. */
  className?: string
  /** For a filter: it holds something back, and shows it by its tint. */
  filtering?: boolean
  /**
   * For a choice that is carried out at once: the arrow keys and letters open the list, since they would carry out each entry on
   * the way to the wanted one.
   */
  actsAtOnce?: boolean
}

function openByKey(event: KeyboardEvent<HTMLSelectElement>): void {
  const { key, ctrlKey, metaKey, altKey, currentTarget: list } = event
  const changesChoice = key.length === 1 ? key !== ' ' : /^(Arrow|Page|Home|End)/.test(key)
  const isOpen = CSS.supports('selector(:open)') && list.matches(':open')
  if (!changesChoice || ctrlKey || metaKey || altKey || isOpen || !('showPicker' in list)) return
  event.preventDefault()
  list.showPicker()
}

/** A drop-down list of the platform's own; its options are its children. */
export function SelectField({ label, error, className, filtering = false, actsAtOnce = false, id, ...select }: SelectFieldProps) {
  const fillsWidth = Boolean(label) || className?.split(' ').includes('w-full')
  return (
    <Field label={label} error={error} id={id} className={fillsWidth ? 'w-full' : 'inline-block max-w-full align-middle'}>
      {(attributes) => (
        <div className="relative">
          <select
            onKeyDown={actsAtOnce ? openByKey : undefined}
            {...select}
            {...attributes}
            className={classes(
              'field peer w-full cursor-pointer appearance-none truncate pr-8 disabled:cursor-not-allowed',
              filtering && 'border-accent-line bg-indigo-50 font-medium text-accent-ink',
              className,
            )}
          />
          <ChevronDown
            aria-hidden="true"
            size={16}
            className="pointer-events-none absolute top-1/2 right-2.5 -translate-y-1/2 text-muted peer-disabled:opacity-40"
          />
        </div>
      )}
    </Field>
  )
}
