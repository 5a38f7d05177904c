import type { Transition } from '@uirouter/angularjs'
import { filter, firstValueFrom, Subject } from 'rxjs'
import { buildInjector } from '~/core-utilities/injector'
import { areDeviceWritesStopped } from '~/core-utilities/storage'
import { injectable, type Services } from '~/platform/services'

/** Whether an open dialog or form holds something that was entered and not saved. */
export type HasEntries = () => boolean

const dialogs = new Set<HasEntries>()
/** The forms on pages. A page is kept while its member is on another one, and goes with a reload. */
const forms = new Set<HasEntries>()
const closed$ = new Subject<void>()
const services = {} as Pick<Services, '$popup' | '$translate'>
let question: Promise<boolean> | undefined

export const injectQuestion = buildInjector(services, ['$popup', '$translate'])

// After a logout nothing can be saved any more, and the page has to go.
const isAtRisk = (...places: HasEntries[]) =>
  !areDeviceWritesStopped() && [...dialogs, ...places].some((hasEntries) => hasEntries())

async function ask() {
  const { $popup, $translate } = services
  const isAgreed = await $popup.show<boolean>({
    title: $translate.text('dialog.discard.label'),
    cssClass: 'popup-loss',
    buttons: [
      { text: $translate.text('dialog.discard.refuse.label'), onTap: () => false },
      {
        text: $translate.text('dialog.discard.confirm.label'),
        type: 'button-positive',
        onTap: () => true,
      },
    ],
  })
  return Boolean(isAgreed)
}

/** Whoever wants to leave meanwhile gets the same answer. */
export function askToDiscard() {
  question ??= ask().finally(() => {
    question = undefined
  })
  return question
}

/** For a way out that may be a slip of the finger. A dialog's own Cancel says already that entries may go. */
export async function leaveEntries(hasEntries: HasEntries, leave: () => void) {
  if (!hasEntries() || (await askToDiscard())) leave()
}

/** Call it when a dialog opens, and what it returns when the dialog has gone. */
export function guardEntries(hasEntries: HasEntries) {
  dialogs.add(hasEntries)
  return () => {
    dialogs.delete(hasEntries)
    closed$.next()
  }
}

/** Call it when a form opens on a page, and what it returns when the form has gone. */
export function guardForm(hasEntries: HasEntries) {
  forms.add(hasEntries)
  return () => void forms.delete(hasEntries)
}

/** Dialogs go with their page, so the page stays until its member has agreed to that. */
export const guardPages = injectable(['$transitions', '$window'], ($transitions, $window) => {
  const mayLeave = async (transition: Transition) => {
    const { source, custom } = transition.options()
    if (!custom?.isByItself && (await askToDiscard())) return true
    if (source === 'url') return false
    // What has gone from under the dialog, or was opened above it, has its turn after the dialog.
    await firstValueFrom(closed$.pipe(filter(() => !isAtRisk())))
    return true
  }
  // Without a question the answer is there at once: in a moment's wait the change before might still
  // arrive, and the router would then keep its page for good.
  $transitions.onBefore({}, (transition) =>
    // A redirected change was agreed to before it was redirected.
    transition.redirectedFrom() || !isAtRisk() ? true : mayLeave(transition),
  )
  $window.addEventListener('beforeunload', (event) => {
    if (isAtRisk(...forms)) event.preventDefault()
  })
})
