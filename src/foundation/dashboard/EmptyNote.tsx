/** Stands in place of a chart that has no data. */
export function EmptyNote({ text }: { text: string }) {
  return <p className="py-8 text-center text-muted text-small">{text}</p>
}
