/**
 * Label and title of the day's work, in both languages.
 */
export const ko = {
  sidebarLabel: '오늘의 업무',
  title: '오늘의 업무',
}

export const en: typeof ko = {
  sidebarLabel: "Today's Work",
  title: "Today's Work",
}
