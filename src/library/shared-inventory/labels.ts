/*
 * Supplies the scope list, kind names and size text that the library's views show. Types and
 * filters are derived from these tables, so a new scope entry also widens LibraryScope.
 */
import { formatBytes } from '~/foundation/format/bytes'
import { libraryDetailKindLabels } from '~/foundation/format/library-items'
import { entryOf } from '~/foundation/store/entry-of'

export const libraryScopes = [
  { key: 'mine', label: '내 보관함', emptyText: '내 보관함이 비어 있습니다.' },
  { key: 'org', label: '회사 공용함', emptyText: '회사 공용함에 공유된 자료가 없습니다.' },
  { key: 'shared', label: '공유받음', emptyText: '공유받은 자료가 없습니다.' },
] as const

export type LibraryScope = (typeof libraryScopes)[number]['key']

/**
 * A kind without a label shows its raw key.
 */
export const kindLabel = (kind: string): string => entryOf(libraryDetailKindLabels, kind) ?? kind

/** Receipts and business cards show under "전체" only. */
export const libraryKindFilters = [
  { key: 'all', label: '전체' },
  ...['file', 'image', 'recording', 'link', 'note'].map((key) => ({ key, label: kindLabel(key) })),
]

/**
 * A missing size counts as 0 and reads "0B".
 */
export const formatItemSize = (bytes = 0): string => formatBytes(bytes, { zero: '0B' })
