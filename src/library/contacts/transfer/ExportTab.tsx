/*
 * Lets the user choose a file format and a range, and exports the contacts accordingly. Both
 * choices are local state, read when the button is pressed and handed to exportContacts. Success
 * is told only if that returns a result; a failure is told through failsWith.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactFileFormat } from '~/platform/bridge/tool-records/contacts'
import { scopeChoices } from '../display'
import { failsWith, type Notify } from '../notices'
import { exportContacts } from './export-contacts'

const formats = [
  { key: 'vcf', label: 'vCard (.vcf)' },
  { key: 'csv', label: 'CSV (Excel)' },
] as const

/**
 * 'all' exists only in this tab and is no ContactScope, so it is turned into undefined before the
 * export.
 */
const ranges = [{ key: 'all', label: '전체' }, ...scopeChoices] as const

export function ExportTab({ notify }: { notify: Notify }) {
  const [format, setFormat] = useState<ContactFileFormat>('vcf')
  const [range, setRange] = useState<ContactScope | 'all'>('all')
  const save = useAction(
    async () => {
      const saved = await exportContacts(format, range === 'all' ? undefined : range)
      // Without a result the export ends quietly, with no message of success. `??` keeps a count
      // of 0 in the text and leaves out only a missing one.
      if (saved) notify(`${saved.count ?? ''}건을 내보냈습니다`, 'success')
    },
    { keyOf: () => `${format} ${range}`, ...failsWith(notify, '내보내기 실패: ') },
  )

  return (
    <div className="flex flex-col gap-3">
      <FieldGroup label="파일 형식">
        <SegmentedTabs label="파일 형식" items={formats} selected={format} onSelect={setFormat} />
      </FieldGroup>
      <FieldGroup label="범위">
        <SegmentedTabs label="범위" items={ranges} selected={range} onSelect={setRange} />
      </FieldGroup>
      <Button variant="primary" icon={<Download size={14} />} className="self-end" busy={save.isBusy} onClick={() => save.run()}>
        내보내기
      </Button>
      <p className="text-muted text-small">
        vCard 는 스마트폰·Google·Outlook 에서 바로 가져올 수 있습니다. CSV 는 UTF-8(BOM) 로 저장되어 Excel 에서 한글이 깨지지 않습니다.
      </p>
    </div>
  )
}
