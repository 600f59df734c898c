/**
 * Title, private badge and archived notice of a channel, in both languages.
 */
export const ko = {
  title: '채널 정보',
  badgePrivate: '비공개',
  archivedComposerNotice: '보관된 채널입니다. 읽기 전용이며 새 메시지를 보낼 수 없습니다.',
}

export const en: typeof ko = {
  title: 'Channel info',
  badgePrivate: 'Private',
  archivedComposerNotice: 'This channel is archived. It is read-only — you cannot send new messages.',
}
