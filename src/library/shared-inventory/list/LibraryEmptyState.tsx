/*
 * Fills the place of an empty list with a message that fits the reason: a search without matches,
 * or a scope with nothing in it. The upload button appears in the user's own scope alone.
 */
import { Library, SearchX, Upload } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { type LibraryScope, libraryScopes } from '../labels'

interface LibraryEmptyStateProps {
  scope: LibraryScope
  /** There is something, but none of it matches. */
  isSearching: boolean
  onUpload(): void
}

export function LibraryEmptyState({ scope, isSearching, onUpload }: LibraryEmptyStateProps) {
  // Checked first, so a failed search does not claim that the scope is empty.
  if (isSearching) return <EmptyState icon={<SearchX />} title="검색 결과가 없습니다" />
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
