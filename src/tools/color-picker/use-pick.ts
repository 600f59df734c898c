import { type RefObject, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { isOnControl } from '~/foundation/geometry/pointer-drag'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { canPickFromScreen, pickScreenColor } from './screen-colour'

/** Picking from the screen, by a button or, while the view is in use, by Space. */
export function usePick(view: RefObject<HTMLElement | null>, onPicked: (hex: string) => Promise<unknown>) {
  const [error, setError] = useState<string>()
  const { run, isBusy } = useAction(async () => onPicked(await pickScreenColor()), {
    // The user thought better of it, or what followed the pick failed; the colour itself is taken by then.
    onFailure: () => undefined,
  })
  const pick = () => {
    setError(canPickFromScreen() ? undefined : '이 환경에서 EyeDropper API 를 사용할 수 없습니다.')
    if (canPickFromScreen()) void run()
  }
  useShortcuts((event) => {
    // A focused button or field takes the key itself. The settings cover the view, and have keys of their own.
    if (event.key !== ' ' || isOnControl(event) || view.current?.closest('[inert]')) return
    event.preventDefault()
    if (!event.repeat) pick()
  })
  return { pick, isPicking: isBusy, error }
}
