/**
 * Names each help article's id once; MailHelpTopic is the union of these values, such as 'vault'.
 */
export const mailHelpTopics = {
  gettingStarted: 'getting-started',
  addAccount: 'add-account',
  imapVsPop3: 'imap-vs-pop3',
  changeProtocol: 'change-protocol',
  security: 'security',
  vault: 'vault',
  faq: 'faq',
} as const

export type MailHelpTopic = (typeof mailHelpTopics)[keyof typeof mailHelpTopics]
