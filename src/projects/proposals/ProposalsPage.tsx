import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function ProposalsPage() {
  return <NotYetBuilt title="제안 프로젝트" />
}
