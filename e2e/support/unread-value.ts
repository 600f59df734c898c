import type { Page } from '@playwright/test'

/** At each start from now on, the browser's database fails the page's first read of this stored value. */
export async function failFirstRead(page: Page, key: string): Promise<void> {
  await page.addInitScript((spoiltKey) => {
    const read = IDBObjectStore.prototype.get
    let hasFailed = false
    IDBObjectStore.prototype.get = function (asked) {
      if (hasFailed || asked !== spoiltKey) return read.call(this, asked)
      hasFailed = true
      throw new DOMException('Connection to the database lost', 'UnknownError')
    }
  }, key)
}
