/** An answer with a failure status and a text that the client shows to the user as it is. */
export class Refusal extends Error {
  readonly status: number

  constructor(status: number, text: string) {
    super(text)
    this.status = status
  }
}
