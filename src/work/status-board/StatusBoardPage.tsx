import { NotYetBuilt } from '~/foundation/not-yet-built'

export function StatusBoardPage() {
  return <NotYetBuilt title="오늘의 업무" />
}
