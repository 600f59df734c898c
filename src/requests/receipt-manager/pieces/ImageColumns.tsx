import { ImageIcon } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'

/** Room for the image beside two columns of fields. */
export const receiptDialogWidth = 760

const frame = 'h-80 w-full rounded-8 border narrow:h-44'

/** The image with what belongs below it, beside the fields; above them on a phone. */
export function ImageColumns({ image, children }: { image: ReactNode; children: ReactNode }) {
  return (
    <div className="grid grid-cols-[minmax(0,1fr)_minmax(0,2fr)] items-start gap-5 narrow:grid-cols-1 narrow:gap-3">
      <div className="grid justify-items-center gap-2">{image}</div>
      <div className="grid min-w-0 grid-cols-1 gap-3">{children}</div>
    </div>
  )
}

/** Without an address, a placeholder. */
export function ReceiptImage({ src, onLoad }: Pick<ComponentProps<'img'>, 'src' | 'onLoad'>) {
  if (src) return <img src={src} alt="영수증 이미지" onLoad={onLoad} className={`${frame} border-line bg-sunken object-contain`} />
  return (
    <div role="img" aria-label="이미지 없음" className={`${frame} grid place-items-center border-line-strong border-dashed text-faint`}>
      <ImageIcon size={20} />
    </div>
  )
}
