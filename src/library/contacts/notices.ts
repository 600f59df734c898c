import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'

export type Notify = PluginContext['notify']

/** The options of an action or a load whose failure is told behind `prefix`. */
export const failsWith = (notify: Notify, prefix: string) => ({
  onFailure: (failure: unknown) => notify(prefix + errorMessage(failure), 'error'),
})
