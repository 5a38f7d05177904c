import type { Services } from '~/platform/services'
import { USUAL_WAIT } from './api-answers'
import { hasBegunWork } from './begun-work'

/** Begins anew with the page at the address, or with the present one. */
export function loadPageAnew(address?: string | null) {
  if (address) history.replaceState(null, '', address)
  location.reload()
}

/** Begins as if the app had just been opened: the address on show may be that of a former member. */
export function loadFreshPage() {
  history.replaceState(null, '', location.pathname)
  location.reload()
}

export const NEW_VERSION = 'New version available!'

/** In ms: whoever has just loaded the page has the latest files, whatever else is missing. */
const JUST_LOADED = 10_000

/** Any other page, such as that of a hotel's network, has no such script. */
const findScript = (page: string) => /<script type="module"[^>]* src="([^"]+)"/.exec(page)?.[1]

async function hasNewerFiles() {
  if (performance.now() < JUST_LOADED) return false
  const nothing = new Promise<string>((resolve) => setTimeout(resolve, USUAL_WAIT, ''))
  const asked = fetch(location.pathname, { cache: 'no-store' }).then(
    (response) => (response.ok ? response.text() : ''),
    () => '',
  )
  const page = await Promise.race([asked, nothing])
  const script = findScript(page)
  return script !== undefined && !document.querySelector(`script[src="${script}"]`)
}

/** All that would go with the page asks before it goes. */
export const wouldLoseWork = () =>
  hasBegunWork() || !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))

interface Missing {
  /** The page to begin with once the app is loaded anew. */
  address?: string | null
  /** Offered where only the network was missing. */
  retry?(): void
  /** Nothing is answered: newer files could not be told from these. */
  isSilent?: boolean
  toastOptions?: { onClose?(): void }
}

/**
 * Code of a page or dialog could not be fetched. After a release the server has only newer files: then
 * the app loads anew by itself, or when its member says so, where something was begun or is unsent.
 */
export async function answerMissingCode(
  { $toast, $translate }: Pick<Services, '$toast' | '$translate'>,
  { address, retry, isSilent, toastOptions }: Missing = {},
) {
  if (isSilent || !(await hasNewerFiles())) {
    $toast.showI18nMessage({
      messageId: 'default.offline.message',
      type: 'error',
      toastOptions,
      action: retry && { label: $translate.text('default.retry.label'), handler: retry },
    })
  } else if (wouldLoseWork()) {
    $toast.showMessage(NEW_VERSION, undefined, 'info', {
      toastOptions: { ...toastOptions, autoClose: false },
      action: {
        label: $translate.text('default.button.update.label'),
        handler: () => location.reload(),
      },
    })
  } else {
    loadPageAnew(address)
  }
}
