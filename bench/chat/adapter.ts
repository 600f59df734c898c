import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { buildPage, forkSandbox, type RunningSandbox } from '../stage/sandbox'
import { type ChatActions, chatActions, messageRow, scrollUp } from './actions'
import type { ChatData } from './data'

let sandbox: RunningSandbox
let chat: ChatActions

/** This client, for the bench that compares clients on the same messages. */
export const adapter = {
  name: 'Parlora',
  message: messageRow,

  async start({ data, port, folder }: { data: ChatData; port: number; folder: string }) {
    sandbox = await forkSandbox('chat', await buildPage(join(folder, 'page')), port)
    chat = chatActions(sandbox, data)
  },

  async open(page: Page) {
    // The run before left its messages there.
    await sandbox.control.reset()
    await chat.open(page)
  },

  switchTo: (page: Page, channel: number) => chat.switchTo(page, channel),
  receive: (count: number) => chat.receive(count),
  scrollUp,
  stop: () => sandbox.stop(),
}
