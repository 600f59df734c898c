import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ChannelBrowser() {
  return <NotYetBuilt title="채널 둘러보기" />
}
