import { type ComponentProps, useId } from 'react'

interface FloatingLabelInputProps extends Omit<ComponentProps<'input'>, 'placeholder' | 'className' | 'id'> {
  label: string
}

/** A text field whose label lies inside while it is empty, and moves above the text when there is some or is about to be. */
export function FloatingLabelInput({ label, ...input }: FloatingLabelInputProps) {
  const id = useId()
  return (
    <div className="field relative h-11 px-3">
      <input
        {...input}
        id={id}
        placeholder=" "
        className="peer h-full min-w-0 flex-1 bg-transparent pt-4 text-reading outline-none narrow:text-[16px]"
      />
      <label
        htmlFor={id}
        className="pointer-events-none absolute top-1 left-3 text-caption text-muted transition-all peer-placeholder-shown:top-3 peer-placeholder-shown:font-normal peer-placeholder-shown:text-base peer-focus:top-1 peer-focus:font-medium peer-focus:text-caption"
      >
        {label}
      </label>
    </div>
  )
}
