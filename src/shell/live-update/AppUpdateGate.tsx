import { NotYetBuilt } from '~/foundation/not-yet-built'

export interface AppUpdateGateProps {
  /** Only the full-screen gate of a mandatory update, without the banner. */
  gateOnly?: boolean
}

export function AppUpdateGate(_: AppUpdateGateProps) {
  return <NotYetBuilt />
}
