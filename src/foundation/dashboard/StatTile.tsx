/** A small figure among others. A long sum is written smaller, never cut. */
export function StatTile({ label, value }: { label: string; value: string }) {
  // A bold digit is some 0.6 of the font's size wide.
  const fontSize = `min(16px, ${(160 / value.length).toFixed(1)}cqi)`
  return (
    <div className="@container min-w-0 rounded-8 border border-line bg-sunken px-3 py-2">
      <div className="truncate text-caption text-muted">{label}</div>
      <div className="truncate font-bold text-ink leading-6" style={{ fontSize }}>
        {value}
      </div>
    </div>
  )
}
