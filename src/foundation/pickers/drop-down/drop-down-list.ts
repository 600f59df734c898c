import { useId, useState } from 'react'
import { useMarkedRow } from '~/foundation/kit/lists/marked-row'

export interface DropDownList {
  isOpen: boolean
  /** What stands in the search field; empty at each opening, unless the list `keepsQuery`. */
  query: string
  /** The row that Enter chooses. */
  highlighted: number
  /** Accessible id of the list; each row's is this and its index. */
  id: string
  open(): void
  close(): void
  search(query: string): void
  highlight(index: number): void
}

interface DropDownListOptions {
  keepsQuery?: boolean
  /** Gets each text that the user types, and an empty one when an opening has emptied the field. */
  onType?(text: string): void
}

/** Whether a drop-down is open, what is searched for in it, and where its highlight stands. */
export function useDropDownList({ keepsQuery = false, onType }: DropDownListOptions = {}): DropDownList {
  const id = useId()
  const [state, setState] = useState({ isOpen: false, query: '', highlighted: 0 })
  return {
    ...state,
    id,
    open() {
      if (!keepsQuery) onType?.('')
      setState({ isOpen: true, query: keepsQuery ? state.query : '', highlighted: 0 })
    },
    close: () => setState({ ...state, isOpen: false }),
    search(query) {
      onType?.(query)
      setState({ ...state, query, highlighted: 0 })
    },
    highlight: (highlighted) => setState({ ...state, highlighted }),
  }
}

/** The list with its highlight on a row instead of a place, for rows that change without a new search. */
export function useKeyedRows(list: DropDownList, keys: readonly string[]): DropDownList {
  const [highlighted, mark] = useMarkedRow(keys)
  return {
    ...list,
    highlighted,
    highlight: (place) => mark(keys[place]),
    open() {
      mark(undefined)
      list.open()
    },
    search(query) {
      mark(undefined)
      list.search(query)
    },
  }
}
