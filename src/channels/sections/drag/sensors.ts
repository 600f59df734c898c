import { KeyboardCode, type KeyboardCoordinateGetter, KeyboardSensor, MouseSensor, TouchSensor, useSensor, useSensors } from '@dnd-kit/core'
import { sortableKeyboardCoordinates } from '@dnd-kit/sortable'
import { canDropOn } from './collision'

/** A long press begins a drag. Whoever moves before that clicks, selects or scrolls. */
const longPress = { activationConstraint: { delay: 220, tolerance: 8 } }

/** Enter opens the channel, so only the space bar picks it up. */
const keyboardCodes = {
  start: [KeyboardCode.Space],
  cancel: [KeyboardCode.Esc],
  end: [KeyboardCode.Space, KeyboardCode.Enter, KeyboardCode.Tab],
}

/** The arrow keys go from one possible target to the next. */
const coordinateGetter: KeyboardCoordinateGetter = (event, { context, ...step }) => {
  const { active, droppableContainers } = context
  if (!active) return
  const targets = Object.assign(Object.create(droppableContainers), {
    getEnabled: () => droppableContainers.getEnabled().filter(({ id }) => canDropOn(active.id, id)),
  })
  return sortableKeyboardCoordinates(event, { ...step, context: { ...context, droppableContainers: targets } })
}

export const useDragSensors = () =>
  useSensors(
    useSensor(MouseSensor, longPress),
    useSensor(TouchSensor, longPress),
    useSensor(KeyboardSensor, { coordinateGetter, keyboardCodes }),
  )
