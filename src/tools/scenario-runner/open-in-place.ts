import { useAppStore } from '~/foundation/store/app-store'

/** The steps lead through the main window, which has to be the one that runs them. */
export const openInPlace = (): void => useAppStore.getState().setCurrentPlugin('scenario-runner')
