/*
 * Shows the strength of a password as five bars, a label and its length. Bars up to and including
 * the score are filled, all in that score's colour: score 2 fills three in amber, and even 0 fills
 * one.
 */
import { classes } from '~/foundation/kit/classes'
import { masterStrength, type StrengthScore, strengthLabels, strengthScore } from './strength'

const colors: Record<StrengthScore, string> = {
  0: 'bg-rose-500',
  1: 'bg-orange-500',
  2: 'bg-amber-500',
  3: 'bg-emerald-500',
  4: 'bg-emerald-700',
}

interface PasswordStrengthMeterProps {
  /**
   * A score equal to it no longer warns.
   */
  password: string
  /** Below it the label warns. */
  minimum?: number
}

export function PasswordStrengthMeter({ password, minimum = masterStrength }: PasswordStrengthMeterProps) {
  const score = strengthScore(password)
  return (
    <div className="mt-1.5">
      <div className="flex gap-1" aria-hidden="true">
        {([0, 1, 2, 3, 4] as const).map((step) => (
          <span key={step} className={classes('h-1 flex-1 rounded-full', step <= score ? colors[score] : 'bg-well')} />
        ))}
      </div>
      <p className="mt-1 flex justify-between text-muted text-small">
        <span className={classes(score < minimum && 'text-rose-700')}>{strengthLabels[score]}</span>
        <span>{password.length}자</span>
      </p>
    </div>
  )
}
