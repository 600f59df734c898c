/*
 * Shows what a skill's manifest says about its use: a loading line until it arrives, then usage,
 * examples and the number of slash commands. Empty parts are left out together with their
 * headings.
 */
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { SkillManifest } from './manifest'

interface SkillDetailsProps {
  /** Undefined while it is on its way. */
  manifest: SkillManifest | undefined
  /** How many slash commands come with the skill. */
  commands: number
}

export function SkillDetails({ manifest, commands }: SkillDetailsProps) {
  if (!manifest) {
    return (
      <p className="flex items-center gap-2 text-muted text-small">
        <Spinner />
        불러오는 중…
      </p>
    )
  }
  const { usage, examples } = manifest
  // The note about missing information looks at usage and examples alone, so it can stand above
  // the line about commands.
  return (
    <div className="space-y-2.5 text-small">
      {usage.length === 0 && examples.length === 0 && <p className="text-muted">설명 정보가 없습니다.</p>}
      {usage.length > 0 && (
        <div>
          <h5 className="font-semibold text-ink">사용법</h5>
          {usage.map((line, position) => skillReadmeLine(line, position, true))}
        </div>
      )}
      {examples.length > 0 && (
        <div className="rounded-8 border border-line bg-sunken px-3 py-2">
          <h5 className="font-semibold text-ink">예제</h5>
          {examples.map((line, position) => skillReadmeLine(line, position, false))}
        </div>
      )}
      {commands > 0 && (
        <p className="text-muted">
          설치 시 슬래시 명령 {commands}개가 <code className="font-mono">~/.claude/commands</code> 에 함께 설치됩니다.
        </p>
      )}
    </div>
  )
}

/** A line that begins with a slash is a command to type. */
function skillReadmeLine(text: string, position: number, bullet: boolean) {
  // Trimmed for the test and for showing a command: "  /review " becomes a code line "/review".
  // Other lines keep their text, and in the usage list "Run it" becomes "• Run it".
  const command = text.trim()
  if (command.startsWith('/')) {
    return (
      <code key={position} className="block font-mono text-ink">
        {command}
      </code>
    )
  }
  // The position serves as the key because the same line may occur twice in a manifest.
  return (
    <p key={position} className="text-soft">
      {bullet && '• '}
      {text}
    </p>
  )
}
