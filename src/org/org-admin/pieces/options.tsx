/** The options of a `SelectField`, from pairs of value and label. */
export const optionsOf = (entries: Iterable<readonly [value: string, label: string]>) =>
  Array.from(entries, ([value, label]) => (
    <option key={value} value={value}>
      {label}
    </option>
  ))

/** Groups or roles by name, after a first option that stands for none. */
export const slugOptions = (none: string, entries: readonly { slug: string; name: string }[]) =>
  optionsOf([['', none], ...entries.map(({ slug, name }) => [slug, name] as const)])
