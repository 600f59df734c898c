import { useEffect, useState } from 'react'
import { chosenPending } from './chosen-pending'
import { ProposalsManageView } from './manage/ProposalsManageView'

/** The proposals that wait to be registered in the ERP. */
export function PendingProjectsView() {
  const [initialCode] = useState(() => chosenPending.getState().code)
  useEffect(() => chosenPending.setState({ code: undefined }), [])
  return <ProposalsManageView lifecycle="pending" initialCode={initialCode} />
}
