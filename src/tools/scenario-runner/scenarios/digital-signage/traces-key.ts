import { readLocalList } from '~/foundation/storage/local-storage'

export const tracesKey = 'parlora.signage-scenario.traces'

/** Whether a run has something on the server that is still to be removed. */
export const hasTraces = () => readLocalList(tracesKey).length > 0
