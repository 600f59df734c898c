interface NamedOptionsProps {
  /** The entry that stands for none. */
  none: string
  items: readonly { _id: string; name: string }[]
  /** Is offered too when it is no longer among the items, so that the field does not pretend another choice. */
  chosen: string | null
}

/** The entries of a drop-down of records. */
export function NamedOptions({ none, items, chosen }: NamedOptionsProps) {
  return (
    <>
      <option value="">{none}</option>
      {chosen && !items.some(({ _id }) => _id === chosen) && <option value={chosen}>(삭제됨)</option>}
      {items.map(({ _id, name }) => (
        <option key={_id} value={_id}>
          {name}
        </option>
      ))}
    </>
  )
}
