import { Smartphone } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ToastViewport } from '~/foundation/toast/ToastViewport'
import { useIsNarrow } from '~/foundation/window/viewport'
import { ControlsSection } from './sections/ControlsSection'
import { DashboardSection } from './sections/DashboardSection'
import { LookSection } from './sections/LookSection'
import { OverlaysSection } from './sections/OverlaysSection'
import { PickersSection } from './sections/PickersSection'
import { PicturesSection } from './sections/PicturesSection'
import { SettingsPagesSection } from './sections/SettingsPagesSection'
import { StatesSection } from './sections/StatesSection'
import { ToastsSection } from './sections/ToastsSection'
import { FormSection } from './tool/FormSection'
import { ToolSection } from './tool/ToolSection'

const sections = [
  { id: 'tool', title: 'A tool’s page' },
  { id: 'controls', title: 'Controls' },
  { id: 'forms', title: 'Forms and marks' },
  { id: 'states', title: 'Empty, loading, error' },
  { id: 'overlays', title: 'Dialogs, menus, panels' },
  { id: 'settings', title: 'Settings' },
  { id: 'pickers', title: 'People and channels' },
  { id: 'pictures', title: 'Pictures' },
  { id: 'dashboard', title: 'Dashboards' },
  { id: 'toasts', title: 'Toasts' },
  { id: 'look', title: 'Look' },
]

/** Everything the kit offers, side by side with its states. */
export function KitPage() {
  const narrow = useIsNarrow()
  const [phone, setPhone] = useState(false)
  return (
    <div className="flex h-full">
      {!narrow && (
        <nav className="flex w-60 shrink-0 flex-col gap-0.5 p-4">
          <div className="mb-3 flex items-center justify-between">
            <h1 className="text-heading text-ink">Kit</h1>
            <IconButton label="폰 화면으로 보기" active={phone} onClick={() => setPhone(!phone)}>
              <Smartphone />
            </IconButton>
          </div>
          {sections.map(({ id, title }) => (
            <a key={id} href={`#${id}`} className="flex h-7.5 items-center rounded-6 px-2 text-soft hover:bg-hover">
              {title}
            </a>
          ))}
        </nav>
      )}
      <main className="min-w-0 flex-1 space-y-10 overflow-y-auto p-6 narrow:px-3">
        <ToolSection />
        <ControlsSection />
        <FormSection />
        <StatesSection />
        <OverlaysSection />
        <SettingsPagesSection />
        <PickersSection />
        <PicturesSection />
        <DashboardSection />
        <ToastsSection />
        <LookSection />
      </main>
      {phone && !narrow && (
        <aside className="flex shrink-0 items-center border-line border-l px-6">
          <iframe title="폰 화면" src={location.pathname} className="h-211 max-h-full w-97.5 rounded-16 shadow-3" />
        </aside>
      )}
      <ToastViewport />
    </div>
  )
}
