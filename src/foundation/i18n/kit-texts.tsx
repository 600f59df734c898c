/*
 * Keeps the kit's own labels in two languages and hands one set down through a React context.
 * `KitLanguage` takes the window's locale from `I18nContext` and provides the matching set; the
 * nearest one around a component wins. Components read the set with `useKitTexts`, so they need
 * not know the locale.
 */
import { createContext, type ReactNode, useContext } from 'react'
import { I18nContext } from './provider'

const ko = {
  loading: '불러오는 중…',
  notLoaded: '불러오지 못했습니다',
  screenNotLoaded: '화면을 불러오지 못했습니다',
  tryOnceConnected: '서버에 연결되면 다시 시도해 주세요.',
  maybeNewVersion: '새 버전이 나왔을 수 있습니다.',
  screenFailed: '화면을 표시하지 못했습니다',
  rowFailed: '이 항목을 표시할 수 없습니다.',
  retry: '다시 시도',
  refresh: '새로고침',
  close: '닫기',
  cancel: '취소',
  confirm: '확인',
  create: '만들기',
  remove: '삭제',
  saved: '저장됨',
  copy: '복사',
  copied: '복사됨',
  clearSearch: '검색어 지우기',
  resizeHint: '드래그하여 폭 조절 · 더블클릭 시 기본값',
  moveHint: '드래그해서 이동',
  betaHint: '베타 — 정식 출시 전 기능입니다',
  unsavedChanges: '저장하지 않은 변경이 있습니다',
  dropChanges: '변경 버리기',
  overtaken: '그사이 같은 항목이 바뀌었습니다',
  typedText: '입력하던 내용',
  draftOfGone: '대상이 삭제되어 저장할 수 없습니다. 입력하던 내용을 복사해 두세요.',
}

/**
 * Typed after `ko`, so a key added to one language and not to the other does not compile.
 */
const en: typeof ko = {
  loading: 'Loading…',
  notLoaded: 'Could not load',
  screenNotLoaded: 'Could not load this screen',
  tryOnceConnected: 'Try again once the server can be reached.',
  maybeNewVersion: 'There may be a new version.',
  screenFailed: 'Could not show this screen',
  rowFailed: 'This item cannot be shown.',
  retry: 'Try again',
  refresh: 'Refresh',
  close: 'Close',
  cancel: 'Cancel',
  confirm: 'OK',
  create: 'Create',
  remove: 'Delete',
  saved: 'Saved',
  copy: 'Copy',
  copied: 'Copied',
  clearSearch: 'Clear search',
  resizeHint: 'Drag to resize · double-click to reset',
  moveHint: 'Drag to move',
  betaHint: 'Beta — not officially released yet',
  unsavedChanges: 'You have unsaved changes',
  dropChanges: 'Discard changes',
  overtaken: 'This has been changed in the meantime',
  typedText: 'You were typing',
  draftOfGone: 'It has been deleted, so this cannot be saved. Copy what you were typing.',
}

export const kitTexts = { ko, en }
/**
 * The default applies wherever no `KitLanguage` is above, which is why such places stay Korean
 * even when the window is set to English.
 */
const KitTexts = createContext(ko)

/** What the kit says of its own accord: in Korean, as most screens do, but in the window's language within a `KitLanguage`. */
export const useKitTexts = () => useContext(KitTexts)

interface KitLanguageProps {
  /** For a part of it that is not translated. */
  koreanOnly?: boolean
  children: ReactNode
}

/** Around a screen that has its own texts in both languages. */
export function KitLanguage({ koreanOnly = false, children }: KitLanguageProps) {
  // The context is null outside of `I18nProvider`; Korean is used then instead of throwing, unlike
  // in `useT`.
  const locale = useContext(I18nContext)?.locale ?? 'ko'
  return <KitTexts value={koreanOnly ? ko : kitTexts[locale]}>{children}</KitTexts>
}
