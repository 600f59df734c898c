/*
 * Shows one skill with its version, its install button and, when open, its details. The row holds
 * neither the open state nor the manifest: both come from the parent, which is told of a click
 * through onToggle. The tag and the button are derived from the two versions in the skill entry,
 * so they change after an installation once the parent passes an entry with the new
 * installedVersion.
 */
import { ChevronDown, ChevronRight } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { errorMessage } from '~/platform/bridge/errors'
import type { SkillEntry } from '~/platform/bridge/namespaces/desktop/updates'
import type { SkillManifest } from './manifest'
import { SkillDetails } from './SkillDetails'

interface SkillRowProps {
  skill: SkillEntry
  isOpen: boolean
  /**
   * May still be undefined when the row opens; SkillDetails then shows that it is loading.
   */
  manifest: SkillManifest | undefined
  onToggle(): void
  onInstall(): Promise<void>
}

export function SkillRow({ skill, isOpen, manifest, onToggle, onInstall }: SkillRowProps) {
  const { name, description, version, installedVersion, commands } = skill
  // Compared for equality, not by which is higher. Without an installed version there is no tag
  // and the button installs. With 1.0.0 installed and 1.1.0 offered, the tag names v1.0.0 and the
  // button updates. When both are equal the button is disabled.
  const isCurrent = installedVersion === version
  const { run: install, isBusy: isInstalling } = useAction(onInstall, {
    errorTitle: '설치 실패',
    // An empty message falls back to the fixed text, so the error never appears without words.
    errorText: (failure) => errorMessage(failure) || '설치 실패',
  })
  const Chevron = isOpen ? ChevronDown : ChevronRight
  return (
    <div className="py-2.5">
      <div className="flex items-start gap-4">
        <div className="min-w-0 flex-1">
          <button type="button" aria-expanded={isOpen} onClick={onToggle} className="flex max-w-full items-center gap-1.5 text-left">
            <Chevron size={16} className="text-faint" />
            <span className="truncate font-semibold text-ink">{name}</span>
            <span className="shrink-0 font-mono text-muted text-small">v{version}</span>
            {installedVersion && (
              <Tag tone={isCurrent ? 'emerald' : 'amber'}>{isCurrent ? '설치됨' : `업데이트 (v${installedVersion})`}</Tag>
            )}
          </button>
          <p className={classes('mt-0.5 pl-5.5 text-small text-soft', !isOpen && 'line-clamp-2')}>{description}</p>
        </div>
        <Button disabled={isCurrent} busy={isInstalling} onClick={() => void install()}>
          {isCurrent ? '최신' : installedVersion ? '업데이트' : '설치'}
        </Button>
      </div>
      {isOpen && (
        <div className="mt-2.5 pl-5.5">
          <SkillDetails manifest={manifest} commands={commands} />
        </div>
      )}
    </div>
  )
}
