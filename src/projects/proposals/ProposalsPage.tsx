import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ProposalsPage() {
  return <NotYetBuilt title="제안 프로젝트" />
}
