import { ProposalsManageView } from './manage/ProposalsManageView'

/** The proposals that wait to be registered in the ERP. */
export function PendingProjectsView() {
  return <ProposalsManageView lifecycle="pending" />
}
