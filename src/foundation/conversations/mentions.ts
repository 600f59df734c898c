import { escapeRegExp } from '~/foundation/text/escape-reg-exp'

/** Whether a text calls the user by tag. */
export const mentionsTag = (text: string, tag: string): boolean => Boolean(tag) && new RegExp(`@${escapeRegExp(tag)}\\b`).test(text)
