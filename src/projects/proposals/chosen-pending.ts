import { createUserStore } from '~/foundation/store/user-change'

/** The pending proposal that was chosen on the dashboard, for the list of pending projects to open. */
export const chosenPending = createUserStore<{ code: string | undefined }>(() => ({ code: undefined }))
