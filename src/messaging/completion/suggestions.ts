/**
 * Turns people, channels and fixed due dates into rows of one shape, which hold both what is shown
 * and what is inserted. People arrive already searched and are only ordered and cut here, while
 * channels and dates are matched against the query as substrings, ignoring case.
 */
export interface SuggestionItem {
  /** Unique within the list. */
  key: string
  /** What is inserted after the trigger. */
  value: string
  label: string
  sublabel?: string
}

export interface SuggestedUser {
  user_tag: string
  display_name: string | null
}

export interface SuggestedChannel {
  slug: string
  name: string
}

/**
 * Limits the search request as well as the lists of people and channels.
 */
export const maxSuggestions = 10

const deadlineSuggestions = [
  ['오늘', '오늘 (18:00)'],
  ['내일', '내일 (18:00)'],
  ['모레', '모레 (18:00)'],
  ['월', '오는 월요일'],
  ['화', '오는 화요일'],
  ['수', '오는 수요일'],
  ['목', '오는 목요일'],
  ['금', '오는 금요일'],
  ['토', '오는 토요일'],
  ['일', '오는 일요일'],
].map(([value = '', label = '']): SuggestionItem => ({ key: value, value, label }))

const holds = (query: string) => {
  const wanted = query.toLowerCase()
  return (text: string) => text.toLowerCase().includes(wanted)
}

/** People with a full tag first, since commands need that form. */
export function suggestUsers(users: SuggestedUser[]): SuggestionItem[] {
  // Split before the cut, so short tags are dropped first. Each group keeps its order.
  const [full, short] = [users.filter((user) => user.user_tag.includes('@')), users.filter((user) => !user.user_tag.includes('@'))]
  return [...full, ...short].slice(0, maxSuggestions).map(({ user_tag, display_name }) => ({
    key: user_tag,
    value: user_tag,
    label: display_name ?? user_tag,
    sublabel: display_name === null ? undefined : user_tag,
  }))
}

export function suggestChannels(channels: SuggestedChannel[], query: string): SuggestionItem[] {
  const matches = holds(query)
  // An empty query matches every channel, so a bare "#" lists the first ten.
  return channels
    .filter(({ slug, name }) => matches(slug) || matches(name))
    .slice(0, maxSuggestions)
    .map(({ slug, name }) => ({ key: slug, value: slug, label: name, sublabel: `#${slug}` }))
}

export function suggestDeadlines(query: string): SuggestionItem[] {
  const matches = holds(query)
  // Labels count too: "일" finds 내일 and all seven weekdays, eight rows in the list's order.
  return deadlineSuggestions.filter(({ value, label }) => matches(value) || matches(label))
}
