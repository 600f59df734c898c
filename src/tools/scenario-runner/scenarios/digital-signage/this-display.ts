import { listOf } from '~/platform/bridge/json-fields'
import { readDisplay } from '~/signage/digital-signage/records'
import type { ScenarioStepContext } from '../../scenario'
import { noteTrace } from './traces'

/** Makes this PC a display for the run's time. One that it was before comes back as it was. */
export async function pairForTheRun(context: ScenarioStepContext): Promise<string> {
  const { pairThisDevice, signageApi } = await import('~/signage/digital-signage/service')
  // Those of the first try, which may have paired this PC although it failed.
  const before = context.get('displaysBefore') ?? (await signageApi.listDisplays()).items
  context.set('displaysBefore', before)
  const { _id } = await pairThisDevice('시나리오 검증 화면', 'landscape')
  noteTrace(context, { kind: 'display', id: _id, former: listOf(readDisplay)(before).find((display) => display._id === _id) })
  context.set('displayId', _id)
  return _id
}
