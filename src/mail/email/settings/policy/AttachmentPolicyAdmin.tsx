/*
 * Lets an administrator edit which attachment extensions are excepted from blocking, and shows the
 * scanner's state and the access log beside it. The policy is loaded once for the section and
 * handed to the list, which edits a draft of the extensions rather than the loaded record. Saving
 * reads the policy again, merges, sends the result and passes the server's answer back up, so the
 * section then shows what was stored. The draft ends only after that, or with the dialog.
 */
import { Shield, ShieldCheck, ShieldOff } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { mergeList } from '~/foundation/edits/merge'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Chip } from '~/foundation/kit/marks/Chip'
import { Tag } from '~/foundation/kit/marks/Tag'
import { errorMessage } from '~/platform/bridge/errors'
import { type AttachmentPolicyConfig, readAttachmentPolicyConfig } from '~/platform/bridge/tool-records/mail-settings'
import { useEndWithDialog } from '../../end-with-dialog'
import type { Notify } from '../../notify'
import { mailApi } from '../../service'
import { MailSettingsSection } from '../MailSettingsSection'
import { AttachmentAudit } from './AttachmentAudit'
import { normalizeExtension } from './extension'

/**
 * Serves both the first load and the fresh read before each save, so the two go through the same
 * reader.
 */
const getConfig = async () => readAttachmentPolicyConfig(await mailApi().admin.getAttachmentConfig())

/** Shows only to those whom the server answers as administrators. */
export function AttachmentPolicyAdmin({ notify }: { notify: Notify }) {
  const { data: config, setData } = useLoad('attachment-policy', getConfig)
  // Also covers the time before the first answer, so the section appears only once the
  // administrator's policy is there.
  if (!config?.admin) return null
  const scanner = (
    <Tag tone={config.clamav_enabled ? 'emerald' : 'slate'}>
      {config.clamav_enabled ? <ShieldCheck size={12} /> : <ShieldOff size={12} />}
      백신 {config.clamav_enabled ? 'ON' : 'OFF'}
    </Tag>
  )
  return (
    <MailSettingsSection title="첨부 보안 (관리자)" icon={Shield} aside={scanner}>
      <p className="text-small text-soft">
        기본 차단(실행·매크로) 형식 중 <b className="font-semibold">예외 허용</b>할 확장자. 신뢰할 때만 추가하세요.
      </p>
      <AllowList config={config} onSaved={setData} notify={notify} />
      <AttachmentAudit />
    </MailSettingsSection>
  )
}

/**
 * onSaved puts the stored policy into the section's loaded data, from which the next config comes.
 */
interface AllowListProps {
  config: AttachmentPolicyConfig
  onSaved(config: AttachmentPolicyConfig): void
  notify: Notify
}

/** Nothing reaches the server before "저장", which keeps what another administrator has changed meanwhile. */
function AllowList({ config, onSaved, notify }: AllowListProps) {
  // Besides the edited fields, the draft remembers the list as it was when opened; the merge on
  // saving needs that as its base.
  const draft = useRecordDraft('mail-settings:attachments', { allowed: config.allow_exts })
  const { allowed } = draft.fields
  const setAllowed = (next: string[]) => draft.change({ allowed: next })
  const [typed, setTyped] = useState('')
  // Worked out on each render, so adding, saving and the warning judge the same reading of the
  // field: "DOCM" gives ".docm", "tar.gz" gives undefined.
  const extension = normalizeExtension(typed)
  // Who goes straight to "저장" means what still stands in the field, too.
  const edited = extension && !allowed.includes(extension) ? [...allowed, extension] : allowed
  const warn = () => notify('확장자 형식이 올바르지 않습니다 (예: .docm)', 'warn')

  // An empty field warns here, while the save button accepts it. An extension already listed
  // leaves the list as it is and merely clears the field, because edited is then the same array as
  // allowed.
  function add() {
    if (!extension) return warn()
    setAllowed(edited)
    setTyped('')
  }

  // A failure at any await skips the lines after it, so draft and typed text survive a failed save
  // and it can be tried again.
  const save = useAction(
    async () => {
      // In browser and phone, a failed read looks like the answer to somebody who is no administrator.
      const newest = await getConfig().catch(() => undefined)
      // A three-way merge: the list at opening, the list here and the list now on the server. Say
      // .docm was there at opening, .xlsm was added here and .pptm elsewhere; comparing both sides
      // with the opening list shows two additions and no removal. If the fresh read brings no
      // administrator's answer, there is nothing to merge with and the list here is sent as it
      // stands.
      const merged = newest?.admin ? mergeList(draft.opened.allowed, edited, newest.allow_exts) : edited
      // Takes the list from the server's answer instead of the one sent; the other fields of the
      // policy stay as they were loaded.
      onSaved({ ...config, allow_exts: readAttachmentPolicyConfig(await mailApi().admin.setAttachmentConfig(merged)).allow_exts })
      draft.end(draft.changes)
      // Clears the field only if it still holds what this save included; text typed while the
      // request was running stays.
      setTyped((now) => (now === typed ? '' : now))
      notify('첨부 화이트리스트를 저장했습니다', 'success')
    },
    { onFailure: (failure) => notify(errorMessage(failure, '저장 실패'), 'error') },
  )
  // A running save is left to end the draft itself, so that the draft still exists should the save
  // fail.
  useEndWithDialog(() => save.isBusy || draft.end())

  return (
    <>
      <DraftNotice draft={draft} />
      <div className="flex min-h-6 flex-wrap items-center gap-1.5">
        {allowed.map((extension) => (
          <Chip
            key={extension}
            text={extension}
            colors="bg-amber-50 text-amber-800"
            removeHint="제거"
            onRemove={() => setAllowed(allowed.filter((other) => other !== extension))}
          />
        ))}
        {allowed.length === 0 && <span className="text-muted text-small">허용 예외 없음</span>}
      </div>
      {config.env_exts.length > 0 && <p className="text-muted text-small">배포 기본(읽기전용): {config.env_exts.join(' ')}</p>}
      <div className="flex gap-2">
        <TextField
          aria-label="허용할 확장자"
          className="w-32"
          placeholder=".docm"
          autoCapitalize="none"
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
          onKeyDown={(event) => isEnter(event) && add()}
        />
        <Button onClick={add}>추가</Button>
        <Button className="ml-auto" busy={save.isBusy} onClick={() => (typed.trim() && !extension ? warn() : void save.run())}>
          저장
        </Button>
      </div>
    </>
  )
}
