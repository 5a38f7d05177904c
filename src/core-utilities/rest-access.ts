import { API_URL } from './constants'

/** Every REST path of the app starts here. */
export const API_BASE = `${API_URL}/api`

type TokenSource = () => string | null

let source: TokenSource = () => null

/** The sign-in area owns the token; both request layers read it here. */
export const provideApiToken = (next: TokenSource) => {
  source = next
}

export const getApiToken = () => source()
