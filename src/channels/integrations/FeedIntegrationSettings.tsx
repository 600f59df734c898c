import { NotYetBuilt } from '~/foundation/not-yet-built'

export function FeedIntegrationSettings() {
  return <NotYetBuilt title="채널 피드 연동" />
}
