/*
 * Offers the ways to find an attendee as tabs and mounts only the selected one, so text typed in a
 * tab is gone after a switch. Every tab gets the same two things: the keys of those already in the
 * list and the callback that adds more. After a pick the parent passes a longer list, and the tabs
 * see the new keys on that render.
 */
import { UserPlus } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { EventAttendee } from '~/platform/bridge/tool-records/calendar'
import { type AttendeeTabProps, attendeeKey } from './attendee'
import { DirectoryAttendeeTab } from './DirectoryAttendeeTab'
import { ExternalAttendeeTab } from './ExternalAttendeeTab'
import { TeamAttendeeTab } from './TeamAttendeeTab'
import { fetchIamTeams } from './teams'

const tabs = [
  { key: 'directory', label: '전체' },
  { key: 'teams', label: '팀별' },
  { key: 'external', label: '직접 입력' },
] as const

interface AttendeePickerDialogProps extends Pick<AttendeeTabProps, 'onAdd'> {
  existing: readonly EventAttendee[]
  onClose(): void
}

/** Stays open after a pick, so that several can be added in a row. */
export function AttendeePickerDialog({ existing, onAdd, onClose }: AttendeePickerDialogProps) {
  const [tab, setTab] = useState<(typeof tabs)[number]['key']>('directory')
  // Undefined while loading and null after a failure both become an empty list, which hides the
  // teams tab. It appears once at least one team has arrived.
  const teams = useLoad('teams', fetchIamTeams).data ?? []
  const picking = { existingKeys: new Set(existing.map(attendeeKey)), onAdd }
  return (
    <Modal open onClose={onClose} size="sm" title="참석자 추가" icon={<UserPlus size={18} />}>
      <div className="flex h-100 flex-col gap-3">
        <SegmentedTabs
          label="찾는 방법"
          size="md"
          className="*:flex-1 *:justify-center"
          items={tabs.filter(({ key }) => key !== 'teams' || teams.length > 0)}
          selected={tab}
          onSelect={setTab}
        />
        {tab === 'directory' && <DirectoryAttendeeTab {...picking} />}
        {tab === 'teams' && <TeamAttendeeTab teams={teams} {...picking} />}
        {tab === 'external' && <ExternalAttendeeTab {...picking} />}
      </div>
    </Modal>
  )
}
