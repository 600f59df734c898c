/*
 * Edits a project or creates one in a dialog. The fields live in a draft that `useRecordDraft`
 * keeps under the project's id, and each input writes its change there. Saving trims the texts,
 * hands them to `onSave`, then ends the draft and closes, in that order. Deleting and archiving
 * bypass the form and go straight to the parent's callbacks.
 */
import { Archive, ArchiveRestore } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useIsOpen } from '~/foundation/async/use-is-open'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { ColorChoice } from '~/foundation/kit/choices/ColorChoice'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { type ProjectColor, projectColor } from '../data/project-colors'
import type { VisionProject } from '../data/records'
import { ProjectFormField } from './ProjectFormField'

/** All texts are trimmed; what was left out is empty. */
export interface ProjectForm {
  name: string
  description: string
  color: ProjectColor
  publish_channel: string
}

interface ProjectEditModalProps {
  /** None for a new one. */
  project?: VisionProject
  onClose(): void
  /** The dialog closes when this is done, and stays when it fails. */
  onSave(form: ProjectForm): Promise<void>
  /**
   * This and the next one are offered only if the callback is given and the project exists, so a
   * new project shows neither button.
   */
  onDelete?(): void
  onArchiveToggle?(): void
}

/**
 * The type checks each value but not that the list is complete: a `ProjectColor` left out here
 * still compiles and just can't be chosen.
 */
const colorChoices: { value: ProjectColor; name: string; css: string }[] = [
  { value: 'indigo', name: '남색', css: 'var(--color-indigo-500)' },
  { value: 'emerald', name: '초록', css: 'var(--color-emerald-500)' },
  { value: 'amber', name: '주황', css: 'var(--color-amber-500)' },
  { value: 'rose', name: '빨강', css: 'var(--color-rose-500)' },
  { value: 'sky', name: '하늘', css: 'var(--color-sky-500)' },
  { value: 'violet', name: '보라', css: 'var(--color-violet-500)' },
  { value: 'slate', name: '회색', css: 'var(--color-slate-400)' },
]

/**
 * Missing values become '', so the inputs have a string from the start and stay controlled.
 */
const formOf = (project: VisionProject | undefined): ProjectForm => ({
  name: project?.name ?? '',
  description: project?.description ?? '',
  color: project ? projectColor(project) : 'indigo',
  publish_channel: project?.publish_channel ?? '',
})

export function ProjectEditModal({ project, onClose, onSave, onDelete, onArchiveToggle }: ProjectEditModalProps) {
  // New projects all share the key `vision-project:new`, so it must not be used for two different
  // forms at once.
  const draft = useRecordDraft(`vision-project:${project?.id ?? 'new'}`, formOf(project))
  const { name, description, color, publish_channel: channel } = draft.fields

  // Escape may have closed the dialog meanwhile, and the next one may be open.
  const isOpen = useIsOpen()
  // If `onSave` rejects, the two steps after it are skipped: the draft with the typed text stays,
  // and so does the dialog.
  const saving = useAction(
    async () => {
      // Trimmed only on the way out. Trimming in the change handlers would swallow the space typed
      // between two words.
      await onSave({ name: name.trim(), description: description.trim(), color, publish_channel: channel.trim() })
      // Ends the draft even when the dialog is gone by now, since the text has been saved.
      draft.end()
      if (isOpen()) onClose()
    },
    { errorText: '저장 실패: ' },
  )
  // Can run in the middle of a save, because Escape works then while the cancel button is
  // disabled. The draft is kept in that case: the save may still fail, and the text would be lost
  // with it. If it succeeds, `saving` ends the draft itself. Closing at any other time discards
  // what was typed.
  function close() {
    if (!saving.isBusy) draft.end()
    onClose()
  }
  // A name of spaces only counts as empty. The Enter key in the name field checks this too, as it
  // doesn't go through the disabled button; without it, a second Enter could start another save
  // during the first.
  const canSave = name.trim() !== '' && !saving.isBusy

  // The draft notice is shown for an existing project only, not for a new one.
  return (
    <Modal
      open
      busy={saving.isBusy}
      escapeWhileBusy
      title={project ? '프로젝트 편집' : '새 프로젝트'}
      bodyClassName="flex flex-col gap-4 pt-1"
      onClose={close}
      footer={
        <>
          {project && onDelete && (
            <Button variant="plain-danger" disabled={saving.isBusy} className="mr-auto" onClick={onDelete}>
              삭제
            </Button>
          )}
          <Button disabled={saving.isBusy} onClick={close}>
            취소
          </Button>
          <Button variant="primary" disabled={!canSave} busy={saving.isBusy} onClick={saving.run}>
            {project ? '저장' : '생성'}
          </Button>
        </>
      }
    >
      {project && <DraftNotice draft={draft} />}
      <ProjectFormField
        label="이름"
        required
        autoFocus
        maxLength={80}
        placeholder="예: Parlora 상용화"
        value={name}
        onChange={(event) => draft.change({ name: event.target.value })}
        onKeyDown={(event) => isEnter(event) && canSave && saving.run()}
      />
      <ProjectFormField
        label="설명"
        maxLength={200}
        placeholder="(옵션)"
        hint="간단한 한 줄. 프로젝트 dropdown 에 미리보기로 노출."
        value={description}
        onChange={(event) => draft.change({ description: event.target.value })}
      />
      <FieldGroup label="색상">
        <ColorChoice
          label="색상"
          colors={colorChoices}
          value={color}
          onChange={(chosen) => draft.change({ color: chosen })}
          className="gap-3 px-1 py-1"
        />
      </FieldGroup>
      <ProjectFormField
        label="게재 채널 (옵션)"
        maxLength={80}
        placeholder="예: roadmap"
        hint="비워두면 글로벌 설정 사용. 채널 이름 아니라 slug."
        value={channel}
        onChange={(event) => draft.change({ publish_channel: event.target.value })}
        className="[&_input]:font-mono"
      />
      {project && onArchiveToggle && (
        <Button
          variant="plain"
          disabled={saving.isBusy}
          icon={project.archived ? <ArchiveRestore size={14} /> : <Archive size={14} />}
          className="-ml-3 self-start"
          onClick={onArchiveToggle}
        >
          {project.archived ? '보관 해제' : '보관 (숨김)'}
        </Button>
      )}
    </Modal>
  )
}
