import { errorMessage } from '~/platform/bridge/errors'

/** A toast under the tool's name. */
export type Notify = (text: string, kind?: 'info' | 'success' | 'error') => void

/** The options of a load or an action whose failure is such a toast. */
export const failureTo = (notify: Notify) => ({ onFailure: (failure: unknown) => notify(errorMessage(failure), 'error') })
