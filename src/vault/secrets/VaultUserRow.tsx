import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { FoundPersonRow } from '~/foundation/people-search/FoundPersonRow'
import type { VaultUser } from '~/platform/bridge/tool-records/passwords'

interface VaultUserRowProps {
  user: VaultUser
  query: string
  /** Why somebody without a vault can't be chosen; left out where that does not matter. */
  needsVault?: string
  onPick(): void
}

/** Somebody to share with. */
export function VaultUserRow({ user, query, needsVault, onPick }: VaultUserRowProps) {
  const isBarred = needsVault !== undefined && user.hasVault === false
  return (
    <div {...tooltip(isBarred ? needsVault : undefined)}>
      <FoundPersonRow
        person={{ ...user, avatar_url: null }}
        query={query}
        disabled={isBarred}
        endElement={isBarred && <Tag tone="amber">금고 미설정</Tag>}
        onPick={onPick}
      />
    </div>
  )
}
