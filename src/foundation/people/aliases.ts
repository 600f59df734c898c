import { readLocalRecord, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import { usePeopleFields } from './profiles'

const storageKey = 'parlora.user-aliases.v1'

function storedAliases(owner: string): Record<string, string> {
  const aliases = readLocalRecord(storageKey)[owner]
  if (typeof aliases !== 'object' || aliases === null) return {}
  return Object.fromEntries(Object.entries(aliases).filter((entry): entry is [string, string] => typeof entry[1] === 'string'))
}

/** Shows the names that this signed-in user gave to others; null when nobody is signed in. */
export function setAliasOwner(tag: string | null): void {
  const owner = tag || null
  if (useAppStore.getState().aliasOwner === owner) return
  useAppStore.setState({ aliasOwner: owner, aliases: owner ? storedAliases(owner) : {} })
}

// What another window has stored.
globalThis.addEventListener?.('storage', ({ key }) => {
  const owner = useAppStore.getState().aliasOwner
  if (owner && (key === storageKey || key === null)) useAppStore.setState({ aliases: storedAliases(owner) })
})

/** Saves the signed-in user's own name for somebody else; an empty one removes it. */
export function setUserAlias(tag: string, alias: string | null): void {
  const owner = useAppStore.getState().aliasOwner
  if (!owner || !tag || tag === owner) return
  const aliases = storedAliases(owner)
  const text = alias?.trim()
  if (text) aliases[tag] = text
  else delete aliases[tag]
  writeLocal(storageKey, JSON.stringify({ ...readLocalRecord(storageKey), [owner]: aliases }))
  useAppStore.setState({ aliases })
}

export function useUserAlias(tag: string | null | undefined): string | undefined {
  return usePeopleFields((state) => (tag ? entryOf(state.aliases, tag) : undefined))
}
