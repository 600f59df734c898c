/*
 * Generates a password and offers it for copying or for use in the form. The options and the shown
 * password are states that change together: changing an option replaces the password at once, and
 * the refresh button makes another one from the same options. Nothing reaches the form until the
 * use button is pressed, and later passwords do not alter what was handed over.
 */
import { RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { type GeneratorOptions, generatePassword, usualOptions } from './generate-password'

/**
 * The first of each pair is a key of GeneratorOptions. The const assertion keeps these as literal
 * types, so options[name] is checked by the compiler.
 */
const switches = [
  ['lower', '영소문자'],
  ['upper', '영대문자'],
  ['digits', '숫자'],
  ['symbols', '기호'],
  ['excludeSimilar', '유사문자 제외'],
] as const

interface PasswordGeneratorProps {
  /**
   * Gets the password shown at the moment of the click. Using it does not count as a copy, so
   * onTaken is not called for it.
   */
  onUse(password: string): void
  /** The password was copied. */
  onTaken(): void
}

export function PasswordGenerator({ onUse, onTaken }: PasswordGeneratorProps) {
  const [options, setOptions] = useState(usualOptions)
  // The function form generates once at mount; a direct call would make and discard a password on
  // every render.
  const [password, setPassword] = useState(() => generatePassword(usualOptions))
  const change = (patch: Partial<GeneratorOptions>) => {
    // Built first because setOptions does not change options within this render. Generating from
    // options here would lag one change behind: turning symbols off would still produce a password
    // under the old setting.
    const changed = { ...options, ...patch }
    setOptions(changed)
    setPassword(generatePassword(changed))
  }
  // Copying has two routes, a selection copied from the output and the copy button, and both must
  // report to onTaken.
  return (
    <fieldset className="rounded-8 border border-line p-3" aria-label="비밀번호 생성기">
      <div className="flex items-center gap-1">
        <output className="min-w-0 flex-1 select-all break-all font-mono text-ink" onCopy={onTaken}>
          {password}
        </output>
        <IconButton size="small" label="새로 생성" onClick={() => setPassword(generatePassword(options))}>
          <RefreshCw />
        </IconButton>
        <CopyButton iconOnly text={password} shownMs={1200} onDone={onTaken} />
      </div>
      <div className="mt-2 flex flex-wrap items-center gap-x-4 gap-y-2 text-small text-soft">
        <span className="flex items-center gap-2">
          길이
          <NumberField
            actsAtOnce
            aria-label="길이"
            className="w-16"
            min={0}
            max={128}
            value={options.length}
            onChange={(length) => change({ length })}
          />
        </span>
        {switches.map(([name, label]) => (
          <Checkbox key={name} label={label} checked={options[name]} onChange={(isOn) => change({ [name]: isOn })} />
        ))}
        <Button size="small" className="ml-auto" onClick={() => onUse(password)}>
          이 비밀번호 사용
        </Button>
      </div>
    </fieldset>
  )
}
