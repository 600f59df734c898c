import { useEffect, useState } from 'react'

/** The host's own copy of an upload, as a data address; nothing where the host keeps none. */
export function useHostCopy(path: string, mime: string, address: string): string | undefined {
  const [copy, setCopy] = useState<{ of: string; data: string }>()
  useEffect(() => {
    let current = true
    api.fetchAttachment({ url: path, mime, absolute_url: address }).then(
      ({ cached, data_base64, mime: type }) => {
        if (current && cached && data_base64 && type) setCopy({ of: address, data: `data:${type};base64,${data_base64}` })
      },
      // The picture comes from the server as well.
      () => {},
    )
    return () => {
      current = false
    }
  }, [path, mime, address])
  return copy?.of === address ? copy.data : undefined
}
