import { fillPlaceholders } from '~/foundation/i18n/translate'

/** What stands in each search of a form since the last pick there. */
type Searched = Readonly<Record<string, string>>

export const unpickedText = "'{name}' 은(는) 선택되지 않았습니다. 목록에서 고르거나 검색어를 지우세요"

/** Whoever was typed and not picked: a save would leave them out without a word. */
export const unpickedName = (searched: Searched): string | undefined =>
  Object.values(searched)
    .map((text) => text.trim())
    .find(Boolean)

/** What to tell instead of saving, where somebody was typed and not picked. */
export function unpickedWarning(searched: Searched): string | undefined {
  const name = unpickedName(searched)
  return name && fillPlaceholders(unpickedText, { name })
}
