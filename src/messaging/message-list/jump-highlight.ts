import './jump-highlight.css'

const highlightMs = 1500

/** Shows for a moment where a jump has led. */
export function highlightRow(row: Element): void {
  row.classList.add('msg-jump-highlight')
  setTimeout(() => row.classList.remove('msg-jump-highlight'), highlightMs)
}
