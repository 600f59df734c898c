import { useAction } from '~/foundation/async/use-action'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'

/** One change of the organisation, with all that is said about it. */
export interface Write<Answer = unknown> {
  /** Asked first; its first line is the title. */
  question?: string
  send(): Promise<Answer>
  /** The notice of success, if there is one. */
  done?: string | ((answer: Answer) => string)
  /** For a failure without words of its own. */
  failed?: string
}

export interface Writes {
  /** Answers whether the change was made. `afterwards` takes the place of the usual reload. */
  write<Answer>(change: Write<Answer>, afterwards?: (answer: Answer) => unknown): Promise<boolean>
  isBusy: boolean
}

function agreesTo(question: string): Promise<boolean> {
  const [title = '', ...lines] = question.split('\n')
  return askConfirmation({ title, description: lines.join('\n') })
}

async function carryOut<Answer>({ send, done, failed }: Write<Answer>, afterwards: (answer: Answer) => unknown) {
  const answer = await send().catch((failure: unknown) => {
    throw new Error(errorMessage(failure, failed), { cause: failure })
  })
  if (done) toast(typeof done === 'string' ? done : done(answer), 'success')
  await afterwards(answer)
}

/**
 * The writes of one card or dialog. They share a busy flag, which lasts until what they changed is loaded again. Where there is
 * only one, its `name` tells that a further try does the same.
 */
export function useWrites(reload: () => unknown, name?: string): Writes {
  const { run, isBusy } = useAction((work: () => Promise<void>) => work(), name ? { keyOf: () => name } : {})
  async function write<Answer>(change: Write<Answer>, afterwards?: (answer: Answer) => unknown) {
    if (change.question && !(await agreesTo(change.question))) return false
    return run(() => carryOut(change, afterwards ?? (() => reload())))
  }
  return { write, isBusy }
}
