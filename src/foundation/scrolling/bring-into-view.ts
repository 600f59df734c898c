/** The `ref` of what appears where it may not be seen: at the end of a form that scrolls, or of a full column. */
export const bringIntoView = (element: HTMLElement | null): void => element?.scrollIntoView({ block: 'nearest' })
