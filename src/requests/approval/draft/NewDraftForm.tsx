/*
 * Holds the form in which an approval document is written, either new or continued from a kept
 * draft. What is typed is stored under the draft key and passes through the pure functions of
 * draft-form, which switch templates, merge AI drafts, check the form and build the request.
 * Saving checks first, then sends, and only then clears the stored text. An AI draft is merged
 * into the newest state of the form, not into the one it was asked for with.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useIsOpen } from '~/foundation/async/use-is-open'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { endDraft, readDraft } from '~/foundation/drafts/drafts'
import { useDraft } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { isSame } from '~/foundation/edits/changed-fields'
import { Button } from '~/foundation/kit/buttons/Button'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { ApprovalDocument } from '~/platform/bridge/tool-records/approvals'
import { ApprovalDialogFrame } from '../ApprovalDialogFrame'
import { AiDraftPanel } from '../ai/AiDraftPanel'
import type { AiDraft } from '../ai/engine/normalize'
import { ApprovalLineEditor } from '../line/ApprovalLineEditor'
import { ReferencePicker } from '../line/ReferencePicker'
import { approvalsChanged, listDocuments, listTemplates } from '../service'
import {
  createRequestOf,
  type DraftAction,
  draftWarning,
  emptyDraftForm,
  formOf,
  hasReplaced,
  valueIn,
  withAiDraft,
  withoutAiDraft,
  withTemplate,
} from './draft-form'
import { ExtraItems } from './ExtraItems'
import { leavesOld, saveOnce } from './save-once'
import { TemplateFieldInput } from './TemplateFieldInput'

interface NewDraftFormProps {
  ctx: PluginContext
  /** Under it what is typed outlives the form. */
  draftKey: string
  /** The sentence of a "/결재" command, from which the form is filled. */
  initialAiText?: string
  /** A kept draft to go on with: saving replaces it. */
  document?: ApprovalDocument
  onClose(): void
  /** The document is saved. */
  onDone(): void
}

export function NewDraftForm({ ctx, draftKey, initialAiText = '', document, onClose, onDone }: NewDraftFormProps) {
  // Handed to saveOnce with each attempt, and cleared together with the typed text.
  const triedKey = `${draftKey}:tried`
  const typed = useRecordDraft(draftKey, document ? formOf(document) : emptyDraftForm)
  const { fields: form, change } = typed
  // The opening sentence is part of the key, so a form opened by another command doesn't get the
  // text left from this one.
  const [sentence, setSentence, endSentence, leftSentence] = useDraft(`${draftKey}:sentence:${initialAiText}`, initialAiText)
  // An AI draft may take a minute, and must know what has been typed by then.
  const latest = useRef(form)
  // It has no dependency list, so it runs after each render and the ref matches the form on
  // screen.
  useLayoutEffect(() => {
    latest.current = form
  })
  const [searches] = useState(createSearches)
  // The form, the sentence and the record of the attempt belong together. If one stayed behind,
  // the next form under this key would start with leftovers.
  const endDrafts = () => {
    typed.end()
    endSentence()
    endDraft(triedKey)
  }
  const own = useLoad('drafted', (box) => listDocuments(box))
  useSubscription(approvalsChanged.listen, own.refresh)
  const { data } = useLoad('templates', listTemplates, {
    onFailure: (failure) => ctx.notify(`양식 조회 실패: ${errorMessage(failure)}`, 'error'),
  })
  const templates = data ?? []
  // With no template chosen, or one that is not in the list, the first one is shown. For an
  // unknown key draftWarning then refuses to save, so the content doesn't go out under the wrong
  // template.
  const template = templates.find(({ key }) => key === form.templateKey) ?? templates[0]

  function applyAiDraft(draft: AiDraft) {
    const before = latest.current
    // `form` belongs to the render that made this function, `before` to the present moment. What
    // differs between them counts as typed meanwhile and wins: a title changed from "A" to "B"
    // stays "B" whatever the draft says.
    const drafted = withAiDraft(before, draft, form)
    change(drafted)
    return {
      isOffered: hasReplaced(before, drafted),
      // Works on the newest form, so corrections made after the draft survive. The ref is written
      // by hand because several undos may run before a render updates it, and each must start from
      // the result of the last.
      undo() {
        // One press may take back several drafts.
        latest.current = withoutAiDraft(latest.current, before, drafted)
        change(latest.current)
      },
    }
  }

  const isOpen = useIsOpen()
  const save = useAction(
    async (action: DraftAction) => {
      // The result is not used, so this can stop the save only by throwing. It has to come before
      // the checks and the request, which read the form.
      requireReadFields()
      const warning = draftWarning(form, template, action)
      if (warning) return ctx.notify(warning, 'warn')
      const unpicked = unpickedWarning(searches.unpicked())
      // A name typed into a picker but never picked is not in the form. That stops a submission,
      // where the person would be missing, but not a draft that can still be completed.
      if (action === 'submit' && unpicked) return ctx.notify(unpicked, 'warn')
      // Read before the request goes out, to tell afterwards whether someone has typed on in the
      // meantime.
      const sent = readDraft(draftKey)
      await saveOnce(createRequestOf(form, template, action), triedKey, own.data, document?._id)
      // A shortcut to a channel leaves the form, and what it holds may have been gone on with since.
      if (isOpen() || isSame(readDraft(draftKey), sent)) endDrafts()
      // By now the new document is saved, so an old one that remains is worth a warning but
      // doesn't undo the success.
      if (document && (await leavesOld(document._id))) {
        ctx.notify('이전 임시저장 문서가 남아 있습니다. 기안함에서 삭제하세요.', 'warn')
      }
      ctx.notify(action === 'submit' ? '상신되었습니다' : '임시저장되었습니다', 'success')
      onDone()
    },
    { errorText: '저장 실패: ', errorTitle: ctx.manifest.name },
  )

  // The notice speaks for both the form and the sentence, and discarding from it clears both. The
  // AI panel runs by itself only when a command brought a sentence and no typed form was restored,
  // so restored work isn't drafted over.
  return (
    <ApprovalDialogFrame
      title={document ? '임시저장 문서 수정' : '새 기안'}
      busy={save.isBusy}
      onClose={onClose}
      footer={
        <>
          <Button
            variant="plain"
            disabled={save.isBusy}
            onClick={() => {
              // Cancelling throws the typed text away, whereas closing through the frame calls
              // onClose alone and keeps it for the next time.
              endDrafts()
              onClose()
            }}
          >
            취소
          </Button>
          <Button disabled={save.isBusy} onClick={() => save.run('save')}>
            임시저장
          </Button>
          <Button variant="primary" disabled={save.isBusy} onClick={() => save.run('submit')}>
            상신
          </Button>
        </>
      }
    >
      <DraftNotice draft={{ ...typed, isRestored: typed.isRestored || leftSentence.isRestored, end: endDrafts }} />
      <AiDraftPanel
        ctx={ctx}
        templates={templates}
        disabled={save.isBusy}
        initialText={initialAiText}
        text={sentence}
        onType={setSentence}
        autoRun={initialAiText !== '' && !typed.isRestored}
        forceShow={initialAiText !== ''}
        onApply={applyAiDraft}
      />
      <div className="grid grid-cols-[1fr_2fr] gap-3 narrow:grid-cols-1">
        <SelectField
          label="양식"
          value={template?.key ?? ''}
          onChange={(event) => change(withTemplate(form, template?.key ?? '', event.target.value))}
        >
          {optionsOf(templates.map(({ key, name }) => [key, name]))}
        </SelectField>
        <TextField
          autoFocus
          label="제목"
          placeholder="문서 제목"
          value={form.title}
          onChange={(event) => change({ title: event.target.value })}
        />
      </div>
      {template?.fields.map((field) => (
        <TemplateFieldInput
          key={`${template.key}/${field.key}`}
          field={field}
          value={valueIn(form, field.key)}
          onChange={(value) => change({ values: { ...form.values, [field.key]: value } })}
        />
      ))}
      <ExtraItems items={form.extraItems} onChange={(extraItems) => change({ extraItems })} />
      <FieldGroup label="결재선">
        <ApprovalLineEditor
          ctx={ctx}
          line={form.line}
          onChange={(line) => change({ line })}
          onType={(text) => searches.note('approver', text)}
        />
      </FieldGroup>
      <FieldGroup label="수신참조 (열람만)">
        <ReferencePicker
          references={form.references}
          onChange={(references) => change({ references })}
          onType={(text) => searches.note('reference', text)}
        />
      </FieldGroup>
    </ApprovalDialogFrame>
  )
}
