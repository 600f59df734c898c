/*
 * Makes a world's receipt book and seeds it before anybody gets it.
 */
import { perWorld } from '../../../world/per-world'
import { createReceiptBook } from './records'

export const receiptBookOf = perWorld(async (world) => {
  const book = createReceiptBook()
  await (await import('./seed')).seedReceipts(world, book)
  return book
})
