import { perWorld } from '../world/per-world'
import { createPrinter } from './played-printer'

/** The two label printers of the office, wherever somebody looks for them. */
export const labelPrintersOf = perWorld((world) => [
  createPrinter(
    {
      id: 'Qk7vN2xTfW0c4LmD110A==',
      name: 'D110-4C1E',
      type: Buffer.of(5),
      serial: 'D110K24100873',
      heartbeat: { length: 13, firstReading: 9 },
      power: 3,
      roll: { barcode: '6972842743565', serial: 'PZ1G123070002041', total: 180, used: 23 },
    },
    world,
  ),
  createPrinter(
    {
      id: 'b3RjY2Ut9aHk1XqB2104A==',
      name: 'B21-9F20',
      type: Buffer.from('B21\0'),
      serial: 'B21A23091144',
      heartbeat: { length: 19, firstReading: 15 },
      power: 4,
    },
    world,
  ),
])
