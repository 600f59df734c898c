import { type RefObject, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { canPickFromScreen, pickScreenColor } from './screen-colour'

const isTextEntry = (target: EventTarget | null) =>
  target instanceof HTMLElement && (target.isContentEditable || target.matches('textarea, input:not([type=checkbox], [type=radio])'))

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
    // The settings cover the view, and have keys of their own.
    if (event.key !== ' ' || isTextEntry(event.target) || view.current?.closest('[inert]')) return
    event.preventDefault()
    if (!event.repeat) pick()
  })
  return { pick, isPicking: isBusy, error }
}
