import { newRecordId } from './record-id'

/** Names this page among all that the browser has open. No name of a lock may begin with a dash. */
export const PAGE = `page ${newRecordId()}`

// The browser ends the lock with the page, however that goes.
navigator.locks?.request(PAGE, () => new Promise(() => {}))

export async function isPageOpen(page: string) {
  const locks = await navigator.locks?.query()
  return Boolean(locks?.held?.some(({ name }) => name === page))
}
