import { SelectField } from '~/foundation/kit/fields/SelectField'

interface ModelChoiceProps {
  /** What the backend has. The chosen model is offered also when it is not among them. */
  models: string[]
  chosen: string
  onChoose(model: string): void
}

export function ModelChoice({ models, chosen, onChoose }: ModelChoiceProps) {
  const offered = models.includes(chosen) ? models : [chosen, ...models]
  return (
    <SelectField label="모델" value={chosen} onChange={(event) => onChoose(event.target.value)}>
      {offered.map((model) => (
        <option key={model} hidden={!model}>
          {model}
        </option>
      ))}
    </SelectField>
  )
}
