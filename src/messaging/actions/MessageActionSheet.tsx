import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { MessageActionProps } from './MessageActionBar'

export function MessageActionSheet(_props: MessageActionProps & { onClose(): void }) {
  return <NotYetBuilt />
}
