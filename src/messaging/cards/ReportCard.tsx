import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { ReportPayload } from '~/platform/bridge/card-records'

export function ReportCard(_props: { report: ReportPayload; onOpen(): void }) {
  return <NotYetBuilt />
}
