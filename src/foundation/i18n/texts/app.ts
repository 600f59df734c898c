/**
 * Labels for start-up and direct messages, in both languages.
 */
export const ko = {
  booting: '로딩 중...',
  inbox: '다이렉트 메시지',
  directLabel: 'Direct',
}

export const en: typeof ko = {
  booting: 'Loading...',
  inbox: 'Direct messages',
  directLabel: 'Direct',
}
