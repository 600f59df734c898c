import { NotYetBuilt } from '~/foundation/not-yet-built'

export function AiAssistant() {
  return <NotYetBuilt title="AI 도우미" />
}
