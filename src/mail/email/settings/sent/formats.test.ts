/*
 * Pins the formats at their edges: size units, days left, midnight and unlisted recipients.
 */
import { expect, test } from 'vitest'
import { formatRecipients, formatSendTime, formatShareLinkExpiry, formatShareLinkSize } from './formats'

/**
 * Counts from a clock fixed at 0, so results don't hang on the day of the run: 25 hours are just
 * over one day and round up to 2.
 */
const hoursAhead = (hours: number) => formatShareLinkExpiry(new Date(hours * 3_600_000).toISOString(), 0)

test.each([
  [formatShareLinkSize(1), '1KB'],
  [formatShareLinkSize(1_048_575), '1024KB'],
  [formatShareLinkSize(1_048_576), '1.0MB'],
  [hoursAhead(25), '2일 남음'],
  [hoursAhead(0), '만료'],
  [formatSendTime('2026-03-05T00:07'), '03. 05. 오전 12:07'],
  [formatRecipients({ recipients: ['a', 'b', 'c'], recipient_count: 5 }), 'a, b, c 외 2명'],
])('%s is %s', (written, expected) => expect(written).toBe(expected))
