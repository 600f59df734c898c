/** A small figure among others. */
export function StatTile({ label, value }: { label: string; value: string }) {
  return (
    <div className="min-w-0 rounded-8 border border-line bg-sunken px-3 py-2">
      <div className="truncate text-caption text-muted">{label}</div>
      <div className="truncate font-bold text-[16px] text-ink leading-6">{value}</div>
    </div>
  )
}
