import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { toast } from '~/foundation/toast/toast'
import type { LibraryCollection, LibraryItem } from '~/platform/bridge/tool-records/library'
import { inventoryApi } from '../client'
import { LibraryDialogFrame } from './LibraryDialogFrame'

interface AddDialogProps<Created> {
  onClose(): void
  onCreated(created: Created): void
}

/** When the host makes nothing, the dialog stays open and nothing is said. */
function useCreation<Created>(
  create: () => Promise<Created | undefined>,
  onCreated: (created: Created) => void,
  success: string,
  failure: string,
) {
  const { run, isBusy } = useAction(
    async () => {
      const created = await create()
      if (!created) return
      onCreated(created)
      toast(success, 'success')
    },
    { errorText: () => failure },
  )
  return { onSubmit: run, busy: isBusy }
}

export function AddLinkDialog({ onClose, onCreated }: AddDialogProps<LibraryItem>) {
  const [address, setAddress] = useState('')
  const [title, setTitle] = useState('')
  const create = () => inventoryApi.create({ kind: 'link', title: title.trim() || address, link_url: address.trim() })
  const creation = useCreation(create, onCreated, '링크를 추가했습니다', '링크 추가 실패')
  return (
    <LibraryDialogFrame title="링크 추가" submitLabel="추가" canSubmit={address.trim() !== ''} onClose={onClose} {...creation}>
      <TextField autoFocus aria-label="주소" placeholder="https://…" value={address} onChange={(event) => setAddress(event.target.value)} />
      <TextField aria-label="제목" placeholder="제목(선택)" value={title} onChange={(event) => setTitle(event.target.value)} />
    </LibraryDialogFrame>
  )
}

export function AddNoteDialog({ onClose, onCreated }: AddDialogProps<LibraryItem>) {
  const [title, setTitle] = useState('')
  const [body, setBody] = useState('')
  const create = () => inventoryApi.create({ kind: 'note', title: title.trim() || '메모', body })
  const creation = useCreation(create, onCreated, '메모를 추가했습니다', '메모 추가 실패')
  return (
    <LibraryDialogFrame title="메모 추가" submitLabel="추가" canSubmit={(title + body).trim() !== ''} onClose={onClose} {...creation}>
      <TextField autoFocus aria-label="제목" placeholder="제목" value={title} onChange={(event) => setTitle(event.target.value)} />
      <TextArea rows={5} aria-label="내용" placeholder="내용" value={body} onChange={(event) => setBody(event.target.value)} />
    </LibraryDialogFrame>
  )
}

export function CreateCollectionDialog({ onClose, onCreated }: AddDialogProps<LibraryCollection>) {
  const [name, setName] = useState('')
  const create = () => inventoryApi.collections.create({ name: name.trim() })
  const creation = useCreation(create, onCreated, '컬렉션을 만들었습니다', '컬렉션 생성 실패')
  return (
    <LibraryDialogFrame title="새 컬렉션" submitLabel="만들기" canSubmit={name.trim() !== ''} onClose={onClose} {...creation}>
      <TextField
        autoFocus
        aria-label="컬렉션 이름"
        placeholder="컬렉션 이름"
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
    </LibraryDialogFrame>
  )
}
