/*
 * Lets the user choose which screens a campaign reaches: all, those with certain tags, those in
 * certain groups, or single ones. The kind chosen in the tabs decides which list of choices
 * appears below. Nothing is stored here: each press hands the caller a partial draft with the one
 * field that changed, and the next render shows the result.
 */
import type { ReactNode } from 'react'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { toggled } from '~/foundation/kit/choices/toggled'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { LongList } from '~/foundation/kit/lists/LongList'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { placeOf } from '../displays/display-texts'
import type { CampaignDraft } from './campaign-draft'
import type { CampaignsData } from './load-campaigns'

/**
 * `as const` keeps the keys as literal types, so that the selected one fits the draft's `kind`.
 */
const kinds = [
  { key: 'all', label: '전체' },
  { key: 'tags', label: '태그' },
  { key: 'groups', label: '그룹' },
  { key: 'displays', label: '화면 지정' },
] as const

interface TargetFieldsProps {
  draft: CampaignDraft
  data: Pick<CampaignsData, 'groups' | 'displays' | 'tags'>
  /**
   * Gets only the changed fields; the caller must lay them over the draft and keep the rest.
   */
  onChange(change: Partial<CampaignDraft>): void
}

/** Chooses the screens that a campaign reaches. */
export function TargetFields({ draft, data, onChange }: TargetFieldsProps) {
  // A change of kind leaves the other choices alone: pick two tags, look at the groups, come back,
  // and both tags are still pressed. `bodyOf` empties the lists of the other kinds on saving.
  return (
    <FieldGroup label="타겟 (어느 화면에)">
      <SegmentedTabs size="md" label="타겟 종류" items={kinds} selected={draft.kind} onSelect={(kind) => onChange({ kind })} />
      {draft.kind === 'tags' && (
        <Choices none="등록된 태그가 없습니다 (디스플레이 설정에서 태그 부여)">
          {data.tags.map((tag) => (
            <ToggleButton key={tag} pressed={draft.tags.includes(tag)} onClick={() => onChange({ tags: toggled(draft.tags, tag) })}>
              #{tag}
            </ToggleButton>
          ))}
        </Choices>
      )}
      {draft.kind === 'groups' && (
        <Choices none="그룹이 없습니다">
          {data.groups.map(({ _id, name }) => (
            <ToggleButton
              key={_id}
              pressed={draft.groupIds.includes(_id)}
              onClick={() => onChange({ groupIds: toggled(draft.groupIds, _id) })}
            >
              {name}
            </ToggleButton>
          ))}
        </Choices>
      )}
      {draft.kind === 'displays' && <DisplayChoices draft={draft} displays={data.displays} onChange={onChange} />}
    </FieldGroup>
  )
}

/**
 * `children` must be the mapped array alone. With a second child beside it the length would be 2
 * even for an empty list, and the `none` text would not appear.
 */
function Choices({ none, children }: { none: string; children: ReactNode[] }) {
  if (children.length === 0) return <p className="mt-2 text-muted">{none}</p>
  return <div className="mt-2 flex flex-wrap gap-1.5">{children}</div>
}

interface DisplayChoicesProps extends Pick<TargetFieldsProps, 'draft' | 'onChange'> {
  /**
   * Takes its type from what the loader returns, so it follows changes there.
   */
  displays: CampaignsData['displays']
}

/**
 * A display with an empty name is listed by its `device_id`; its id, not the name shown, is what
 * gets toggled.
 */
function DisplayChoices({ draft, displays, onChange }: DisplayChoicesProps) {
  if (displays.length === 0) return <p className="mt-2 text-muted">디스플레이가 없습니다</p>
  return (
    <div className="mt-2 flex h-52 flex-col overflow-hidden rounded-8 border border-line">
      <LongList label="화면" items={displays} itemKey={({ _id }) => _id} focusable={false}>
        {(display) => (
          <Checkbox
            className="w-full px-3 py-1"
            checked={draft.displayIds.includes(display._id)}
            onChange={() => onChange({ displayIds: toggled(draft.displayIds, display._id) })}
            label={
              <>
                <span className="truncate">{display.name || display.device_id}</span>
                <span className="ml-auto shrink-0 text-muted text-small">{placeOf(display)}</span>
              </>
            }
          />
        )}
      </LongList>
    </div>
  )
}
