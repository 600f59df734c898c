/**
 * Headings of the sidebar's sections and its empty notice; the title is the same in both
 * languages.
 */
export const ko = {
  title: 'Parlora',
  sectionPinned: '고정 채널',
  sectionChannels: '채널',
  sectionDirect: '다이렉트 메시지',
  noSubscriptions: '구독 중인 채널이 없습니다.',
}

export const en: typeof ko = {
  title: 'Parlora',
  sectionPinned: 'Pinned',
  sectionChannels: 'Channels',
  sectionDirect: 'Direct messages',
  noSubscriptions: 'No subscribed channels.',
}
