/*
 * Shows the form that names a new section, gives it an icon and creates it. Both values live in a
 * draft under 'new-section', which the field, the icon picker and the create action share. Enter
 * and the button start the same action, which ends the draft and closes the form once the section
 * is created.
 */
import { Shapes } from 'lucide-react'
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { SidebarIcon } from '~/channels/sidebar/rows/SidebarIcon'
import { SidebarIconPicker } from '~/channels/sidebar/rows/SidebarIconPicker'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { useEscape } from '~/foundation/kit/layers/keys'
import { usePressOutside } from '~/foundation/kit/layers/press-outside'
import { MenuPanel } from '~/foundation/kit/popups/Menu'
import { createSection, useSections } from './section-list'

/**
 * Case and outer spaces don't tell names apart: ' Work ' and 'work' are the same.
 */
const sameName = (name: string) => name.trim().toLowerCase()

const emptySection: { name: string; icon: string | null } = { name: '', icon: null }

/** Below the channels, for a new section's name and icon. */
export function NewSectionForm({ onClose }: { onClose(): void }) {
  const [section, setSection, endDraft] = useDraft('new-section', emptySection)
  const { name, icon } = section
  const [iconButton, setIconButton] = useState<Element | null>(null)
  const field = useRef<HTMLInputElement>(null)
  const form = useRef<HTMLDivElement>(null)
  // Given onClose and not cancel, so this way of closing doesn't end the draft here.
  const holdOpen = usePressOutside(true, null, onClose)
  // While there is no section list, no name counts as taken.
  const isTaken = (useSections() ?? []).some((section) => sameName(section.name) === sameName(name))
  // A blank name only disables creating, whereas a taken one also brings up the field's warning.
  const canCreate = name.trim() !== '' && !isTaken
  // The form stands at the end of the list, and its warning makes it taller.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useLayoutEffect(() => {
    // Newer browsers answer with a promise, which React would take for the effect's clean-up.
    void form.current?.scrollIntoView({ block: 'nearest' })
  }, [isTaken])
  const { run: create, isBusy } = useAction(
    async () => {
      // Has to come first: if it throws, the two steps below are skipped, and the form stays open
      // with its draft.
      await createSection(name, icon)
      // This is the section of the same render as the name and icon just sent.
      endDraft(section)
      onClose()
    },
    { errorTitle: '섹션을 만들지 못했습니다' },
  )
  const cancel = () => {
    // While a creation runs, the draft is left to it: success ends the draft, and after a failure
    // the name and icon are still there although the form was closed.
    if (!isBusy) endDraft()
    onClose()
  }
  useEscape(true, cancel)
  const createOnEnter = (event: KeyboardEvent) => {
    // The key doesn't pass through the button, so its disabled state wouldn't stop a blank or
    // taken name.
    if (isEnter(event) && canCreate) void create()
  }
  const chooseIcon = (value: string | null) => {
    // Changes the draft as it is now, so the name is carried over. Clearing comes through here
    // too, with null.
    setSection((held) => ({ ...held, icon: value }))
    setIconButton(null)
    // Enter is listened for on the name field alone, so with the focus back there it can create at
    // once.
    field.current?.focus()
  }
  return (
    <div ref={form} onPointerDownCapture={holdOpen} className="mx-1 mt-1 space-y-2 rounded-8 border border-line bg-sheet p-2">
      <div className="flex items-start gap-1.5">
        <IconButton
          label="아이콘 선택"
          aria-haspopup="menu"
          aria-expanded={iconButton !== null}
          onClick={(event) => setIconButton(iconButton ? null : event.currentTarget)}
        >
          {icon ? <SidebarIcon value={icon} /> : <Shapes />}
        </IconButton>
        {iconButton && (
          <MenuPanel
            anchor={iconButton}
            onClose={() => setIconButton(null)}
            placement="top-start"
            label="아이콘 선택"
            className="w-[226px]"
          >
            <SidebarIconPicker value={icon} onPick={chooseIcon} onClear={() => chooseIcon(null)} />
          </MenuPanel>
        )}
        <TextField
          ref={field}
          autoFocus
          aria-label="섹션 이름"
          placeholder="섹션 이름"
          maxLength={60}
          value={name}
          onChange={(event) => setSection((held) => ({ ...held, name: event.target.value }))}
          onKeyDown={createOnEnter}
          error={isTaken ? '이미 같은 이름의 섹션이 있어요' : undefined}
          className="min-w-0 flex-1"
        />
      </div>
      <div className="flex justify-end gap-1">
        <Button variant="plain" size="small" onClick={cancel}>
          취소
        </Button>
        <Button variant="primary" size="small" busy={isBusy} disabled={!canCreate} onClick={create}>
          만들기
        </Button>
      </div>
    </div>
  )
}
