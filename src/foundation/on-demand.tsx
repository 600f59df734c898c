import { type ComponentType, createElement, lazy } from 'react'

/** How long a failed load stays failed: until its error is on screen, so that only the user's next try loads again. */
const failureMs = 1000

/** A component whose code is loaded when it is first shown. */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  // React itself would keep a failure for good.
  const loadOnce = () =>
    lazy(async () => {
      try {
        return { default: await load() }
      } catch (failure) {
        setTimeout(() => {
          View = loadOnce()
        }, failureMs)
        throw failure
      }
    })
  let View: ComponentType<Props> = loadOnce()
  return (props) => createElement(View, props)
}
