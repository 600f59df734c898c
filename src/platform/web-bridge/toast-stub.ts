import type { ToastPopup } from '~/platform/bridge/bridge'

const doNothing = () => undefined

/** The notification popup is a window of the desktop host; here nobody opens it. */
export const webToastStub: ToastPopup = {
  ready: doNothing,
  resize: doNothing,
  activate: doNothing,
  closeAll: doNothing,
  onAdd: () => doNothing,
  onDismissIds: () => doNothing,
}
