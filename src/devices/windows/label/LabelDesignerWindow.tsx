import { NotYetBuilt } from '~/foundation/not-yet-built'

export function LabelDesignerWindow() {
  return <NotYetBuilt title="라벨 디자이너" />
}
