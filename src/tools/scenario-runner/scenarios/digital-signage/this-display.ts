import { textOf } from '~/platform/bridge/json-fields'
import type { ScenarioStepContext } from '../../scenario'

const signage = () => import('~/signage/digital-signage/api')

/** Makes this PC a display. One that it was before comes back as it was, see `putDisplayBack`. */
export async function pairForTheRun(context: ScenarioStepContext): Promise<string> {
  const { pairThisDevice, signageApi } = await signage()
  const { items } = await signageApi.listDisplays()
  const { _id } = await pairThisDevice('시나리오 검증 화면', 'landscape')
  const former = items.find((display) => display._id === _id)
  context.set('displayId', _id)
  context.set('createdDisplay', !former)
  if (former) {
    const { name, orientation, assignment } = former
    context.set('restoreDisplay', () => signageApi.updateDisplay(_id, { name, orientation, assignment }))
  }
  return _id
}

export async function putDisplayBack(context: ScenarioStepContext): Promise<void> {
  const displayId = textOf(context.get('displayId'))
  const restore = context.get('restoreDisplay')
  if (typeof restore === 'function') await restore()
  else if (displayId && context.get('createdDisplay')) await (await signage()).signageApi.unregisterDisplay(displayId)
}
