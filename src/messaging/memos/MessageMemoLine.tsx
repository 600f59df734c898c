import { NotYetBuilt } from '~/foundation/not-yet-built'

export interface MessageMemoLineProps {
  memo: string
  canMemo: boolean
  /** The memo was copied a moment ago. */
  copied: boolean
  onCopy(): void
  onEdit(): void
}

export function MessageMemoLine(_props: MessageMemoLineProps) {
  return <NotYetBuilt />
}
