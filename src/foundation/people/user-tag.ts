/** "jiwoo.han" of "jiwoo.han@brevant"; empty without a tag. */
export const shortUserTag = (tag: string | null | undefined): string => tag?.split('@')[0] ?? ''
