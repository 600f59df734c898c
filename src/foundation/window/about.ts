import { createSelectorStore } from '../store/selector-store'

/** Whether the About dialog is open. The shell renders it over whatever asked for it. */
export const useAbout = createSelectorStore(() => ({ isOpen: false }))

export const openAbout = (): void => useAbout.setState({ isOpen: true })
export const closeAbout = (): void => useAbout.setState({ isOpen: false })
