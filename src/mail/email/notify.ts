import type { ToastLevel } from '~/foundation/toast/toast'

/** How the mail screens tell an outcome; the main view hands down the plugin's own. Answers the notice's id. */
export type Notify = (text: string, kind?: ToastLevel) => number | undefined
