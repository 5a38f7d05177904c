import { injectable } from '~/platform/services'

/** In ms. A page that comes sooner needs no sign. */
const PATIENCE = 400

/** Has the host page show that it waits, for as long as the next page is on its way. */
export const tellSlowPage = injectable(['$transitions'], ($transitions) => {
  let latest: object | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const show = (isShown: boolean) => document.body.classList.toggle('awaits-page', isShown)

  $transitions.onStart({}, (transition) => {
    latest = transition
    clearTimeout(timer)
    timer = setTimeout(() => show(true), PATIENCE)
    const end = () => {
      if (latest !== transition) return
      clearTimeout(timer)
      show(false)
    }
    transition.promise.then(end, end)
  })
})
