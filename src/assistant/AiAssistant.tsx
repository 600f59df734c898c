import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function AiAssistant() {
  return <NotYetBuilt title="AI 도우미" />
}
