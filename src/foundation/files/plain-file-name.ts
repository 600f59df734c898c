/**
 * A file name from outside as it is shown. Marks that turn the direction of writing are left out: with one of them a
 * name that ends in "xcod.html" reads as if it ended in "lmth.docx".
 */
export const plainFileName = (name: string): string => name.replace(/\p{Bidi_Control}/gu, '')
