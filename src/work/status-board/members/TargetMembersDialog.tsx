/*
 * Lets the user hide members from the status board and saves the choice as a list of tags. Loading
 * the config fills the local `hidden` list, the row buttons change only that list, and saving
 * merges it with a freshly fetched config before sending it. Hence the config must be loaded
 * before saving is possible. Closing without saving drops the choice along with the component.
 */
import { Eye, EyeOff, Users } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { mergeList } from '~/foundation/edits/merge'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { toast } from '~/foundation/toast/toast'
import type { StatusBoardConfig } from '~/platform/bridge/tool-records/status-board'
import { fetchBoardConfig } from '../service'
import { noDepartment } from './labels'
import { matchesName } from './member-list'

/** Chooses whom the board leaves out. Open while mounted; nothing is sent before "저장". */
export function TargetMembersDialog({ onClose, onSaved }: { onClose(): void; onSaved(): void }) {
  // Tags, not members. It is empty until the config arrives, which looks the same as "nobody
  // hidden"; the save button is therefore off until there is data.
  const [hidden, setHidden] = useState<string[]>([])
  const [query, setQuery] = useState('')
  // Duplicates are removed because the header counts this list: 'a', 'a', 'b' would otherwise read
  // as three hidden members instead of two.
  const config = useLoad('board-config', fetchBoardConfig, { onLoaded: ({ excluded_tags }) => setHidden([...new Set(excluded_tags)]) })
  // Each step waits for the one before. If the fetch or the save fails, neither `onSaved` nor
  // `onClose` is reached, so the dialog stays open with the choice intact for another try.
  const save = useAction(
    async () => {
      // Somebody else may have hidden or shown others meanwhile.
      const newest = await fetchBoardConfig()
      // The arguments are the list as loaded, the list as chosen here, and the list as it is now.
      // Say a and b were hidden, the user shows b and hides c, and somebody else has hidden d: the
      // merge gets [a, b], [a, c] and [a, b, d]. Sending `hidden` alone would lose d.
      await api.statusBoard.saveConfig(mergeList(config.data?.excluded_tags ?? [], hidden, newest.excluded_tags))
      toast('대상 구성원을 저장했습니다', 'success')
      onSaved()
      onClose()
    },
    { errorText: () => '저장 실패 — 권한 또는 네트워크를 확인하세요' },
  )
  // Works on the list React passes in rather than on the rendered `hidden`, so quick clicks in a
  // row build on each other.
  const toggle = (tag: string) => setHidden((tags) => (tags.includes(tag) ? tags.filter((other) => other !== tag) : [...tags, tag]))
  // The search narrows only the rows on display. Members who don't match keep their place in
  // `hidden` and are saved with the rest.
  const found = config.data?.members.filter((member) => matchesName(member, query)) ?? []

  return (
    <Modal
      open
      fromTop
      size="lg"
      icon={<Users size={18} />}
      title="오늘의 업무 대상 구성원"
      description="기본은 전 직원 포함(신규 자동 포함). 테스트·봇·퇴사자 등만 '숨김' 하면 보드·오늘의 에이스·카운트에서 제외됩니다."
      busy={save.isBusy}
      onClose={onClose}
      bodyClassName="flex flex-col gap-2 pt-1"
      footer={
        <>
          <Button disabled={save.isBusy} onClick={onClose}>
            취소
          </Button>
          <Button variant="primary" busy={save.isBusy} disabled={!config.data} onClick={() => save.run()}>
            저장
          </Button>
        </>
      }
    >
      <div className="flex items-center gap-3">
        <SearchField className="min-w-0 flex-1" placeholder="이름 검색" value={query} onSearch={setQuery} />
        {config.data && (
          <p className="text-muted text-small">
            <span className="text-emerald-700">표시 {config.data.members.length - hidden.length}</span> · 숨김 {hidden.length}
          </p>
        )}
      </div>
      <Loaded load={config} errorTitle="대상 구성원을 불러오지 못했습니다.">
        {() =>
          found.length === 0 ? (
            <p className="py-8 text-center text-muted">검색 결과가 없습니다.</p>
          ) : (
            <ul className="max-h-vh-46 min-h-0 divide-y divide-well overflow-y-auto">
              {found.map((member) => (
                <TargetMemberRow key={member.user_tag} member={member} isHidden={hidden.includes(member.user_tag)} onToggle={toggle} />
              ))}
            </ul>
          )
        }
      </Loaded>
    </Modal>
  )
}

interface TargetMemberRowProps {
  /**
   * Taken from the config's own type, so the row follows when the member's shape changes there.
   */
  member: StatusBoardConfig['members'][number]
  isHidden: boolean
  onToggle(tag: string): void
}

/**
 * A component of its own because `useDisplayName` is a hook and can't be called inside the list's
 * `map`.
 */
function TargetMemberRow({ member, isHidden, onToggle }: TargetMemberRowProps) {
  const name = useDisplayName(member.user_tag, member.display_name)
  // The button's label and icon tell the present state, not what a click will do; the tooltip
  // tells both. The click reports only the tag, and the dialog decides which way to flip it.
  return (
    <li className="flex h-13 items-center gap-2.5 pr-1">
      <ProfileAvatar tag={member.user_tag} display={member.display_name} sizeClass="size-8" clickable={false} showPresence={false} />
      <div className="min-w-0 flex-1">
        <p className={classes('truncate font-medium', isHidden ? 'text-muted line-through' : 'text-ink')}>{name}</p>
        <p className="truncate text-muted text-small">{member.department ?? noDepartment}</p>
      </div>
      <Button
        size="small"
        variant={isHidden ? 'plain' : 'secondary'}
        icon={isHidden ? <EyeOff size={14} /> : <Eye size={14} />}
        {...tooltip(isHidden ? '보드에서 숨김 — 클릭해 표시' : '보드에 표시 — 클릭해 숨김')}
        onClick={() => onToggle(member.user_tag)}
      >
        {isHidden ? '숨김' : '표시'}
      </Button>
    </li>
  )
}
