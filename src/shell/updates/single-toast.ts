import { dismissToast, toast, updateToast } from '~/foundation/toast/toast'

/** A notice that takes the place of the one before it. */
export function createSingleToast() {
  let id: number | undefined
  const dismiss = () => {
    if (id !== undefined) dismissToast(id)
    id = undefined
  }
  return {
    /** Also true after the user has closed it: they don't want it back. */
    isOpen: () => id !== undefined,
    show(...notice: Parameters<typeof toast>) {
      dismiss()
      id = toast(...notice)
    },
    rewrite(message: string) {
      if (id !== undefined) updateToast(id, { message })
    },
    dismiss,
  }
}
