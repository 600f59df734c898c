import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function LabelDesignerWindow() {
  return <NotYetBuilt title="라벨 디자이너" />
}
