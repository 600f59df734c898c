/** What the parent and the replies have in common. */

export const unknownSender = '알 수 없음'

/** Height from which a text is folded. */
export const foldedTextPx = 220

/** The type of what is read. */
export const readingClass = 'text-reading narrow:text-[15px] narrow:leading-[23px]'
