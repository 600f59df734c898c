export const smallCapitals = 'text-caption text-muted uppercase tracking-[0.06em]'

/** A small line that names what stands beside it; nothing without a text. */
export function Caption({ text }: { text: string }) {
  return text && <p className={smallCapitals}>{text}</p>
}
