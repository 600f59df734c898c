import type { Locator } from '@playwright/test'

/** The company's messages are numbered in the order in which they were written. */
export const numberOf = async (row: Locator): Promise<number> => Number((await row.getAttribute('data-msg-id'))?.replace(/\D/g, ''))
