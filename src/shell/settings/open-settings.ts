import { useEffect } from 'react'
import { createSelectorStore } from '~/foundation/store/selector-store'

/** Whether the settings are open; their choices that take the whole window away wait until they are closed. */
export const useOpenSettings = createSelectorStore(() => ({ isOpen: false }))

/** For the dialog itself. */
export function useAnnounceOpenSettings(): void {
  useEffect(() => {
    useOpenSettings.setState({ isOpen: true })
    return () => useOpenSettings.setState({ isOpen: false })
  }, [])
}
