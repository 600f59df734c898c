/**
 * The label for clearing a search, in both languages.
 */
export const ko = {
  clearSearch: '검색어 지우기',
}

export const en: typeof ko = {
  clearSearch: 'Clear search',
}
