import { SelectField } from '~/foundation/kit/fields/SelectField'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { SignageAssignment } from '../records'
import { NamedOptions } from './NamedOptions'

const kinds = [
  { key: 'none', label: '미배정' },
  { key: 'playlist', label: '플레이리스트' },
  { key: 'schedule', label: '스케줄' },
] as const

/** While it is being chosen, both ids are kept, so that changing the kind to and fro loses none. */
export const assignmentOf = ({ kind, playlist_id, schedule_id }: SignageAssignment): SignageAssignment => ({
  kind,
  playlist_id: kind === 'playlist' ? playlist_id : null,
  schedule_id: kind === 'schedule' ? schedule_id : null,
})

/** Whether something to play was chosen, where the kind asks for it. */
export const isComplete = ({ kind, playlist_id, schedule_id }: SignageAssignment): boolean =>
  kind === 'none' || Boolean(kind === 'playlist' ? playlist_id : schedule_id)

interface Named {
  _id: string
  name: string
}

interface AssignmentFieldsProps {
  value: SignageAssignment
  onChange(assignment: SignageAssignment): void
  playlists: readonly Named[]
  schedules: readonly Named[]
  /** Of the drop-downs' first entries. */
  placeholders?: { playlist: string; schedule: string }
  /** Each change is carried out as it is made. */
  actsAtOnce?: boolean
}

/** Chooses what a display or a group plays by itself. */
export function AssignmentFields({
  value,
  onChange,
  playlists,
  schedules,
  placeholders = { playlist: '플레이리스트 선택…', schedule: '스케줄 선택…' },
  actsAtOnce,
}: AssignmentFieldsProps) {
  const choose = (kind: SignageAssignment['kind']) => kind !== value.kind && onChange({ ...value, kind })
  return (
    <div className="flex flex-wrap items-center gap-2">
      <SegmentedTabs size="md" label="편성 종류" items={kinds} selected={value.kind} onSelect={choose} />
      {value.kind === 'playlist' && (
        <SelectField
          actsAtOnce={actsAtOnce}
          aria-label="플레이리스트"
          className="min-w-44"
          value={value.playlist_id ?? ''}
          onChange={(event) => onChange({ ...value, playlist_id: event.target.value || null })}
        >
          <NamedOptions none={placeholders.playlist} items={playlists} chosen={value.playlist_id} />
        </SelectField>
      )}
      {value.kind === 'schedule' && (
        <SelectField
          actsAtOnce={actsAtOnce}
          aria-label="스케줄"
          className="min-w-44"
          value={value.schedule_id ?? ''}
          onChange={(event) => onChange({ ...value, schedule_id: event.target.value || null })}
        >
          <NamedOptions none={placeholders.schedule} items={schedules} chosen={value.schedule_id} />
        </SelectField>
      )}
    </div>
  )
}
