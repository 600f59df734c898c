/*
 * Lets a manager pick items from team members' reports and hands the picked ones to the parent.
 * What is stored is the set of keys left out, not those chosen, so everything starts out selected.
 * Rows report their toggles through `choose`, and the count, the button and the final import are
 * all worked out from that same set.
 */
import { Users } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import type { Load } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ReportSections } from '../model/report'
import { TeamMemberReportRow } from './TeamMemberReportRow'
import { type ImportMember, importedItems, offersOf } from './team-import'

interface ImportTeamReportsDialogProps {
  period: string
  /** Undefined until they are known. */
  members: readonly ImportMember[] | undefined
  /** Where the members come from. */
  load: Pick<Load<unknown>, 'error' | 'reload'>
  /**
   * Gets the chosen items by section, together with the tags that importedItems returns for them.
   */
  onImport(items: ReportSections, tags: string[]): void
  onClose(): void
}

/**
 * One shared empty set, typed as read-only because it stands for the untouched choice each time.
 */
const nothing: ReadonlySet<string> = new Set()

export function ImportTeamReportsDialog({ period, members: loaded, load, onImport, onClose }: ImportTeamReportsDialogProps) {
  const members = loaded ?? []
  // Everything is chosen anew when the members or their reports change, but not when the same ones are merely loaded again.
  const version = JSON.stringify(members.map(({ user_tag, report }) => [user_tag, report?.updated_at]))
  // The choice remembers the version it was made for.
  const [choice, setChoice] = useState({ version, leftOut: nothing })
  // A choice made for another version is ignored in this very render, so no effect is needed to
  // reset it and old keys never show for a moment.
  const leftOut = choice.version === version ? choice.leftOut : nothing
  // With 5 items on offer and 2 of them left out, the button reads 3; at 0 it is disabled.
  const chosenCount = members.flatMap(offersOf).filter(({ key }) => !leftOut.has(key)).length

  // Takes several keys at once, so a row can switch a group of items in one step. Choosing removes
  // keys from the set and leaving out adds them; a key added twice is held once.
  const choose = (keys: string[], isChosen: boolean) =>
    setChoice({ version, leftOut: new Set(isChosen ? [...leftOut].filter((key) => !keys.includes(key)) : [...leftOut, ...keys]) })

  // Hands over the items before closing, while the members and the choice are still at hand.
  const importChosen = () => {
    const { items, tags } = importedItems(members, leftOut)
    onImport(items, tags)
    onClose()
  }

  return (
    <Modal
      open
      size="lg"
      title="팀원 보고 가져오기"
      description={`${period} · ${members.filter(({ report }) => report).length}/${members.length}명 제출. 가져올 항목 선택`}
      onClose={onClose}
      footer={
        <>
          <Button onClick={onClose}>취소</Button>
          <Button variant="primary" disabled={chosenCount === 0} onClick={importChosen}>
            {chosenCount}개 가져오기
          </Button>
        </>
      }
    >
      {!loaded && load.error === undefined && <Loading text="팀원 정보 로딩 중…" />}
      {!loaded && <LoadFailure load={load} />}
      {loaded?.length === 0 && <EmptyState icon={<Users size={20} />} title="관리하는 팀에서 아직 아무도 주간보고를 제출하지 않았습니다" />}
      {members.length > 0 && (
        <ul key={version} className="max-h-vh-60 divide-y divide-line overflow-y-auto">
          {members.map((member) => (
            <TeamMemberReportRow key={member.user_tag} member={member} leftOut={leftOut} onChoose={choose} />
          ))}
        </ul>
      )}
    </Modal>
  )
}
