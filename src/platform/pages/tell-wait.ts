import { injectable } from '~/platform/services'

/** In ms. What comes sooner needs no sign. */
const PATIENCE = 400

let latest: PromiseLike<unknown> | undefined
let timer: ReturnType<typeof setTimeout> | undefined

const show = (isShown: boolean) => document.body.classList.toggle('awaits-page', isShown)

/** Has the host page show that it waits, for as long as what was asked for last is on its way. */
export function tellWait<Coming extends PromiseLike<unknown>>(coming: Coming): Coming {
  latest = coming
  clearTimeout(timer)
  timer = setTimeout(() => show(true), PATIENCE)
  const end = () => {
    if (latest !== coming) return
    clearTimeout(timer)
    show(false)
  }
  coming.then(end, end)
  return coming
}

export const tellSlowPage = injectable(['$transitions'], ($transitions) => {
  $transitions.onStart({}, ({ promise }) => void tellWait(promise))
})

/** Says under the host page's sign why no page shows yet. It goes with the sign. */
export function explainWait(text: string) {
  const place = document.querySelector('.Waiting-text')
  if (place) place.textContent = text
}
