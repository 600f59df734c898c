export const ko = {
  booting: '로딩 중...',
  inbox: '받은 알림',
  directLabel: 'Direct',
}

export const en: typeof ko = {
  booting: 'Loading...',
  inbox: 'Inbox',
  directLabel: 'Direct',
}
