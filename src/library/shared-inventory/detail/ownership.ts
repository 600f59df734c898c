import { useAppStore } from '~/foundation/store/app-store'
import type { LibraryItem } from '~/platform/bridge/tool-records/library'

/** Only its owner may rename, tag, publish and delete an item. */
export function useIsMine({ owner_user_tag }: Pick<LibraryItem, 'owner_user_tag'>): boolean {
  const myTag = useAppStore(({ settings }) => settings?.user_tag)
  return !myTag || owner_user_tag === myTag
}
