/** The options of a `SelectField`, from pairs of value and label. */
export const optionsOf = (entries: Iterable<readonly [value: string | number, label: string]>) =>
  Array.from(entries, ([value, label]) => (
    <option key={value} value={value}>
      {label}
    </option>
  ))
