import { useLoad } from '~/foundation/async/use-load'

/** The host's own copy of an upload, as a data address; nothing where the host keeps none. */
export function useHostCopy(path: string, mime: string, address: string): string | undefined {
  // A failure does no harm: the picture comes from the server as well.
  return useLoad({ url: path, mime, absolute_url: address }, async (upload) => {
    const { cached, data_base64, mime: type } = await api.fetchAttachment(upload)
    return cached && data_base64 && type ? `data:${type};base64,${data_base64}` : undefined
  }).data
}
