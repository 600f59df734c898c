import { type ActionOptions, useAction } from '~/foundation/async/use-action'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'

/** An action whose failure is a notice under the plugin's name. */
export function useNotifiedAction<Args extends unknown[]>(
  ctx: PluginContext,
  work: (...args: Args) => unknown,
  options?: Pick<ActionOptions<Args>, 'keyOf' | 'overlapping'>,
) {
  return useAction(work, { ...options, onFailure: (failure) => ctx.notify(errorMessage(failure), 'error') })
}
