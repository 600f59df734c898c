import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ToastStackWindow() {
  return <NotYetBuilt />
}
