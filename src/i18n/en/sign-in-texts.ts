import { accounts } from './accounts'
import { common } from './common'
import { validation } from './validation'

/** What is said before anybody is signed in. All other texts load with the first page after that. */
export const signInTexts = { ...accounts, ...common, ...validation }
