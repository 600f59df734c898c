import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'

/** The options of a `useAction` or `useLoad` whose failure is told under the tool's name. */
export const tellsFailure = (ctx: PluginContext) => ({ onFailure: (failure: unknown) => ctx.notify(errorMessage(failure), 'error') })
