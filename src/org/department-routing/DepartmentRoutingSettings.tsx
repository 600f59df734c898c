import { NotYetBuilt } from '~/foundation/not-yet-built'

export function DepartmentRoutingSettings() {
  return <NotYetBuilt title="부서 라우팅" />
}
