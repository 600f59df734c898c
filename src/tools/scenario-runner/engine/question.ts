/** Waits for one answer at a time. An answer that nobody waits for is lost. */
export class Question<Answer> {
  private give?: (answer: Answer) => void

  /** Once the signal fires, `whenStopped` is the answer. */
  ask(signal?: AbortSignal, whenStopped?: Answer): Promise<Answer> {
    return new Promise((resolve) => {
      this.give = resolve
      const stop = () => whenStopped !== undefined && this.answer(whenStopped)
      if (signal?.aborted) stop()
      else signal?.addEventListener('abort', stop, { once: true })
    })
  }

  answer(answer: Answer): void {
    const give = this.give
    this.give = undefined
    give?.(answer)
  }
}
