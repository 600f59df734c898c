import { isDesktopHost } from '~/platform/bridge/host'

/** A large file is sent from its disk: in memory it would cost a phone the page. A desktop host takes bytes alone. */
export const staysOnDisk = (file: File) => !isDesktopHost && file.size > 32 * 1024 ** 2

/** What `uploadFile` gets of a picked file. */
export const pickedData = (file: File) => (staysOnDisk(file) ? file : file.arrayBuffer())

export const unreadableFileText = '파일을 읽을 수 없습니다. 다시 시도해 주세요.'
