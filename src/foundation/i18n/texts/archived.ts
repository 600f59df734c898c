export const ko = {
  title: '보관된 채널',
  searchPlaceholder: '이름·식별자·설명·태그로 검색',
  clearSearch: '검색어 지우기',
  emptyTitle: '보관된 채널이 없습니다',
  emptyDesc: '채널을 보관하면 여기에서 검색하고 복원할 수 있습니다.',
  noResultsTitle: '검색 결과가 없습니다',
  noResultsDesc: "'{q}' 와 일치하는 보관 채널이 없습니다.",
  detailEmptyTitle: '채널을 선택하세요',
  detailEmptyDesc: '왼쪽에서 보관 채널을 선택하면 상세 정보와 감사 이력을 볼 수 있습니다.',
}

export const en: typeof ko = {
  title: 'Archived channels',
  searchPlaceholder: 'Search by name, id, description, or tag',
  clearSearch: 'Clear search',
  emptyTitle: 'No archived channels',
  emptyDesc: 'When you archive a channel, you can search for and restore it here.',
  noResultsTitle: 'No results',
  noResultsDesc: 'No archived channel matches "{q}".',
  detailEmptyTitle: 'Select a channel',
  detailEmptyDesc: 'Choose an archived channel on the left to see its details and audit history.',
}
