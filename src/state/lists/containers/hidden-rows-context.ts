import { createContext } from 'react'

/** Whether the nearest list, if it is empty, has rows that its search or filter hides. */
export const HiddenRowsContext = createContext(false)
