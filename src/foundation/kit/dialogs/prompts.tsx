import { type ReactNode, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { ConfirmDialog, type ConfirmDialogProps } from './ConfirmDialog'
import { NamePromptDialog, type NamePromptDialogProps } from './NamePromptDialog'

/**
 * Questions to wait for in the middle of a function, in place of the browser's own prompts, which not every host has.
 * A screen whose question belongs to its state renders `ConfirmDialog` or `NamePromptDialog` itself.
 */

interface Question extends Pick<ConfirmDialogProps, 'description' | 'confirmLabel' | 'cancelLabel' | 'variant' | 'comesLate'> {
  title: string
}

/** Whether the user agreed. */
export function askConfirmation(question: Question): Promise<boolean> {
  return ask<boolean>((open, answer) => (
    <ConfirmDialog {...question} open={open} onClose={() => answer(false)} onConfirm={() => answer(true)} />
  ))
}

type TextQuestion = Pick<NamePromptDialogProps, 'title' | 'label' | 'placeholder' | 'initialValue' | 'confirmLabel' | 'allowEmpty'>

/** The text without blanks around it; null when the user thought better of it. */
export function askText(question: TextQuestion): Promise<string | null> {
  return ask<string | null>((open, answer) => (
    <NamePromptDialog confirmLabel="확인" {...question} open={open} onClose={() => answer(null)} onConfirm={answer} />
  ))
}

type RenderDialog<Answer> = (open: boolean, answer: (value: Answer) => void) => ReactNode

/** Time for the dialog to leave. */
const leaveMs = 500

/** The dialog gets a root of its own, so that any code can ask in any window. */
function ask<Answer>(renderDialog: RenderDialog<Answer>): Promise<Answer> {
  const root = createRoot(document.createElement('div'))
  return new Promise((resolve) => {
    const answer = (value: Answer) => {
      resolve(value)
      setTimeout(() => root.unmount(), leaveMs)
    }
    root.render(<Prompt renderDialog={renderDialog} onAnswer={answer} />)
  })
}

interface PromptProps<Answer> {
  renderDialog: RenderDialog<Answer>
  onAnswer(value: Answer): void
}

function Prompt<Answer>({ renderDialog, onAnswer }: PromptProps<Answer>) {
  const [open, setOpen] = useState(true)
  const answer = (value: Answer) => {
    if (!open) return
    setOpen(false)
    onAnswer(value)
  }
  return renderDialog(open, answer)
}
