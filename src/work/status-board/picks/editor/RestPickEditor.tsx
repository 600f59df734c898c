/*
 * Edits a new or an existing pick in a dialog and saves it. The field values live in a draft, from
 * which `bodyOf` derives the trimmed body at each render; that body decides whether the save
 * button is enabled and is what a new pick is created from. Photos arrive through the intake,
 * which writes them into the same draft and shares the one error line with saving. Saving and
 * cancelling both mark the editor as closed, so that a late upload changes nothing.
 */
import { Link, MapPin, Tags } from 'lucide-react'
import { useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { ChoiceCard } from '~/foundation/kit/choices/ChoiceCard'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { FormErrorStrip } from '~/foundation/kit/states/ErrorState'
import { type RestPick, restPickCategories } from '~/platform/bridge/tool-records/rest-picks'
import { isWebAddress, restPickCategoryLabels } from '../labels'
import { newestPick } from '../pick-store'
import { createRestPick, updateRestPick } from '../service'
import { PhotoField } from './PhotoField'
import { bodyOf, formOf } from './pick-form'
import { usePhotoIntake } from './use-photo-intake'

interface RestPickEditorProps {
  /** Null for a new pick. */
  initial: RestPick | null
  /**
   * Called on cancelling only. After a save just `onSaved` is called, and the owner has to take
   * the editor away there.
   */
  onClose(): void
  onSaved(pick: RestPick): void
}

/** Open while mounted, so every opening starts from `initial`. */
export function RestPickEditor({ initial, onClose, onSaved }: RestPickEditorProps) {
  // Each existing pick has a draft under its own key, while all new picks share `rest-pick:new`.
  const draft = useRecordDraft(`rest-pick:${initial?.pick_id ?? 'new'}`, formOf(initial))
  const form = draft.fields
  const [error, setError] = useState<string>()
  // A ref and not state, because an upload begun in an earlier render must read the value of now,
  // not that of its own render.
  const isClosedRef = useRef(false)
  // A photo that arrives after closing is dropped; it would otherwise write into a draft that has
  // been ended.
  const intake = usePhotoIntake((photo) => !isClosedRef.current && draft.change({ photo }), setError)
  const body = bodyOf(form)
  // An edit first fetches the newest pick and then lays the draft's changes over it. If a
  // colleague has changed the area while only the title was edited here, the body carries their
  // area and this title.
  const save = useAction(
    async () => {
      // A blank link has become null in `bodyOf` and passes. A wrong one ends here before any
      // request, with the fields as they were.
      if (body.link && !isWebAddress(body.link)) return setError('링크는 http(s):// 로 시작해야 해요.')
      setError(undefined)
      // An edit is taken whole, so what was left alone goes out as it is by now.
      const saved = await (initial
        ? updateRestPick(initial.pick_id, bodyOf({ ...formOf(await newestPick(initial)), ...draft.changes }))
        : createRestPick(body))
      // Set before the draft ends, so no photo can slip in between.
      isClosedRef.current = true
      draft.end(draft.changes)
      onSaved(saved)
    },
    { onFailure: () => setError('저장에 실패했어요. 잠시 후 다시 시도해 주세요.') },
  )
  // During a save the draft is left alone, so that the text is not lost if the save fails after
  // the dialog has gone.
  const cancel = () => {
    // A save under way may fail.
    if (!save.isBusy) draft.end()
    isClosedRef.current = true
    onClose()
  }
  // Ties a text field to the draft entry of the same name. The event is typed by its shape alone,
  // so the result fits both `TextField` and `TextArea`.
  const field = (key: 'title' | 'area' | 'description' | 'link' | 'tags', label: string) => ({
    'aria-label': label,
    value: form[key],
    onChange: (event: { target: { value: string } }) => draft.change({ [key]: event.target.value }),
  })

  // Saving is barred while a photo uploads, as the pick would go out without it. Title and
  // description are judged after trimming, so blanks alone do not enable the button.
  return (
    <Modal
      open
      size={520}
      title={initial ? '추천 수정' : '새 추천'}
      description="동료들과 좋은 곳을 나눠요"
      bodyClassName="space-y-3 pt-1"
      onClose={cancel}
      footer={
        <>
          <Button onClick={cancel}>취소</Button>
          <Button
            variant="primary"
            busy={save.isBusy}
            disabled={!body.title || !body.description || intake.isUploading}
            onClick={() => save.run()}
          >
            {initial ? '저장' : '추천 올리기'}
          </Button>
        </>
      }
    >
      <DraftNotice draft={draft} />
      <div role="radiogroup" aria-label="종류" className="grid grid-cols-2 gap-2">
        {restPickCategories.map((category) => {
          const { label, hint, Mark } = restPickCategoryLabels[category]
          return (
            <ChoiceCard
              key={category}
              name="pick-category"
              icon={<Mark size={16} />}
              title={label}
              description={hint}
              selected={form.category === category}
              onSelect={() => draft.change({ category })}
            />
          )
        })}
      </div>
      <PhotoField photo={form.photo} intake={intake} onRemove={() => draft.change({ photo: null })} />
      <div className="grid grid-cols-[minmax(0,2fr)_minmax(0,1fr)] gap-2">
        <TextField autoFocus {...field('title', '이름')} maxLength={80} placeholder="이름 — 예: 진미평양냉면" />
        <TextField {...field('area', '지역')} maxLength={40} placeholder="지역" startElement={<MapPin size={16} />} />
      </div>
      <TextArea {...field('description', '설명')} maxLength={2000} rows={4} placeholder={restPickCategoryLabels[form.category].question} />
      <TextField
        {...field('link', '링크')}
        maxLength={500}
        inputMode="url"
        placeholder="링크 (선택) — 네이버 지도, 블로그 등 https://…"
        startElement={<Link size={16} />}
      />
      <TextField
        {...field('tags', '태그')}
        placeholder="태그 (선택) — 쉼표로 구분: 주차가능, 아이와함께"
        startElement={<Tags size={16} />}
      />
      {error && <FormErrorStrip text={error} />}
    </Modal>
  )
}
