import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function StatusBoardPage() {
  return <NotYetBuilt title="오늘의 업무" />
}
