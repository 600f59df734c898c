import { classes } from '~/foundation/kit/classes'
import type { SectionViewPref } from './view-preference'

const sortChoices = [
  { label: '수동', value: undefined },
  { label: '가나다', value: 'alpha' },
  { label: '최근 활동', value: 'recent' },
] as const

const showChoices = [
  { label: '전체', value: undefined },
  { label: '미읽음만', value: 'unread' },
] as const

interface ViewPrefChooserProps {
  preference: SectionViewPref | undefined
  onChange(change: SectionViewPref): void
}

/** Order and choice of a zone's channels, inside the zone's menu. */
export function ViewPrefChooser({ preference = {}, onChange }: ViewPrefChooserProps) {
  return (
    <div className="space-y-1 px-2.5 py-1.5">
      <Choices label="정렬" choices={sortChoices} value={preference.sort} onChoose={(sort) => onChange({ sort })} />
      <Choices label="표시" choices={showChoices} value={preference.show} onChoose={(show) => onChange({ show })} />
    </div>
  )
}

interface ChoicesProps<Value> {
  label: string
  choices: readonly { label: string; value: Value }[]
  value: Value
  onChoose(value: Value): void
}

function Choices<Value>({ label, choices, value, onChoose }: ChoicesProps<Value>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset cannot stand in a menu's row
    <div role="group" aria-label={label} className="flex h-7 items-center gap-0.5 narrow:h-10">
      <span className="w-8 shrink-0 text-muted text-small">{label}</span>
      {choices.map((choice) => {
        const isChosen = choice.value === value
        return (
          <button
            key={choice.label}
            type="button"
            role="menuitemradio"
            tabIndex={-1}
            aria-checked={isChosen}
            onClick={() => onChoose(choice.value)}
            className={classes(
              'h-6 whitespace-nowrap rounded-6 px-1.5 text-small transition-colors narrow:h-9 narrow:px-3',
              isChosen ? 'bg-accent-tint font-semibold text-accent-ink' : 'text-soft hover:bg-hover',
            )}
          >
            {choice.label}
          </button>
        )
      })}
    </div>
  )
}
