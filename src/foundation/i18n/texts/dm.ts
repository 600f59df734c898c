export const ko = {
  newTitle: '새 다이렉트 메시지',
  searchPlaceholder: '이름·초성(zov)·태그·이메일로 사용자 검색',
  searchHint: '이름이나 초성을 입력하면 사용자를 찾습니다',
  noResults: '일치하는 사용자가 없습니다',
  emptyTitle: '대화를 시작해 보세요',
  emptyDesc: '{name} 님에게 첫 메시지를 보내세요.',
}

export const en: typeof ko = {
  newTitle: 'New direct message',
  searchPlaceholder: 'Search people by name, initials (zov), tag, or email',
  searchHint: 'Type a name or initials to find people',
  noResults: 'No matching people',
  emptyTitle: 'Start the conversation',
  emptyDesc: 'Send your first message to {name}.',
}
