/*
 * Puts importing and exporting into one modal, as two tabs. The chosen tab is local state and
 * merely decides which panel is hidden. Only the import side gets onChanged, since an export
 * leaves the contacts as they are.
 */
import { useState } from 'react'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { UnderlinedTabs } from '~/foundation/kit/tabs/UnderlinedTabs'
import type { Notify } from '../notices'
import { ExportTab } from './ExportTab'
import { ImportTab } from './ImportTab'

export interface TransferDialogProps {
  onClose(): void
  /** Contacts were added, changed or removed. */
  onChanged(): void
  notify: Notify
}

/**
 * `as const` keeps the keys as literal types, so that they fit the state's 'import' | 'export'.
 */
const tabs = [
  { key: 'import', label: '가져오기' },
  { key: 'export', label: '내보내기' },
] as const

export function ContactsImportExportDialog({ onClose, onChanged, notify }: TransferDialogProps) {
  const [tab, setTab] = useState<'import' | 'export'>('import')
  // Both tabs stay mounted: a preview outlasts a look at the other one.
  return (
    <Modal open title="가져오기 / 내보내기" size={560} bodyClassName="max-h-vh-72" onClose={onClose}>
      <UnderlinedTabs items={tabs} selected={tab} onSelect={setTab} className="mb-4" />
      <div hidden={tab !== 'import'}>
        <ImportTab onChanged={onChanged} notify={notify} />
      </div>
      <div hidden={tab !== 'export'}>
        <ExportTab notify={notify} />
      </div>
    </Modal>
  )
}
