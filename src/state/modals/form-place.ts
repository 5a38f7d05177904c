import { createContext } from 'react'

/** Where the record of a dialog belongs, wherever its member has gone since the dialog was opened first. */
export interface FormPlace {
  organizationId?: string | null
  projectId?: string | null
}

export const FormPlaceContext = createContext<FormPlace>({})
