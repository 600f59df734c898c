import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function DepartmentRoutingSettings() {
  return <NotYetBuilt title="부서 라우팅" />
}
