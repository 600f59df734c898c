import { type TypedValue, useTypedText } from '../fields/typed-value'
import { unreadMark } from './unread-dates'

/** No reason below the field: it would move the button that is being pressed, and the press would miss it. */
const unread = { [unreadMark]: '', 'aria-invalid': true }

/** What the date fields share: a text that can't be read stays, marked, and `requireReadDates` stops the save. */
export function useTypedDate(options: TypedValue<string>) {
  const { input, pick, isUnread } = useTypedText({ ...options, keepsUnread: true })
  return { field: { ...input, ...(isUnread && unread) }, pick }
}
