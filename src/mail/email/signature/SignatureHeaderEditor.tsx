/*
 * Edits one block of a mail account, its signature or header, as a draft that is merged into the
 * account on saving. The text lives twice: in the editable element, which the browser changes, and
 * in the draft's html, which gets saved. Typing, tools, finished uploads and resizing end in
 * onEdit, which copies the element into the draft; html from elsewhere takes the opposite way
 * through the layout effect. Pictures are uploaded first and enter the draft with the address they
 * were given, so saving waits for them.
 */
import { PanelTop, Signature } from 'lucide-react'
import { type ClipboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { mergeFields } from '~/foundation/edits/merge'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { errorMessage } from '~/platform/bridge/errors'
import type { MailAccount, MailSignatureBlock } from '~/platform/bridge/tool-records/mail'
import { bringsText, isPicture, type Picture, uploadPicture } from '../editor/upload-picture'
import { useEndWithDialog } from '../end-with-dialog'
import { accountsChanged } from '../mail-updates'
import type { Notify } from '../notify'
import { readOutgoingCleaner } from '../outgoing/cleaner'
import { isHtmlBodyEmpty } from '../outgoing/plain-text'
import { showPastedUploads } from '../outgoing/upload-images'
import { currentAccount, mailApi } from '../service'
import { MailSettingsSection } from '../settings/MailSettingsSection'
import { useMailStore } from '../store/mail-store'
import { type EditableArea, openEditableArea } from './editable-area'
import { ImageResizeHandles } from './ImageResizeHandles'
import { SignatureTools } from './SignatureTools'
import './stored-html.css'

const signatureKindTexts = {
  signature: {
    title: '발신 서명',
    placeholder: '이름·직함·연락처·로고 이미지를 넣어보세요',
    clearQuestion: '서명 내용을 모두 지울까요?',
    note: '본문 아래에 붙습니다. 답장·전달에서는 인용된 원문 바로 위에 들어갑니다.',
  },
  header: {
    title: '머리글',
    placeholder: '인사말·회사 안내처럼 본문 맨 위에 항상 붙는 내용',
    clearQuestion: '머리글 내용을 모두 지울까요?',
    note: '본문 맨 위에 붙습니다. 머리글과 서명 사이가 실제로 글을 쓰는 자리입니다.',
  },
}

/**
 * The kinds double as the names of the account's fields: account[kind] is read and { [kind]: … }
 * is written, so a new key here needs a field of that name.
 */
type BlockKind = keyof typeof signatureKindTexts

interface SignatureHeaderEditorProps {
  account: MailAccount
  notify: Notify
  kind?: BlockKind
}

/** Edits an account's signature or header. Another account starts it afresh; a refreshed record of the same one does not. */
export function SignatureHeaderEditor({ account, notify, kind = 'signature' }: SignatureHeaderEditorProps) {
  return <BlockEditor key={`${account.id}/${kind}`} account={account} notify={notify} kind={kind} />
}

/** The block is only taken whole: what was changed here goes into it as it is now. */
async function saveBlock(accountId: string, kind: BlockKind, opened: MailSignatureBlock, edited: MailSignatureBlock) {
  // The account is asked for again, since the record this editor was given may have aged while it
  // was open.
  const [clean, account] = await Promise.all([readOutgoingCleaner(), currentAccount(accountId)])
  const block = mergeFields(opened, edited, account[kind])
  // Cleaning comes after the merge, so it also covers html that was taken over from the account.
  await mailApi().accounts.update(accountId, { [kind]: { ...block, html: clean.html(block.html) } })
  accountsChanged.send()
  // Reached only if the update went through. A failure to list the accounts is kept in the store's
  // error and doesn't turn the save into a failed one.
  await useMailStore.getState().loadAccounts()
}

function BlockEditor({ account, notify, kind }: Required<SignatureHeaderEditorProps>) {
  const { title, placeholder, clearQuestion, note } = signatureKindTexts[kind]
  // The key holds kind and account, so the drafts of a signature and a header don't mix.
  const draft = useRecordDraft(`mail-settings:${kind}:${account.id}`, account[kind])
  const { enabled, on_new, on_reply, html } = draft.fields
  const [area, setArea] = useState<EditableArea>()
  const [wrapper, setWrapper] = useState<HTMLDivElement | null>(null)
  const element = useRef<HTMLDivElement>(null)

  /** What the area holds already. */
  const shownHtml = useRef<string>(undefined)
  useLayoutEffect(() => {
    // After an edit the draft's html is what the area already holds. Filling the area again would
    // replace its nodes and lose the caret. At first the ref is undefined, which differs even from
    // an empty text, so the area is opened in any case.
    if (!element.current || shownHtml.current === html) return
    shownHtml.current = html
    setArea(openEditableArea(element.current, html))
  }, [html])

  const onEdit = () => {
    if (!area) return
    showPastedUploads(area.element)
    const edited = area.htmlToStore()
    // Has to be set before the draft changes, or the layout effect would take the edit for new
    // html and open the area again.
    shownHtml.current = edited
    draft.change({ html: edited })
  }
  const pictures = useAction(
    async (taken: Picture[]) => {
      // One after the other, so that the pictures of one run go in in their order.
      for (const picture of taken) {
        const source = await uploadPicture(picture, notify)
        // The editor may have been closed during the upload; then there is nothing left to put the
        // picture in.
        if (!area?.element.isConnected) continue
        // A picture that came within a pasted text has its place already and is settled there, or
        // taken out if the upload gave no address. The others are inserted below.
        if (!area.settleWrittenPicture(picture, source)) {
          if (!source) continue
          const { name } = await picture
          // Takes the caret as it is now, since the writer may have moved on during the upload. If
          // the selection is outside the area, the place remembered earlier stays.
          area.rememberSelection()
          area.insertImage(source, name)
        }
        // Called for each picture, so those that are through are in the draft while the next is
        // still uploading.
        onEdit()
      }
    },
    { overlapping: true },
  )
  /** Left to the browser, they would become part of the text, as addresses that many mail programs don't show. */
  const takePictures = (event: ClipboardEvent) => {
    const files = [...event.clipboardData.files].filter(isPicture)
    // With text in the clipboard the browser does the pasting, and onInput then picks up the
    // pictures written in it.
    if (files.length === 0 || bringsText(event.clipboardData)) return
    event.preventDefault()
    void pictures.run(files)
  }
  const onInput = () => {
    // Comes before onEdit: it marks the pictures as waiting, and marked ones are left out of the
    // html to store. The other way round, a data: address would get into the draft.
    const written = area?.takeWrittenPictures() ?? []
    if (written.length > 0) void pictures.run(written)
    onEdit()
  }
  const save = useAction(
    async () => {
      // A picture on its way isn't in the draft yet, so saving now would store the block without
      // it.
      if (pictures.isBusy) return notify('이미지 업로드가 끝나면 저장할 수 있어요', 'warn')
      await saveBlock(account.id, kind, draft.opened, draft.fields)
      // If saveBlock throws, this is skipped and the draft stays open for another try.
      draft.end(draft.changes)
      notify(`${title}을 저장했습니다`, 'success')
    },
    { onFailure: (failure) => notify(`${title} 저장 실패: ${errorMessage(failure)}`, 'error') },
  )
  // While a save runs, the draft is left to it: it ends the draft if it succeeds and keeps it if
  // it fails.
  useEndWithDialog(() => save.isBusy || draft.end())
  const isChanged = Object.keys(draft.changes).length > 0
  const inUse = <Checkbox label="사용" checked={enabled} onChange={(enabled) => draft.change({ enabled })} />

  return (
    <MailSettingsSection title={title} icon={kind === 'header' ? PanelTop : Signature} aside={inUse}>
      <DraftNotice draft={draft} />
      <div className="rounded-8 border border-line-strong transition-colors focus-within:border-accent-focus">
        {area && <SignatureTools area={area} clearQuestion={clearQuestion} notify={notify} pictures={pictures} onEdit={onEdit} />}
        <div ref={setWrapper} className="relative">
          {/* biome-ignore lint/a11y/useSemanticElements: no form field holds formatted text */}
          <div
            ref={element}
            contentEditable
            role="textbox"
            tabIndex={0}
            aria-multiline
            aria-label={title}
            aria-placeholder={placeholder}
            onInput={onInput}
            onPaste={takePictures}
            onBlur={area?.rememberSelection}
            className="stored-mail-html max-h-70 min-h-32.5 overflow-auto px-3 py-2 outline-none"
          />
          {isHtmlBodyEmpty(html) && <p className="pointer-events-none absolute inset-x-3 top-2 text-muted text-reading">{placeholder}</p>}
          {area && wrapper && <ImageResizeHandles area={area.element} wrapper={wrapper} onResize={onEdit} />}
        </div>
      </div>
      <div className="flex flex-wrap items-center gap-x-3">
        <span className="text-small text-soft">자동 삽입:</span>
        <Checkbox label="새 메일" disabled={!enabled} checked={on_new} onChange={(on_new) => draft.change({ on_new })} />
        <Checkbox label="답장·전달" disabled={!enabled} checked={on_reply} onChange={(on_reply) => draft.change({ on_reply })} />
        <Button className="ml-auto" disabled={!isChanged} busy={save.isBusy} onClick={() => save.run()}>
          저장
        </Button>
      </div>
      <p className="text-muted text-small">{note} 이미지는 발신 시 메일에 함께 담겨(CID) 받는 사람 어디서나 표시됩니다.</p>
    </MailSettingsSection>
  )
}
