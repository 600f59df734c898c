import { NotYetBuilt } from '~/foundation/not-yet-built'

export function IncomingWebhookSettings() {
  return <NotYetBuilt title="연동 (Webhooks)" />
}
