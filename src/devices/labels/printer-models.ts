/**
 * Holds the known label printers with their print width and label sizes, and looks them up by
 * model name. Each entry is written as a compact string of sizes, which `printerModel` parses once
 * when the module loads into a pair of name and record for the map. Lookups put the name in upper
 * case first, so the keys must be upper case too.
 */
interface LabelSize {
  w: number
  h: number
  /** The sizes that are on most rolls. */
  common: boolean
}

interface PrinterModel {
  model: string
  description: string
  printWidthDots: number
  printWidthMm: number
  /** In millimetres. */
  labelSizes: LabelSize[]
  defaultSize: { w: number; h: number }
}

/** Sizes as "40x12", with an asterisk behind the common ones. */
function printerModel(model: string, description: string, printWidthDots: number, sizes: string, usual: string): [string, PrinterModel] {
  const read = (text: string): LabelSize => {
    // "40x12*" loses its asterisk and gives w 40 and h 12; the asterisk itself is read from the
    // untouched text below.
    const [w = 0, h = 0] = text.replace('*', '').split('x').map(Number)
    return { w, h, common: text.endsWith('*') }
  }
  // Only the two measures are taken, since `defaultSize` has no `common` flag.
  const { w, h } = read(usual)
  const labelSizes = sizes.split(' ').map(read)
  // Eight dots make a millimetre here, so 96 dots give 12 mm and 384 give 48 mm.
  return [model, { model, description, printWidthDots, printWidthMm: Math.round(printWidthDots / 8), labelSizes, defaultSize: { w, h } }]
}

const pocket = printerModel('D11', '포켓 라벨 프린터', 96, '30x12* 40x12* 28x14 40x14', '40x12')

const printerModels: ReadonlyMap<string, PrinterModel> = new Map([
  pocket,
  printerModel('D110', '포켓 라벨 프린터 (LCD)', 96, '30x12* 40x12* 28x14 40x14* 30x15 50x15', '40x14'),
  printerModel('D101', '포켓 라벨 프린터 (D11 후속, 25mm 지원)', 192, '28x14 40x14 30x20 30x25* 50x25*', '30x25'),
  printerModel('B1', '휴대용 라벨 프린터', 384, '20x20 30x20 30x30 40x30* 50x30* 50x50 80x50*', '50x30'),
  printerModel('B18', '컴팩트 데스크탑 라벨 프린터', 192, '22x12 30x12 30x15* 25x20 30x25* 50x25', '30x15'),
  printerModel('B21', '데스크탑 라벨 프린터 (USB-A)', 384, '20x20 30x30 40x30 50x30* 50x50 80x50*', '50x30'),
  printerModel('B3S', '컴팩트 라벨 프린터 (B21 후속)', 384, '30x30 40x30* 50x30* 50x50 80x50', '50x30'),
  printerModel('B203', '데스크탑 라벨 프린터', 384, '40x30 50x30* 80x50*', '50x30'),
  printerModel('JC', 'JingChen OEM (Niimbot)', 96, '30x12 40x12* 40x14', '40x12'),
  printerModel('H1S', '핸드헬드 라벨 프린터', 96, '30x12 40x12* 30x14', '40x12'),
])

type ModelName = string | null | undefined

/**
 * A missing name becomes the empty string, which is no key of the map, so the answer is false.
 */
export const isKnownModel = (name: ModelName): boolean => printerModels.has(name?.toUpperCase() ?? '')

/** The smallest pocket printer stands for those that are not listed. */
export const modelSpec = (name: ModelName): PrinterModel => printerModels.get(name?.toUpperCase() ?? '') ?? pocket[1]
