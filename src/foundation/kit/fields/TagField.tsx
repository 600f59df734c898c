import { Plus } from 'lucide-react'
import { type ClipboardEvent, type FocusEvent, type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { classes } from '../classes'
import { isComposing } from '../layers/keys'
import { Chip } from '../marks/Chip'
import { colorForKey } from '../marks/key-color'
import { Field, type FieldLabels } from './Field'

interface TagFieldProps extends FieldLabels {
  value: readonly string[]
  /** Gets the whole list: trimmed, without empty tags and without repeats. After false, what was added is in the field again. */
  onChange(tags: string[]): unknown
  'aria-label'?: string
  placeholder?: string
  /** What to offer below the field for the text typed so far, while it has the focus. */
  suggest?(typed: string): readonly string[]
  /** Turns what was typed into the tag, say without "#" or in lower case; "" drops it. */
  normalize?(typed: string): string
  /** A tag that fails this stays as typed; `onInvalid` may say why. */
  isValid?(tag: string): boolean
  onInvalid?(): void
  /** Shown before each tag, as "#". */
  prefix?: string
  /** One more is refused and stays as typed; `onTooMany` may say why. */
  maxTags?: number
  onTooMany?(): void
  /** Only Enter adds a tag, for a field whose every change is saved at once. Otherwise a comma and leaving the field do too. */
  enterOnly?: boolean
  /** Only its button removes a tag, where one Backspace too many would delete it for others too. */
  removeByButtonOnly?: boolean
  /** The space bar adds a tag too. */
  singleWords?: boolean
  /** The tooltip of a tag's remove button. */
  removeHint?: string
  /** Each tag has its own colour, the same everywhere. */
  colored?: boolean
  /** While a change is being saved. What is entered meanwhile goes into one more `onChange` afterwards, or when the field goes. */
  busy?: boolean
  className?: string
}

/** Short words entered one after the other. Backspace in the empty field takes the last one away. */
export function TagField(props: TagFieldProps) {
  const { value, onChange, label, hint, error, placeholder, suggest, normalize, onTooMany, className } = props
  const {
    maxTags = Infinity,
    enterOnly = false,
    singleWords = false,
    colored = false,
    busy = false,
    isValid,
    onInvalid,
    prefix = '',
  } = props
  const [draft, setDraft] = useState('')
  const [isFocused, setFocused] = useState(false)
  const [waiting, setWaiting] = useState<string[]>([])
  const input = useRef<HTMLInputElement>(null)
  const suggestions = isFocused && suggest ? suggest(draft).filter((tag) => !value.includes(tag)) : []

  const addWaiting = useEffectEvent(() => {
    const added = [...new Set(waiting)].filter((tag) => !value.includes(tag))
    setWaiting([])
    if (added.length > 0) void report(added)
  })
  useEffect(() => (busy ? () => addWaiting() : undefined), [busy])

  async function report(added: string[]) {
    if ((await onChange([...value, ...added])) === false) setDraft((typed) => typed || added.join(', '))
  }

  function add(texts: string[]) {
    const typed = texts.map((text) => (normalize ? normalize(text.trim()) : text).trim())
    const fresh = [...new Set(typed)].filter((tag) => tag !== '' && !value.includes(tag))
    const invalid = isValid ? fresh.filter((tag) => !isValid(tag)) : []
    const added = fresh.filter((tag) => !invalid.includes(tag))
    const room = Math.max(0, maxTags - value.length)
    setDraft([...invalid, ...added.slice(room)].join(', '))
    if (invalid.length > 0) onInvalid?.()
    if (added.length > room) onTooMany?.()
    if (busy) setWaiting([...waiting, ...added.slice(0, room)])
    else if (added.length > 0 && room > 0) void report(added.slice(0, room))
  }
  const addDraft = () => add(enterOnly ? [draft] : draft.split(','))

  function onKeyDown(event: KeyboardEvent) {
    if (isComposing(event.nativeEvent)) return
    const erasesTag = event.key === 'Backspace' && !draft && !event.repeat && !busy && !props.removeByButtonOnly
    if (erasesTag && value.length > 0) onChange(value.slice(0, -1))
    const endsTag = event.key === 'Enter' || (event.key === ',' && !enterOnly) || (event.key === ' ' && singleWords)
    if (!endsTag) return
    event.preventDefault()
    addDraft()
  }

  function onPaste(event: ClipboardEvent) {
    const pasted = event.clipboardData.getData('text').split(/[,\n]/)
    if (enterOnly || draft || pasted.length < 2) return
    event.preventDefault()
    add(pasted)
  }

  function onBlur(event: FocusEvent) {
    if (event.currentTarget.contains(event.relatedTarget)) return
    setFocused(false)
    if (!enterOnly) addDraft()
  }

  return (
    <Field label={label} hint={hint} error={error} className={className}>
      {(attributes) => (
        <fieldset className="min-w-0" onFocus={() => setFocused(true)} onBlur={onBlur}>
          {/* biome-ignore lint/a11y: a press beside the chips is one on the field; the keyboard has the field itself */}
          <div className="field h-auto! min-h-8 flex-wrap gap-1 p-0.75 narrow:min-h-11" onClick={() => input.current?.focus()}>
            {value.map((tag) => (
              <Chip
                key={tag}
                text={prefix + tag}
                colors={colored ? ownColors(tag) : undefined}
                startElement={colored && <span className={classes('size-1.5 shrink-0 rounded-full', colorForKey(tag).dot)} />}
                disabled={busy}
                removeHint={props.removeHint}
                onRemove={() => onChange(value.filter((other) => other !== tag))}
              />
            ))}
            <input
              {...attributes}
              ref={input}
              aria-label={props['aria-label']}
              placeholder={placeholder}
              autoComplete="off"
              enterKeyHint="enter"
              value={draft}
              onChange={(event) => setDraft(event.target.value)}
              onKeyDown={onKeyDown}
              onPaste={onPaste}
              className="h-6 w-24 flex-1 basis-24 bg-transparent px-1.5 outline-none narrow:h-8"
            />
          </div>
          {suggestions.length > 0 && (
            <div className="mt-1.5 flex flex-wrap gap-1">
              {suggestions.map((tag) => (
                <button
                  key={tag}
                  type="button"
                  disabled={busy}
                  // The focus stays in the field.
                  onMouseDown={(event) => event.preventDefault()}
                  onClick={() => {
                    add([tag])
                    input.current?.focus()
                  }}
                  className={classes(
                    'inline-flex h-6 max-w-full items-center gap-1 rounded-6 pr-2 pl-1.5 text-small enabled:hover:brightness-96 narrow:h-9',
                    colored ? ownColors(tag) : 'bg-well text-soft',
                  )}
                >
                  <Plus size={12} />
                  {tag}
                </button>
              ))}
            </div>
          )}
        </fieldset>
      )}
    </Field>
  )
}

function ownColors(tag: string): string {
  const { bg, text, border } = colorForKey(tag)
  return classes('border', bg, text, border)
}
