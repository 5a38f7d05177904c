import { API_URL } from './constants'
import { idPath } from './id-path'

/** Every REST path of the app starts here. */
export const API_BASE = `${API_URL}/api`

/** The address of what the names and ids lead to. */
export const apiUrl = (...path: Parameters<typeof idPath>) => `${API_BASE}/${idPath(...path)}`

type TokenSource = () => string | null

let source: TokenSource = () => null

/** The sign-in area owns the token; both request layers read it here. */
export const provideApiToken = (next: TokenSource) => {
  source = next
}

export const getApiToken = () => source()

/** What all requests to the API have in common. */
export const API_ACCESS = { crossDomain: true, getToken: getApiToken }
