import type { Transition } from '@uirouter/angularjs'
import { filter, firstValueFrom, Subject } from 'rxjs'
import { hasBegunWork } from '~/core-utilities/begun-work'
import { buildInjector } from '~/core-utilities/injector'
import { mayLeavePage } from '~/core-utilities/misc'
import { areDeviceWritesStopped } from '~/core-utilities/storage'
import { onPageLeave } from '~/platform/pages/page-leave'
import { tellWait } from '~/platform/pages/tell-wait'
import { injectable, type Services } from '~/platform/services'

/** Whether an open dialog or form holds something that was entered and not saved. */
export type HasEntries = () => boolean

const dialogs = new Set<HasEntries>()
/** The forms on pages. A page is kept while its member is on another one, and goes with a reload. */
const forms = new Set<HasEntries>()
const closed$ = new Subject<void>()
const services = {} as Pick<Services, '$popup' | '$translate'>
let question: Promise<boolean | undefined> | undefined

/** What its member gives up for another page. What is entered there later is not. */
const givenUp = new Set<HasEntries>()

export const injectQuestion = buildInjector(services, ['$popup', '$translate'])

// After a logout nothing can be saved any more, and the page has to go.
const isAtRisk = (...places: HasEntries[]) =>
  !areDeviceWritesStopped() && [...dialogs, ...places].some((hasEntries) => hasEntries())

/** Whether this page has something that was begun and not saved: all that a logout would discard. */
export const hasOpenEntries = () => hasBegunWork() || isAtRisk(...forms)

/** Resolves once a dialog has closed after which that is so. */
const whenClosed = (isSo: () => boolean) => firstValueFrom(closed$.pipe(filter(isSo)))

const ask = (needsNoAnswer: Promise<void>) => {
  const { $popup, $translate } = services
  return $popup.show<boolean>({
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
    needsNoAnswer,
  })
}

/**
 * Whoever wants to leave meanwhile gets the same answer. There is none where the entries have gone before, as
 * with a dialog that was just being saved.
 */
export function askToDiscard(hasGone = () => false) {
  question ??= Promise.resolve(ask(whenClosed(hasGone))).finally(() => {
    question = undefined
  })
  return question
}

/** For a way out that may be a slip of the finger. A dialog's own Cancel says already that entries may go. */
export async function leaveEntries(hasEntries: HasEntries, leave: () => void) {
  if (!hasEntries() || (await askToDiscard(() => !dialogs.has(hasEntries)))) leave()
}

/** Call it when a dialog opens, and what it returns when the dialog has gone. */
export function guardEntries(hasEntries: HasEntries) {
  dialogs.add(hasEntries)
  return () => {
    dialogs.delete(hasEntries)
    givenUp.delete(hasEntries)
    closed$.next()
  }
}

/** Call it when a form opens on a page, and what it returns when the form has gone. */
export function guardForm(hasEntries: HasEntries) {
  forms.add(hasEntries)
  return () => void forms.delete(hasEntries)
}

async function mayDialogsGo() {
  givenUp.clear()
  if (!isAtRisk()) return true
  const isAgreed = (await askToDiscard(() => !isAtRisk())) ?? !isAtRisk()
  if (isAgreed) for (const hasEntries of dialogs) if (hasEntries()) givenUp.add(hasEntries)
  return isAgreed
}

/**
 * For whoever opens the page of a record and makes it the current one first: asks before that, as what is on
 * the screen would be about that record, too. The change of the page then goes on with `AGREED`.
 */
export const mayLeave = async () => (await mayDialogsGo()) && mayLeavePage()

/** Dialogs go with their page, so the page stays until its member has agreed to that. */
export const guardPages = injectable(['$transitions', '$window'], ($transitions, $window) => {
  const isInTheWay = () =>
    isAtRisk() && [...dialogs].some((hasEntries) => !givenUp.has(hasEntries) && hasEntries())

  let moves = 0
  onPageLeave($transitions, () => {
    moves += 1
  })

  const settle = async (transition: Transition) => {
    const { isAgreed, isByItself } = transition.options().custom ?? {}
    const former = moves
    // What the page is about is another record already, or has gone: the next one comes after the dialog.
    if (isAgreed || isByItself) await whenClosed(() => !isInTheWay())
    else if (!(await mayDialogsGo())) return false
    // The member may have gone elsewhere meanwhile.
    return moves === former
  }
  // Without a question the answer is there at once: in a moment's wait the change before might still
  // arrive, and the router would then keep its page for good.
  $transitions.onBefore({}, (transition) => {
    // A redirected change was agreed to before it was redirected.
    if (!transition.redirectedFrom() && !transition.options().custom?.isAgreed) givenUp.clear()
    return !isInTheWay() || settle(transition)
  })
  const finish = (transition: Transition) => {
    if (!isInTheWay()) return true
    // By now the page is there, and waits for its member only.
    tellWait(Promise.resolve())
    return settle(transition)
  }
  // Something may have been begun while the page was on its way.
  $transitions.onFinish({}, finish, { priority: -1 })

  $window.addEventListener('input', () => givenUp.clear(), true)
  $window.addEventListener('beforeunload', (event) => {
    if (isAtRisk(...forms)) event.preventDefault()
  })
})
