import { fillPlaceholders } from '~/foundation/i18n/translate'

export const unpickedText = "'{name}' 은(는) 선택되지 않았습니다. 목록에서 고르거나 검색어를 지우세요"

/**
 * What stands in each search of a form since the last pick there, as the pickers' `onType` tells it.
 *
 *   const [searches] = useState(createSearches)
 */
export function createSearches() {
  const typed = new Map<string, string>()
  return {
    note: (field: string, text: string) => void typed.set(field, text.trim()),
    /** Whoever was typed and not picked: a save would leave them out without a word. */
    unpicked: () => [...typed.values()].find(Boolean),
  }
}

/** What to tell instead of saving, where somebody was typed and not picked. */
export const unpickedWarning = (name: string | undefined): string | undefined => name && fillPlaceholders(unpickedText, { name })
