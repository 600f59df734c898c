import { PanelTop, Signature } from 'lucide-react'
import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { errorMessage } from '~/platform/bridge/errors'
import type { MailAccount, MailSignatureBlock } from '~/platform/bridge/tool-records/mail'
import type { Notify } from '../notify'
import { readOutgoingCleaner } from '../outgoing/cleaner'
import { mailApi } from '../service'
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

async function saveBlock(accountId: string, kind: BlockKind, block: MailSignatureBlock) {
  const clean = await readOutgoingCleaner()
  await mailApi().accounts.update(accountId, { [kind]: { ...block, html: clean.html(block.html) } })
  await useMailStore.getState().loadAccounts()
}

const switchNames = ['enabled', 'on_new', 'on_reply'] as const

function BlockEditor({ account, notify, kind }: Required<SignatureHeaderEditorProps>) {
  const { title, placeholder, clearQuestion, note } = signatureKindTexts[kind]
  const stored = account[kind]
  const [switches, setSwitches] = useState({ enabled: stored.enabled, on_new: stored.on_new, on_reply: stored.on_reply })
  const [isEdited, setEdited] = useState(false)
  const [isEmpty, setEmpty] = useState(!stored.html.trim())
  const [area, setArea] = useState<EditableArea>()
  const [wrapper, setWrapper] = useState<HTMLDivElement | null>(null)
  const element = useRef<HTMLDivElement>(null)

  const open = useEffectEvent(() => element.current && setArea(openEditableArea(element.current, stored.html)))
  useLayoutEffect(() => void open(), [])

  const onEdit = () => {
    setEdited(true)
    setEmpty(area?.isEmpty() ?? true)
  }
  const save = useAction(
    async () => {
      if (!area) return
      const html = area.htmlToStore()
      await saveBlock(account.id, kind, { ...switches, html })
      // What was typed meanwhile is still to be saved.
      setEdited(area.htmlToStore() !== html)
      notify(`${title}을 저장했습니다`, 'success')
    },
    { onFailure: (failure) => notify(`${title} 저장 실패: ${errorMessage(failure)}`, 'error') },
  )
  const isChanged = isEdited || switchNames.some((name) => switches[name] !== stored[name])
  const inUse = <Checkbox label="사용" checked={switches.enabled} onChange={(enabled) => setSwitches({ ...switches, enabled })} />

  return (
    <MailSettingsSection title={title} icon={kind === 'header' ? PanelTop : Signature} aside={inUse}>
      <div className="rounded-8 border border-line-strong transition-colors focus-within:border-accent-focus">
        {area && <SignatureTools area={area} clearQuestion={clearQuestion} notify={notify} onEdit={onEdit} />}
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
            onInput={onEdit}
            onBlur={area?.rememberSelection}
            className="stored-mail-html max-h-70 min-h-32.5 overflow-auto px-3 py-2 outline-none"
          />
          {isEmpty && <p className="pointer-events-none absolute inset-x-3 top-2 text-muted text-reading">{placeholder}</p>}
          {area && wrapper && <ImageResizeHandles area={area.element} wrapper={wrapper} onResize={onEdit} />}
        </div>
      </div>
      <div className="flex flex-wrap items-center gap-x-3">
        <span className="text-small text-soft">자동 삽입:</span>
        <Checkbox
          label="새 메일"
          disabled={!switches.enabled}
          checked={switches.on_new}
          onChange={(on_new) => setSwitches({ ...switches, on_new })}
        />
        <Checkbox
          label="답장·전달"
          disabled={!switches.enabled}
          checked={switches.on_reply}
          onChange={(on_reply) => setSwitches({ ...switches, on_reply })}
        />
        <Button className="ml-auto" disabled={!isChanged} busy={save.isBusy} onClick={() => save.run()}>
          저장
        </Button>
      </div>
      <p className="text-muted text-small">{note} 이미지는 발신 시 메일에 함께 담겨(CID) 받는 사람 어디서나 표시됩니다.</p>
    </MailSettingsSection>
  )
}
