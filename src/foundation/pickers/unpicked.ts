import { fillPlaceholders } from '~/foundation/i18n/translate'
import { matchesPersonQuery, type PersonLike } from '~/foundation/people-search/person-match'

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

/** The text for `onType`: none where it finds somebody chosen, since picking them again would remove them. */
export const leftToPick = (text: string, chosen: readonly PersonLike[]): string =>
  chosen.some((person) => matchesPersonQuery(text, person)) ? '' : text

/** What to tell instead of saving, where somebody was typed and not picked. */
export const unpickedWarning = (name: string | undefined): string | undefined => name && fillPlaceholders(unpickedText, { name })
