/*
 * Fills a ZoneHeader for one of the user's sections and supplies its menu. A click on the header
 * folds or opens the section; the menu renames it, changes its icon or view preference, or deletes
 * it after a question. The section comes in as a prop and changes go out through the section list
 * and the preferences, so the only state here is whether the name is being edited and whether the
 * question is being asked.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { updateZoneViewPref, useSidebarPreferences } from '~/channels/sidebar/preferences/preferences'
import { ViewPrefChooser } from '~/channels/sidebar/preferences/ViewPrefChooser'
import { MenuHeading, MoreMenu } from '~/channels/sidebar/rows/MoreMenu'
import { SidebarIcon } from '~/channels/sidebar/rows/SidebarIcon'
import { SidebarIconPicker } from '~/channels/sidebar/rows/SidebarIconPicker'
import { sidebarIconOf } from '~/channels/sidebar/rows/sidebar-icons'
import { ZoneHeader } from '~/channels/sidebar/rows/ZoneHeader'
import { Button } from '~/foundation/kit/buttons/Button'
import { ConfirmButton } from '~/foundation/kit/dialogs/ConfirmButton'
import { MenuItem, MenuSeparator } from '~/foundation/kit/popups/Menu'
import type { SidebarSection } from '~/platform/bridge/core'
import { deleteSection, renameSection, setSectionCollapsed, setSectionIcon } from './section-list'

interface SectionHeaderProps extends Pick<ComponentProps<typeof ZoneHeader>, 'news' | 'dragHandle'> {
  section: SidebarSection
}

export function SectionHeader({ section, news, dragHandle }: SectionHeaderProps) {
  // Held here and not in the menu, which closes before renaming begins. While it is true,
  // ZoneHeader shows the name field in place of the heading and the actions, the menu's button
  // among them.
  const [isRenaming, setIsRenaming] = useState(false)
  // A section without the collapsed field counts as open, so its first toggle sends true. Its news
  // goes to the header only while it is folded.
  const { section_id: id, name, emoji, collapsed = false } = section
  return (
    <ZoneHeader
      label={name}
      open={!collapsed}
      onToggle={() => void setSectionCollapsed(id, !collapsed)}
      news={collapsed ? news : undefined}
      startElement={<SidebarIcon value={emoji} />}
      labelColor={sidebarIconOf(emoji)?.text}
      rename={isRenaming ? { onRename: (next) => void renameSection(id, next), onEnd: () => setIsRenaming(false) } : undefined}
      dragHandle={dragHandle}
      actions={
        <MoreMenu label="섹션 메뉴">
          {(close) => <SectionMenu section={section} onClose={close} onRename={() => setIsRenaming(true)} />}
        </MoreMenu>
      }
    />
  )
}

interface SectionMenuProps {
  section: SidebarSection
  onClose(): void
  onRename(): void
}

function SectionMenu({ section, onClose, onRename }: SectionMenuProps) {
  // Belongs to the menu's content, so a menu mounted anew starts with the delete entry and not
  // with the question.
  const [isAsking, setIsAsking] = useState(false)
  const { section_id: id, name, emoji } = section
  const viewPref = useSidebarPreferences((state) => state.sectionPrefs[id])
  // Closes the menu before the action starts, so a slow change to the section doesn't hold it
  // open.
  const closeAnd = (action: () => unknown) => () => {
    onClose()
    void action()
  }
  // closeAnd only builds a handler, and the last pair of brackets runs it. A picked key and the
  // null of clearing both take this path.
  const setIcon = (icon: string | null) => closeAnd(() => setSectionIcon(id, icon))()
  return (
    <>
      <MenuItem label="이름 변경" icon={<Pencil />} onClick={closeAnd(onRename)} />
      <MenuHeading text="아이콘" />
      <SidebarIconPicker value={emoji} onPick={setIcon} onClear={() => setIcon(null)} />
      <MenuSeparator />
      <ViewPrefChooser preference={viewPref} onChange={(change) => updateZoneViewPref(id, change)} />
      <MenuSeparator />
      {isAsking ? (
        <DeleteQuestion name={name} onConfirm={closeAnd(() => deleteSection(id))} onCancel={() => setIsAsking(false)} />
      ) : (
        <MenuItem label="섹션 삭제" icon={<Trash2 />} danger onClick={() => setIsAsking(true)} />
      )}
    </>
  )
}

interface DeleteQuestionProps {
  name: string
  /**
   * Comes wrapped in closeAnd, so confirming closes the whole menu and then deletes. Cancelling
   * only brings the menu entry back.
   */
  onConfirm(): void
  onCancel(): void
}

/** Takes the place of the menu entry that asks it. */
function DeleteQuestion({ name, onConfirm, onCancel }: DeleteQuestionProps) {
  return (
    <div className="space-y-1 px-2.5 py-1.5">
      <p className="font-semibold text-ink">{`'${name}' 섹션을 삭제할까요?`}</p>
      <p className="text-muted text-small">채널은 '채널(미분류)'로 이동합니다.</p>
      <div className="flex justify-end gap-1 pt-1">
        <Button variant="plain" size="small" onClick={onCancel}>
          취소
        </Button>
        <ConfirmButton variant="danger" size="small" autoFocus onConfirm={onConfirm}>
          삭제
        </ConfirmButton>
      </div>
    </div>
  )
}
