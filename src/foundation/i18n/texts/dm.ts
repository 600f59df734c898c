/**
 * Texts for finding a person and starting a conversation.
 */
export const ko = {
  newTitle: '새 다이렉트 메시지',
  searchPlaceholder: '이름·초성(ㄴㄷㄹ)·태그·이메일로 사용자 검색',
  searchHint: '메시지를 보낼 사용자를 검색하세요.',
  noResults: '일치하는 사용자가 없습니다.',
  emptyTitle: '대화를 시작해 보세요',
  emptyDesc: '{name} 님에게 첫 메시지를 보내세요.',
}

/**
 * `{name}` in `emptyDesc` has to stay in both languages, since it is filled in from the caller's
 * parameters.
 */
export const en: typeof ko = {
  newTitle: 'New direct message',
  searchPlaceholder: 'Search people by name, initials (ㄴㄷㄹ), tag, or email',
  searchHint: 'Search for someone to message.',
  noResults: 'No matching users.',
  emptyTitle: 'Start the conversation',
  emptyDesc: 'Send your first message to {name}.',
}
