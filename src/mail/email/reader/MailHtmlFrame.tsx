import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export interface MailHtmlFrameProps {
  /** The body as the server has cleaned it; may be empty. */
  html: string
  /** The user allowed pictures from elsewhere. */
  showRemote: boolean
  /** The address of a picture that came with the mail. Without it such pictures stay away. */
  resolveCid?(reference: { cid: string | null; name: string | null }): Promise<string | null>
  /** The address to load in place of a remote picture's own. */
  resolveRemoteUrl?(address: string): Promise<string | null>
}

/** The body of a mail, isolated from the page. Keep the resolvers the same for the life of one mail. */
export function MailHtmlFrame(_: MailHtmlFrameProps) {
  return <NotYetBuilt title="메일 본문" />
}
