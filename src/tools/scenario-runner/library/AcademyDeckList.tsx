/*
 * Lists the academy's slide decks, each with a button that asks the host to open it in a separate
 * window by its id. What that call returns goes to `reportRefusedWindow`, and a host without
 * `openSlideViewer` yields undefined there.
 */
import { Presentation } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { reportRefusedWindow } from '~/foundation/window/refused-window'
import { academyDeckList } from '~/tools/academy/registry'

/**
 * Has no empty state of its own: `ScenarioLibrary` leaves the section out when there are no decks.
 */
export function AcademyDeckList() {
  return (
    <ul className="divide-y divide-line rounded-8 border border-line">
      {academyDeckList.map(({ id, title, subtitle, slides }) => (
        <li key={id} className="flex items-center gap-3 px-4 py-3">
          <span className="grid size-9 shrink-0 place-items-center rounded-6 bg-indigo-50 text-indigo-600">
            <Presentation size={18} />
          </span>
          <div className="min-w-0 flex-1">
            <h3 className="truncate font-semibold text-ink text-reading">{title}</h3>
            {subtitle && <p className="truncate text-soft">{subtitle}</p>}
            <p className="truncate text-muted text-small">{slides.length}개 슬라이드 · 별도 창 · 슬라이드 링크로 실제 화면 시연</p>
          </div>
          <Button aria-label={`${title} 발표 열기`} onClick={() => reportRefusedWindow(api.openSlideViewer?.({ deckId: id }))}>
            발표 열기
          </Button>
        </li>
      ))}
    </ul>
  )
}
