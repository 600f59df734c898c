/**
 * "디자인 (design-a)" for a line that cuts off what is too long, with the key that `tell-apart` gives for the name: where both
 * don't fit, the key has a line of its own.
 */
export const keyedName = (name: string, key: string) =>
  key ? (
    <span className="inline-flex max-w-full flex-wrap items-baseline gap-x-1">
      <span className="truncate">{name}</span> <span className="truncate narrow:text-small">({key})</span>
    </span>
  ) : (
    name
  )
