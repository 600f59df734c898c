import { Library, Upload } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { type LibraryScope, libraryScopes } from '../labels'

export function LibraryEmptyState({ scope, onUpload }: { scope: LibraryScope; onUpload(): void }) {
  return (
    <EmptyState
      icon={<Library />}
      title={libraryScopes.find(({ key }) => key === scope)?.emptyText ?? ''}
      action={
        scope === 'mine' && (
          <Button icon={<Upload size={14} />} onClick={onUpload}>
            파일 업로드
          </Button>
        )
      }
    />
  )
}
